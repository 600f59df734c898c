/*
 * Asks which assignment a number of displays shall get. The choice is a draft held here, and
 * applying stays disabled until it is complete. Nothing is sent from here: the finished assignment
 * goes to `onApply`, and closing the dialog is up to the caller as well.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { AssignmentFields, assignmentOf, isComplete } from '../pieces/AssignmentFields'
import type { SignageAssignment } from '../records'
import type { Named } from './display-texts'

interface BulkAssignDialogProps {
  count: number
  playlists: readonly Named[]
  schedules: readonly Named[]
  onClose(): void
  onApply(assignment: SignageAssignment): void
}

export function BulkAssignDialog({ count, playlists, schedules, onClose, onApply }: BulkAssignDialogProps) {
  // Starts as a playlist assignment with no playlist chosen. The draft lasts as long as the dialog
  // is mounted, so each opening begins afresh.
  const [draft, setDraft] = useState<SignageAssignment>({ kind: 'playlist', playlist_id: null, schedule_id: null })
  return (
    <Modal
      open
      title={`${count}대 편성 배정`}
      onClose={onClose}
      bodyClassName="space-y-2"
      footer={
        <>
          <Button onClick={onClose}>취소</Button>
          <Button variant="primary" disabled={!isComplete(draft)} onClick={() => onApply(assignmentOf(draft))}>
            적용
          </Button>
        </>
      }
    >
      <AssignmentFields value={draft} onChange={setDraft} playlists={playlists} schedules={schedules} />
      {draft.kind === 'none' && <p className="text-muted text-small">선택한 화면의 자체 편성을 해제합니다(그룹/캠페인은 유지).</p>}
    </Modal>
  )
}
