/*
 * Grants one role to a user or a group, from a button that unfolds into a small form. The tabs
 * decide which picker is shown and which of the two remembered choices is sent. A completed grant
 * clears both choices, folds the form and tells the parent, which can then reload its list.
 */
import { UserPlus, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import { EmployeePicker } from '~/foundation/pickers/EmployeePicker'
import { toast } from '~/foundation/toast/toast'
import type { IamAssignment, IamGroup } from '../iam/records'
import { iamApi } from '../iam/service'
import { useWrites } from '../iam/use-writes'
import { slugOptions } from '../pieces/slug-options'

type PrincipalType = IamAssignment['principal_type']

interface GrantRoleFormProps {
  roleSlug: string
  groups: readonly IamGroup[]
  onGranted(): unknown
}

const principalTypes: TabItem<PrincipalType>[] = [
  { key: 'user', label: '사용자' },
  { key: 'group', label: '그룹' },
]

/**
 * One slot for each principal type, so switching tabs does not lose what was picked on the other.
 * Empty means nothing is chosen, which is also the value of the first group option.
 */
const nobody = { user: '', group: '' }

export function GrantRoleForm({ roleSlug, groups, onGranted }: GrantRoleFormProps) {
  const [isOpen, setOpen] = useState(false)
  const [type, setType] = useState<PrincipalType>('user')
  const [chosen, setChosen] = useState(nobody)
  // The type is not reset here, so the next grant starts on the tab that was used last.
  const { write, isBusy } = useWrites(() => {
    setChosen(nobody)
    setOpen(false)
    onGranted()
  })
  const grant = () => {
    // Only the slot of the visible tab counts. With a user picked and then the group tab opened on
    // `finance`, `type` is `group` and the id sent is `finance`; the user stays behind unsent.
    // Groups are identified by slug here.
    const assignment = { principal_type: type, principal_id: chosen[type], role_slug: roleSlug }
    if (!assignment.principal_id) toast('대상을 선택하세요', 'warn')
    else void write({ send: () => iamApi.createAssignment(assignment), done: '역할이 부여되었습니다' })
  }

  // This return must stay below the hooks, which have to run in the same order in each render.
  // Cancelling merely sets `isOpen`, so reopening the form shows the earlier choices again.
  if (!isOpen) {
    return (
      <Button variant="plain" size="small" className="-ml-2.5 text-accent-ink!" icon={<UserPlus size={14} />} onClick={() => setOpen(true)}>
        역할 부여
      </Button>
    )
  }
  return (
    <div className="flex max-w-xl flex-wrap items-center gap-1.5">
      <SegmentedTabs size="md" label="부여 대상" items={principalTypes} selected={type} onSelect={setType} />
      <div className="flex min-w-0 grow basis-72 items-center gap-1.5">
        {type === 'user' ? (
          <EmployeePicker
            className="flex-1"
            placeholder="사용자 선택…"
            value={chosen.user}
            onChange={(user) => setChosen({ ...chosen, user })}
          />
        ) : (
          <SelectField
            aria-label="그룹 선택"
            className="w-full"
            value={chosen.group}
            onChange={(event) => setChosen({ ...chosen, group: event.target.value })}
          >
            {slugOptions('그룹 선택…', groups)}
          </SelectField>
        )}
        <Button variant="primary" disabled={isBusy} onClick={grant}>
          부여
        </Button>
        <IconButton label="취소" onClick={() => setOpen(false)}>
          <X />
        </IconButton>
      </div>
    </div>
  )
}
