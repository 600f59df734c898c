/*
 * Shows one group over its list: its facts, its members and, where the rights allow, the controls
 * to change membership or to archive it. useIamDetail loads the group and gives the writes that
 * the member section and the archive row share, so a running write disables the buttons of both.
 * The members shown come from the loaded detail and are not edited locally. The dialog itself
 * keeps no more than the person chosen in the picker.
 */
import { UserPlus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Loading } from '~/foundation/kit/states/Loading'
import { tellPeopleApart } from '~/foundation/people/namesakes'
import { EmployeePicker } from '~/foundation/pickers/EmployeePicker'
import { groupTypeLabels, labelOf } from '../iam/labels'
import type { IamGroupDetail, IamWhoami } from '../iam/records'
import { holds } from '../iam/rights'
import { iamApi } from '../iam/service'
import { useIamDetail } from '../iam/use-iam-detail'
import type { Write, Writes } from '../iam/use-writes'
import { BoundedList, RemoveButton } from '../pieces/BoundedList'
import { KeyText } from '../pieces/badges'
import { PersonName } from '../pieces/people'
import { ArchiveRow, EmptyBox, Section } from '../pieces/sections'
import { GroupIcon } from './GroupIcon'
import { describeRule } from './rule'

interface GroupDetailDialogProps {
  id: string
  me: IamWhoami
  onClose(): void
  onChanged(): unknown
}

/**
 * Leaves out the hard argument of deleteGroup, which is what makes this an archive and not a final
 * deletion.
 */
const archiveGroup = (id: string): Write => ({ question: '이 그룹을 보관할까요?', send: () => iamApi.deleteGroup(id), done: '보관됨' })

export function GroupDetailDialog({ id, me, onClose, onChanged }: GroupDetailDialogProps) {
  const { detail, writes, leave } = useIamDetail(id, iamApi.group, { onClose, onChanged })
  // leave has the list load again and closes the dialog, so an archived group does not stay open
  // over a list it has left.
  const archive = () => writes.write(archiveGroup(id), leave)
  // Until the detail arrives, the title is the plain noun and the icon that of a static group,
  // since GroupIcon treats an undefined type like one.
  return (
    <Modal open size="lg" title={detail?.group.name ?? '그룹'} icon={<GroupIcon type={detail?.group.type} />} onClose={onClose}>
      {detail ? (
        <div className="space-y-4">
          <GroupFacts group={detail.group} />
          <GroupMembers id={id} detail={detail} me={me} writes={writes} />
          {holds(me, 'groups.delete') && !detail.group.system && (
            <div className="border-line border-t pt-4">
              <ArchiveRow label="그룹 보관" disabled={writes.isBusy} onArchive={archive} />
            </div>
          )}
        </div>
      ) : (
        <Loading />
      )}
    </Modal>
  )
}

/**
 * A dynamic group can come without a rule, as the record allows null, so the type alone is not
 * enough to show the rule line.
 */
function GroupFacts({ group }: { group: IamGroupDetail['group'] }) {
  return (
    <div className="space-y-2">
      <p className="text-muted text-small">
        <KeyText>{group.slug}</KeyText> · {labelOf(groupTypeLabels, group.type)}
        {group.system && ' · 시스템'}
      </p>
      {group.description && <p className="text-soft">{group.description}</p>}
      {group.type === 'dynamic' && group.dynamic_rule && (
        <p className="rounded-8 bg-sunken px-3 py-2 text-small">규칙: {describeRule(group.dynamic_rule)}</p>
      )}
    </div>
  )
}

interface GroupMembersProps {
  id: string
  detail: IamGroupDetail
  me: IamWhoami
  writes: Writes
}

function GroupMembers({ id, detail: { group, members }, me, writes: { write, isBusy } }: GroupMembersProps) {
  // The tag picked but not yet added. Empty means nobody is chosen, and keeps the add button
  // disabled.
  const [chosen, setChosen] = useState('')
  // The right alone is not enough: the members of a dynamic group come from its rule, and those of
  // a system group are not edited here. Both the picker and the remove buttons hang on this one
  // value.
  const mayManage = holds(me, 'groups.member.manage') && group.type === 'static' && !group.system
  // The picker is emptied only when the write reports success, so a refused addition keeps the
  // person chosen for another try.
  const add = async () => {
    if (await write({ send: () => iamApi.addGroupMember(id, chosen), done: '추가됨' })) setChosen('')
  }
  // The row goes away through the reload that useIamDetail ties to its writes, not by a change to
  // members here.
  const remove = (tag: string) => write({ send: () => iamApi.removeGroupMember(id, tag) })
  // Built from the whole list, since one member alone does not tell whether a name occurs twice;
  // the result is then asked row by row.
  const keyOfNamesake = tellPeopleApart(members)
  return (
    <Section title={`멤버 ${members.length}${group.type === 'dynamic' ? ' · 규칙으로 산출' : ''}`}>
      {members.length === 0 ? (
        <EmptyBox>멤버 없음</EmptyBox>
      ) : (
        <BoundedList label="그룹 멤버" items={members} itemKey={(member) => member.user_tag}>
          {(member) => (
            <>
              <PersonName tag={member.user_tag} name={member.display_name} namesakeKey={keyOfNamesake(member)} />
              {mayManage && <RemoveButton label="그룹에서 제거" disabled={isBusy} onClick={() => remove(member.user_tag)} />}
            </>
          )}
        </BoundedList>
      )}
      {mayManage && (
        <div className="flex gap-1.5">
          <EmployeePicker className="flex-1" placeholder="사용자 추가…" value={chosen} onChange={setChosen} />
          <Button
            variant="primary"
            aria-label="추가"
            {...tooltip('추가')}
            icon={<UserPlus size={14} />}
            disabled={!chosen || isBusy}
            onClick={() => void add()}
          />
        </div>
      )}
    </Section>
  )
}
