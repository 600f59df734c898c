/*
 * Draws the dialog that creates a team. The form, held by `useCreation`, starts from the empty
 * naming fields plus the kind 'team', and the naming fields and the kind tabs both write to it
 * through `change`. Submitting checks the naming first, then sends it together with the chosen
 * kind.
 */
import { Users } from 'lucide-react'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { leadTitleOf, teamKindLabels } from '../iam/labels'
import { iamApi } from '../iam/service'
import { FormDialog } from '../pieces/FormDialog'
import { checkedNaming, emptyNaming, NamingFields } from '../pieces/NamingFields'
import { type CreationProps, useCreation } from '../pieces/use-creation'

/**
 * A tab carries the kind's label and, in brackets, the title its lead would bear.
 */
const kinds = Array.from(teamKindLabels, ([key, label]) => ({ key, label: `${label} (${leadTitleOf(key)})` }))

export function CreateTeamDialog(props: CreationProps) {
  const { form, change, write, dialog } = useCreation('org-new-team', { ...emptyNaming, kind: 'team' }, props)
  const create = () => {
    // Without a checked naming nothing is sent and the dialog stays as it is.
    const naming = checkedNaming(form)
    if (naming) void write({ send: () => iamApi.createTeam({ ...naming, kind: form.kind }), done: '팀이 생성되었습니다' })
  }
  return (
    <FormDialog {...dialog} title="팀 생성" icon={<Users size={18} />} onSubmit={create}>
      <NamingFields value={form} onChange={change} examples={{ slug: 'sales-emea', name: '영업 EMEA' }}>
        <FieldGroup label="종류" className="col-span-full">
          <SegmentedTabs size="md" label="종류" items={kinds} selected={form.kind} onSelect={(kind) => change({ kind })} />
        </FieldGroup>
      </NamingFields>
    </FormDialog>
  )
}
