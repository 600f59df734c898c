/*
 * Asks what to do when the page to be shared is in the shared store already, with the stored
 * version beside the user's own. Cancelling only calls onClose, while the other two buttons run
 * adopt or override with the same conflict. Both actions come from the caller together with their
 * busy state. The dialog does not close itself once one has run, so the caller decides when it
 * goes away.
 */
import { Users } from 'lucide-react'
import type { Action } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { shortUserTag } from '~/foundation/people/user-tag'
import { BookmarkTags } from '../list/BookmarkTags'
import type { SharingConflict } from './entries'

interface DuplicateBookmarkDialogProps {
  conflict: SharingConflict
  adopt: Action<[SharingConflict]>
  override: Action<[SharingConflict]>
  onClose(): void
}

export function DuplicateBookmarkDialog({ conflict, adopt, override, onClose }: DuplicateBookmarkDialogProps) {
  const { local, existing } = conflict
  const { created_by, last_updated_by } = existing
  // One flag covers both actions: while either runs, all three buttons are disabled, so a second
  // choice cannot start beside the first. The separate busy props show which of the two is
  // running.
  const isBusy = adopt.isBusy || override.isBusy
  return (
    <Modal
      open
      onClose={onClose}
      size={540}
      icon={<Users size={18} />}
      title="이미 공유 중인 북마크"
      description={
        <span title={local.url} className="block truncate font-mono text-muted text-small">
          {local.url}
        </span>
      }
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button variant="plain" disabled={isBusy} onClick={onClose}>
            취소
          </Button>
          <Button variant="secondary" disabled={isBusy} busy={adopt.isBusy} onClick={() => void adopt.run(conflict)}>
            기존 가져오기
          </Button>
          <Button variant="warning" disabled={isBusy} busy={override.isBusy} onClick={() => void override.run(conflict)}>
            내 값으로 덮어쓰기
          </Button>
        </>
      }
    >
      <p>
        <b className="font-semibold text-ink">{shortUserTag(created_by)}</b> 가 먼저 등록한 동일 URL 입니다.
        {last_updated_by && last_updated_by !== created_by && ` 최근 수정: ${shortUserTag(last_updated_by)}`}
      </p>
      <div className="grid grid-cols-2 gap-3">
        <BookmarkVersionCard label="기존 (server)" author={shortUserTag(created_by)} version={existing.value} />
        <BookmarkVersionCard label="내 로컬" version={local} />
      </div>
      <p className="text-muted text-small">덮어쓰면 기존 값은 다시 볼 수 없습니다.</p>
    </Modal>
  )
}

interface BookmarkVersionCardProps {
  label: string
  /**
   * Given only for the stored version; the local one is the user's own and shows no name.
   */
  author?: string
  /**
   * Loose enough for both a full local record and a stored value, in which the title, description
   * and tags may be missing. A missing or empty title gets a placeholder, a missing description is
   * left out, and missing tags count as none.
   */
  version: { title?: string; description?: string | null; tags?: string[] }
}

function BookmarkVersionCard({ label, author, version }: BookmarkVersionCardProps) {
  return (
    <section aria-label={label} className="flex flex-col gap-1 rounded-8 border border-line p-3">
      <div className="flex justify-between gap-2 text-muted text-small">
        <span className="shrink-0 font-medium">{label}</span>
        {author && (
          <span title="작성자" className="truncate">
            {author}
          </span>
        )}
      </div>
      <p className="line-clamp-2 font-semibold text-ink">{version.title || '(제목 없음)'}</p>
      {version.description && <p className="line-clamp-2 text-small text-soft">{version.description}</p>}
      <div className="flex flex-wrap gap-1 overflow-hidden">
        <BookmarkTags tags={version.tags ?? []} most={4} />
      </div>
    </section>
  )
}
