/*
 * Loads the groups of duplicate contacts and merges a group into the one contact chosen to stay.
 * Each group holds its own choice, while the merge action is shared, so a running merge locks the
 * buttons of all groups. After a merge the parent is told through onChanged and the groups are
 * loaded again.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RadioGroup } from '~/foundation/kit/choices/RadioGroup'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { contactDisplayName, contactOrgLine, dottedLine } from '../display'
import { failsWith } from '../notices'
import { findDuplicates, mergeContacts } from '../service'
import type { TransferDialogProps } from './ContactsImportExportDialog'

/**
 * Names a group by its members, 'a,b' for the ids a and b. It serves both as the React key and as
 * the key of a running merge, so the two uses must stay the same. A group whose members changed
 * counts as a new one.
 */
const groupKey = (group: ContactRecord[]) => group.map(({ id }) => id).join()

export function DuplicateContactsDialog({ onClose, onChanged, notify }: TransferDialogProps) {
  const { data, error, isLoading, reload } = useLoad('duplicates', findDuplicates, failsWith(notify, '중복 조회 실패: '))
  // Empty during a load and after a failure, so that a group from an earlier answer can't be
  // merged again while the list is being renewed.
  const groups = data && !error && !isLoading ? data : []
  // What follows mergeContacts runs only if it succeeded. The reload is awaited, so the action
  // does not end before the groups have been looked up again.
  const merge = useAction(
    async (group: ContactRecord[], keptId: string) => {
      // Sends the ids without the kept one: for a, b and c with b kept, the others are a and c.
      // The message still counts the whole group, here 3.
      await mergeContacts(
        keptId,
        group.flatMap(({ id }) => (id === keptId ? [] : id)),
      )
      notify(`${group.length}건을 병합했습니다`, 'success')
      onChanged()
      await reload()
    },
    { keyOf: (group) => groupKey(group), ...failsWith(notify, '병합 실패: ') },
  )

  return (
    <Modal open title="중복 연락처 정리" size={620} bodyClassName="max-h-vh-72" onClose={onClose}>
      {isLoading && <Loading text="중복을 찾는 중…" />}
      {!isLoading && <LoadFailure load={{ error, reload }} />}
      {!isLoading && error === undefined && groups.length === 0 && <EmptyState icon={<Check />} title="중복된 연락처가 없습니다" />}
      {groups.length > 0 && (
        <>
          <p className="text-muted text-small">
            같은 이메일 또는 같은 이름+전화 조합을 묶었습니다. 대표로 남길 연락처를 고르고 병합하세요 — 이메일·전화·태그는 합쳐지고 나머지는
            삭제됩니다.
          </p>
          <ul>
            {groups.map((group) => (
              <DuplicateGroup
                key={groupKey(group)}
                group={group}
                isMerging={merge.busyKeys.includes(groupKey(group))}
                isLocked={merge.isBusy}
                onMerge={(keptId) => merge.run(group, keptId)}
              />
            ))}
          </ul>
        </>
      )}
    </Modal>
  )
}

interface DuplicateGroupProps {
  group: ContactRecord[]
  /**
   * Shows this group's own button as busy, where isLocked merely disables it.
   */
  isMerging: boolean
  /** This or another group is being merged. */
  isLocked: boolean
  onMerge(keptId: string): void
}

function DuplicateGroup({ group, isMerging, isLocked, onMerge }: DuplicateGroupProps) {
  // The first contact is preselected. useState reads this only on mounting, which is enough
  // because the key by ids gives a changed group a new component. The fallback is for an empty
  // group, which findDuplicates does not return.
  const [keptId, setKeptId] = useState(group[0]?.id ?? '')
  // Rebuilt on each render, as the 대표 tag in the label moves with keptId.
  const options = group.map((contact) => ({
    value: contact.id,
    label: (
      <span className="flex items-center gap-1.5">
        <span className="min-w-0 font-medium text-ink">{contactDisplayName(contact)}</span>
        {contact.id === keptId && <Tag tone="indigo">대표</Tag>}
        <span className="ml-auto shrink-0 text-muted text-small">연락 {contact.use_count}회</span>
      </span>
    ),
    hint: dottedLine(contact.email, contact.phone, contactOrgLine(contact)),
  }))
  return (
    <li className="mt-3 flex flex-col gap-2 rounded-8 border border-line p-3">
      <RadioGroup aria-label="대표로 남길 연락처" options={options} value={keptId} onChange={setKeptId} />
      <Button variant="secondary" size="small" className="self-end" busy={isMerging} disabled={isLocked} onClick={() => onMerge(keptId)}>
        {group.length}건 병합
      </Button>
    </li>
  )
}
