/*
 * Edits the clauses of a dynamic rule without state of its own: a change builds a new array from
 * the given clauses and hands it to onChange, and the owner passes it back in. Typed values go
 * through withTypedValue on the way in and valueText on the way out.
 */
import { X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ruleFieldLabels } from '../iam/labels'
import type { IamRuleClause } from '../iam/records'
import { newRuleClause, valueText, withTypedValue } from './rule'

interface RuleClauseEditorProps {
  clauses: readonly IamRuleClause[]
  /**
   * Gets the complete list after the change, not just the clause in question. It can be empty, as
   * the last row can be deleted too.
   */
  onChange(clauses: IamRuleClause[]): void
}

export function RuleClauseEditor({ clauses, onChange }: RuleClauseEditorProps) {
  return (
    <div className="space-y-1.5">
      {clauses.map((clause, place) => {
        // The copy made by with leaves the owner's array alone. It throws for a place outside the
        // array, which can't happen here since place comes from the same array.
        const replace = (next: IamRuleClause) => onChange(clauses.with(place, next))
        // Clauses have no id and two can be equal, so the position is the key. A key made from the
        // content would change with the typing, and React would mount the row anew and lose the
        // focus.
        return (
          <div key={place} className="grid grid-cols-[auto_auto_1fr_auto] items-center gap-1.5 narrow:grid-cols-[1fr_auto]">
            <SelectField
              aria-label="조건 항목"
              value={clause.field}
              onChange={(event) => replace({ ...clause, field: event.target.value })}
            >
              {optionsOf(ruleFieldLabels)}
            </SelectField>
            <SelectField
              aria-label="비교 방식"
              value={clause.op}
              onChange={(event) => replace({ ...clause, op: event.target.value === 'in' ? 'in' : 'eq' })}
            >
              <option value="eq">=</option>
              <option value="in">중 하나</option>
            </SelectField>
            <TextField
              aria-label="조건 값"
              placeholder={clause.op === 'in' ? '값1, 값2' : '값'}
              autoCapitalize="none"
              value={valueText(clause)}
              onChange={(event) => replace(withTypedValue(clause, event.target.value))}
            />
            <IconButton label="조건 삭제" className="ml-auto" onClick={() => onChange(clauses.toSpliced(place, 1))}>
              <X />
            </IconButton>
          </div>
        )
      })}
      <Button variant="plain" size="small" onClick={() => onChange([...clauses, newRuleClause])}>
        + 조건 추가
      </Button>
    </div>
  )
}
