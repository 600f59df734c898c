import { splitAtCommas } from '~/foundation/text/comma-list'
import { labelOf, ruleFieldLabels } from '../iam/labels'
import type { IamDynamicRule, IamRuleClause } from '../iam/records'

export const newRuleClause: IamRuleClause = { field: 'team', op: 'eq', value: '' }

export const valueText = ({ value }: IamRuleClause, separator = ', '): string => (typeof value === 'string' ? value : value.join(separator))

/** Only typing decides between text and list: a change of the operator leaves the value as it is. */
export const withTypedValue = (clause: IamRuleClause, typed: string): IamRuleClause => ({
  ...clause,
  value: clause.op === 'in' ? splitAtCommas(typed) : typed,
})

export const ruleOf = (clauses: readonly IamRuleClause[]): IamDynamicRule => ({ all_of: clauses.filter(({ value }) => value.length > 0) })

/** "팀(slug) ∈ dev/design AND 유형 = internal" */
export const describeRule = (rule: IamDynamicRule): string =>
  rule.all_of
    .map((clause) => `${labelOf(ruleFieldLabels, clause.field)} ${clause.op === 'in' ? '∈' : '='} ${valueText(clause, '/')}`)
    .join(' AND ')
