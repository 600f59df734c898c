import { Users } from 'lucide-react'
import { useState } from 'react'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { iamApi } from '../iam/client'
import { leadTitleOf, teamKindLabels } from '../iam/labels'
import { useWrites } from '../iam/use-writes'
import { FormDialog } from '../pieces/FormDialog'
import { checkedNaming, emptyNaming, NamingFields } from '../pieces/NamingFields'

const kinds = Array.from(teamKindLabels, ([key, label]) => ({ key, label: `${label} (${leadTitleOf(key)})` }))

export function CreateTeamDialog({ onClose, onDone }: { onClose(): void; onDone(): unknown }) {
  const [typed, setTyped] = useState(emptyNaming)
  const [kind, setKind] = useState('team')
  const { write, isBusy } = useWrites(() => {
    onClose()
    onDone()
  })
  const create = () => {
    const naming = checkedNaming(typed)
    if (naming) void write({ send: () => iamApi.createTeam({ ...naming, kind }), done: '팀이 생성되었습니다' })
  }
  return (
    <FormDialog title="팀 생성" icon={<Users size={18} />} submitLabel="생성" isBusy={isBusy} onSubmit={create} onClose={onClose}>
      <NamingFields value={typed} onChange={setTyped} examples={{ slug: 'sales-emea', name: '영업 EMEA' }}>
        <FieldGroup label="종류" className="col-span-full">
          <SegmentedTabs size="md" label="종류" items={kinds} selected={kind} onSelect={setKind} />
        </FieldGroup>
      </NamingFields>
    </FormDialog>
  )
}
