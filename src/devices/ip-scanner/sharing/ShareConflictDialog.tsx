import { Users } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { shortUserTag } from '~/foundation/people/user-tag'
import type { SharedDevice } from './shared-devices'

interface ShareConflictDialogProps {
  ip: string
  existing: SharedDevice
  /** Of the user's own row. */
  localNote: string
  onClose(): void
  onAdopt(): void
  onOverwrite(): void
}

/** The user wants to share what a colleague shares already: one of the two versions stays. */
export function ShareConflictDialog({ ip, existing, localNote, onClose, onAdopt, onOverwrite }: ShareConflictDialogProps) {
  const { created_by, last_updated_by, value } = existing
  return (
    <Modal
      open
      onClose={onClose}
      size={480}
      icon={<Users size={18} />}
      title="이미 공유 중인 장비"
      description={<span className="font-mono">{ip}</span>}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button variant="plain" onClick={onClose}>
            취소
          </Button>
          <Button onClick={onAdopt}>기존 값 가져오기</Button>
          <Button variant="warning" onClick={onOverwrite}>
            내 값으로 덮어쓰기
          </Button>
        </>
      }
    >
      <p>
        <b className="font-semibold text-ink">{shortUserTag(created_by)}</b> 가 먼저 등록한 장비입니다.
        {last_updated_by && last_updated_by !== created_by && ` 최근 수정: ${shortUserTag(last_updated_by)}`}
      </p>
      <div className="grid grid-cols-2 gap-3">
        <NoteVersion label="기존 (server)" note={value.note} />
        <NoteVersion label="내 로컬" note={localNote} />
      </div>
      <p className="text-muted text-small">💡 변경 이력은 모두 보존되며 호스트 상세에서 조회 가능합니다.</p>
    </Modal>
  )
}

function NoteVersion({ label, note }: { label: string; note: string }) {
  return (
    <section aria-label={label} className="rounded-8 border border-line p-3">
      <h3 className="font-medium text-muted text-small">{label}</h3>
      <p className="mt-1 line-clamp-6 whitespace-pre-wrap text-ink">{note || <span className="text-muted">메모 없음</span>}</p>
    </section>
  )
}
