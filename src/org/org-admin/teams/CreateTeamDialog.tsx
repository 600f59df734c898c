import { Users } from 'lucide-react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { leadTitleOf, teamKindLabels } from '../iam/labels'
import { iamApi } from '../iam/service'
import { useWrites } from '../iam/use-writes'
import { FormDialog } from '../pieces/FormDialog'
import { checkedNaming, emptyNaming, NamingFields } from '../pieces/NamingFields'

const kinds = Array.from(teamKindLabels, ([key, label]) => ({ key, label: `${label} (${leadTitleOf(key)})` }))

export function CreateTeamDialog({ onClose, onDone }: { onClose(): void; onDone(): unknown }) {
  const [form, setForm, endDraft] = useDraft('org-new-team', { ...emptyNaming, kind: 'team' })
  const { write, isBusy } = useWrites(() => {
    endDraft()
    onClose()
    onDone()
  })
  const create = () => {
    const naming = checkedNaming(form)
    if (naming) void write({ send: () => iamApi.createTeam({ ...naming, kind: form.kind }), done: '팀이 생성되었습니다' })
  }
  return (
    <FormDialog
      title="팀 생성"
      icon={<Users size={18} />}
      submitLabel="생성"
      isBusy={isBusy}
      onSubmit={create}
      onDrop={endDraft}
      onClose={onClose}
    >
      <NamingFields
        value={form}
        onChange={(naming) => setForm({ ...form, ...naming })}
        examples={{ slug: 'sales-emea', name: '영업 EMEA' }}
      >
        <FieldGroup label="종류" className="col-span-full">
          <SegmentedTabs size="md" label="종류" items={kinds} selected={form.kind} onSelect={(kind) => setForm({ ...form, kind })} />
        </FieldGroup>
      </NamingFields>
    </FormDialog>
  )
}
