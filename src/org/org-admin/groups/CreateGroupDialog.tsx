/*
 * Collects the naming, the type and, for a dynamic group, the rule clauses of a new group, and
 * sends them in one write. The draft lives in the form that useCreation hands out; the tabs and
 * the clause editor pass back only the part they change. A rule leaves the dialog through ruleOf
 * both for the preview and for the creation, so the two treat clauses without a value alike.
 */
import { Boxes } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import { toast } from '~/foundation/toast/toast'
import type { IamGroup } from '../iam/records'
import { iamApi } from '../iam/service'
import { FormDialog } from '../pieces/FormDialog'
import { checkedNaming, emptyNaming, NamingFields } from '../pieces/NamingFields'
import { type CreationProps, useCreation } from '../pieces/use-creation'
import { RuleClauseEditor } from './RuleClauseEditor'
import { newRuleClause, ruleOf } from './rule'

const types: TabItem<IamGroup['type']>[] = [
  { key: 'static', label: '정적(직접 지정)' },
  { key: 'dynamic', label: '동적(규칙)' },
]

/**
 * One clause is there from the start, so switching to dynamic shows a row at once. Without the
 * cast the type would widen to string.
 */
const newGroup = { ...emptyNaming, type: 'static' as IamGroup['type'], clauses: [newRuleClause] }

export function CreateGroupDialog(props: CreationProps) {
  const { form, change, write, dialog } = useCreation('org-new-group', newGroup, props)
  const { type, clauses } = form
  // Undefined until a preview has answered, which keeps "not asked yet" apart from a count of 0.
  const [matching, setMatching] = useState<number>()
  const preview = useAction(async () => setMatching((await iamApi.previewGroup(ruleOf(clauses))).count))
  const create = () => {
    const naming = checkedNaming(form)
    if (!naming) return
    // The form keeps its clauses when the type is switched back, so a static group has to send
    // null here whatever was entered.
    const rule = type === 'dynamic' ? ruleOf(clauses) : null
    // For a static group the optional chain gives undefined, which is not 0, so only a dynamic
    // rule left without clauses is stopped.
    if (rule?.all_of.length === 0) toast('동적 그룹은 조건이 필요합니다', 'warn')
    else void write({ send: () => iamApi.createGroup({ ...naming, type, dynamic_rule: rule }), done: '그룹이 생성되었습니다' })
  }
  return (
    <FormDialog {...dialog} title="그룹 생성" icon={<Boxes size={18} />} onSubmit={create}>
      <NamingFields value={form} onChange={change} examples={{ slug: 'managers', name: '관리자 그룹' }} />
      <FieldGroup label="유형" className="col-span-full">
        <SegmentedTabs size="md" label="유형" items={types} selected={type} onSelect={(chosen) => change({ type: chosen })} />
      </FieldGroup>
      {type === 'dynamic' && (
        <div className="col-span-full space-y-2 rounded-8 bg-sunken p-3">
          <p className="font-medium text-small text-soft">모든 조건 충족(AND)</p>
          <RuleClauseEditor clauses={clauses} onChange={(changed) => change({ clauses: changed })} />
          <div className="flex items-center gap-2">
            <Button size="small" busy={preview.isBusy} onClick={() => void preview.run()}>
              미리보기
            </Button>
            <span role="status" className="text-small text-soft">
              {matching !== undefined && `매칭 ${matching}명`}
            </span>
          </div>
        </div>
      )}
    </FormDialog>
  )
}
