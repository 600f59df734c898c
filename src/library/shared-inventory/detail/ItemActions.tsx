/*
 * The footer of the item drawer, with buttons to share, publish, download, edit and delete. A
 * change of visibility goes through the drawer's change function, which keeps it in order with
 * other edits and shows the answer. Downloading and deleting call the service directly, as neither
 * brings back an updated item. Deleting takes two steps, and the question replaces the whole row
 * of buttons.
 */
import { Building2, Download, History, Lock, Pencil, Share2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Refusal, useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { toast } from '~/foundation/toast/toast'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { inventoryApi } from '../service'

/**
 * The two optional callbacks also decide whether their buttons appear at all.
 */
interface ItemActionsProps {
  item: LibraryItem
  /** Sends a change after those before it, and shows its answer. */
  change(request: () => Promise<LibraryItem | undefined>): Promise<void>
  onDeleted(id: string): void
  onShare(): void
  /** For a stored file. */
  onVersions?(): void
  /** For a stored text. */
  onEdit?(): void
}

export function ItemActions({ item, change, onDeleted, onShare, onVersions, onEdit }: ItemActionsProps) {
  const [isConfirming, setConfirming] = useState(false)
  const isPublic = item.visibility === 'org'
  // The new value is worked out from the item as shown: 'org' becomes 'private', and anything else
  // becomes 'org'.
  const switchVisibility = useAction(() => change(() => inventoryApi.setVisibility(item.id, isPublic ? 'private' : 'org')), {
    errorText: () => '공개 전환 실패',
  })
  const download = useAction(
    async () => {
      const reply = await inventoryApi.download(item.id, item.title)
      // A refused download comes back as a reply with an error and does not throw by itself, so it
      // is turned into a failure here.
      if (reply?.error) throw new Refusal(reply.error)
    },
    { errorText: () => '다운로드 실패' },
  )
  const remove = useAction(
    async () => {
      // A reply that is not ok must throw, or the success message would appear and the item would
      // leave the list although the host still has it.
      if (!(await inventoryApi.remove(item.id)).ok) throw new Error('The host kept the item.')
      toast('삭제했습니다', 'success')
      // Comes last, since the library view answers it by closing the drawer that holds these
      // buttons.
      onDeleted(item.id)
    },
    { errorText: () => '삭제 실패' },
  )
  // Shared by both, so an item cannot be deleted while its visibility is being switched, nor the
  // other way round. A download blocks neither.
  const isBusy = switchVisibility.isBusy || remove.isBusy

  if (isConfirming) {
    // Cancel takes the focus, so that pressing Enter at once does not delete. After a failed
    // deletion the question stays, to be tried again or cancelled.
    return (
      <>
        <p className="flex-1 text-ink">삭제할까요? (되돌릴 수 없음)</p>
        <Button autoFocus onClick={() => setConfirming(false)}>
          취소
        </Button>
        <Button variant="danger" disabled={isBusy} onClick={() => remove.run()}>
          삭제
        </Button>
      </>
    )
  }
  // Download is offered when either a file or a vault id is there. The version button shows the
  // count only when the vault details came with the item.
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-2 py-3">
      <div className="flex gap-2">
        <Button variant="primary" className="flex-1" icon={<Share2 size={14} />} onClick={onShare}>
          공유
        </Button>
        <Button
          className="flex-1"
          {...tooltip(isPublic ? '비공개로 전환' : '회사 공용으로 공개')}
          icon={isPublic ? <Lock size={14} /> : <Building2 size={14} />}
          disabled={isBusy}
          onClick={() => switchVisibility.run()}
        >
          {isPublic ? '비공개' : '공개'}
        </Button>
      </div>
      <div className="flex flex-wrap">
        {(item.file || item.vault_file_id) && (
          <Button variant="plain" icon={<Download size={14} />} busy={download.isBusy} onClick={() => download.run()}>
            다운로드
          </Button>
        )}
        {onVersions && (
          <Button variant="plain" {...tooltip('버전 이력')} icon={<History size={14} />} onClick={onVersions}>
            {item.vault ? `버전 ${item.vault.version_count}` : '버전'}
          </Button>
        )}
        {onEdit && (
          <Button variant="plain" {...tooltip('공동 편집')} icon={<Pencil size={14} />} onClick={onEdit}>
            편집
          </Button>
        )}
        <Button variant="plain-danger" className="ml-auto" icon={<Trash2 size={14} />} onClick={() => setConfirming(true)}>
          삭제
        </Button>
      </div>
    </div>
  )
}
