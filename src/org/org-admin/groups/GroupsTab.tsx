/*
 * Lists the groups as cards and opens two dialogs over them, one to create a group and one for the
 * group whose card was chosen. Each dialog is mounted only while its state is set. Both get
 * groups.reload to report a change, so the list comes from the server again and is not patched
 * here.
 */
import { Boxes, Lock } from 'lucide-react'
import { useState } from 'react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { groupTypeLabels, labelOf } from '../iam/labels'
import type { IamGroup, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamLoad } from '../iam/use-iam-load'
import { CardHead, CardsTab } from '../pieces/CardsTab'
import { CreateGroupDialog } from './CreateGroupDialog'
import { GroupDetailDialog } from './GroupDetailDialog'
import { GroupIcon } from './GroupIcon'

export function GroupsTab({ me }: { me: IamWhoami }) {
  const groups = useIamLoad('groups', () => iamApi.groups())
  const [isCreating, setCreating] = useState(false)
  // The id of the open group, undefined for none. If A's dialog closes late, after B was opened,
  // close compares B with the A of its own render and leaves B open.
  const [openId, setOpenId] = useState<string>()
  // A late answer closes only what it was for.
  const close = () => setOpenId((shown) => (shown === openId ? undefined : shown))
  // Without the right to create, onCreate is undefined, and nothing else here sets isCreating to
  // true.
  return (
    <>
      <CardsTab
        load={groups}
        noun="그룹"
        icon={<Boxes size={20} />}
        onCreate={holds(me, 'groups.create') ? () => setCreating(true) : undefined}
        onOpen={setOpenId}
      >
        {(group) => <GroupCard group={group} />}
      </CardsTab>
      {isCreating && <CreateGroupDialog onClose={() => setCreating(false)} onDone={groups.reload} />}
      {openId && <GroupDetailDialog id={openId} me={me} onClose={close} onChanged={groups.reload} />}
    </>
  )
}

/**
 * Draws on the list's own record, member_count included, so a card needs no load of its own.
 */
function GroupCard({ group }: { group: IamGroup }) {
  const icon = (
    <span className="grid size-8 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
      <GroupIcon type={group.type} />
    </span>
  )
  return (
    <>
      <CardHead icon={icon} name={group.name} slug={group.slug}>
        {group.system && <Lock size={12} className="text-faint" />}
      </CardHead>
      <span className="flex items-center gap-2 text-muted text-small">
        <Tag tone={group.type === 'dynamic' ? 'violet' : 'slate'}>{labelOf(groupTypeLabels, group.type)}</Tag>
        <span>멤버 {group.member_count}명</span>
        {group.system && <span>시스템</span>}
      </span>
    </>
  )
}
