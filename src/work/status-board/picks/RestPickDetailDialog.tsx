/*
 * Shows one pick in full, with a footer for its link and, where `can_edit` is set, for editing and
 * deleting. The pick stays in the hands of the owner, so a like made here comes back as a new
 * `item`. Deleting takes two steps, a question and its answer, and the question is the one piece
 * of state kept here. After a successful delete the store clears the opened pick, and that is what
 * takes the dialog away.
 */
import { ExternalLink, Pencil, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Tag } from '~/foundation/kit/marks/Tag'
import { openLink } from '~/foundation/text/links'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { RestPick } from '~/platform/bridge/tool-records/rest-picks'
import { isWebAddress } from './labels'
import { PickArea, PickByline, PickPhoto, RestPickLikeButton } from './PickPieces'

interface OwnerActionsProps {
  item: RestPick
  onEdit(pick: RestPick): void
  onDelete(pick: RestPick): Promise<void>
}

interface RestPickDetailDialogProps extends OwnerActionsProps {
  onClose(): void
  onLike(pick: RestPick): void
}

/** Open while mounted. */
export function RestPickDetailDialog({ item, onClose, onLike, onEdit, onDelete }: RestPickDetailDialogProps) {
  const isSheet = useIsNarrow()
  const link = item.link && isWebAddress(item.link) ? item.link : undefined
  // A fragment counts as true even when both of its parts are left out. The Modal therefore gets
  // the footer only where there is a link or the right to edit, and no empty bar otherwise.
  const footer = (
    <>
      {link && (
        <Button className="mr-auto" icon={<ExternalLink size={14} />} onClick={() => openLink(link)}>
          링크 열기
        </Button>
      )}
      {item.can_edit && <OwnerActions item={item} onEdit={onEdit} onDelete={onDelete} />}
    </>
  )
  // Tags pass through a Set because each one is its own React key: `a, b, a` shows two tags, in
  // the order of their first appearance.
  return (
    <Modal
      open
      size="lg"
      label={item.title}
      showCloseButton={false}
      bodyClassName={isSheet ? 'relative mt-2 p-0!' : 'relative rounded-t-12 p-0!'}
      footer={(link || item.can_edit) && footer}
      onClose={onClose}
    >
      <PickPhoto item={item} size="detail" />
      <div className="absolute top-2.5 right-2.5 flex rounded-6 bg-sheet">
        <IconButton label="닫기" onClick={onClose}>
          <X />
        </IconButton>
      </div>
      <div className="space-y-3 p-5 narrow:p-4">
        <div className="flex items-start justify-between gap-3">
          <div className="min-w-0 flex-1">
            <h2 className="text-heading text-ink">{item.title}</h2>
            <PickArea area={item.area} />
          </div>
          <RestPickLikeButton item={item} size="md" onToggle={onLike} />
        </div>
        <p className="whitespace-pre-wrap text-reading">{item.description}</p>
        {item.tags.length > 0 && (
          <div className="flex flex-wrap gap-1.5">
            {[...new Set(item.tags)].map((tag) => (
              <Tag key={tag} className="max-w-full">
                <span className="truncate">#{tag}</span>
              </Tag>
            ))}
          </div>
        )}
        <PickByline item={item} />
      </div>
    </Modal>
  )
}

function OwnerActions({ item, onEdit, onDelete }: OwnerActionsProps) {
  const [isAsking, setAsking] = useState(false)
  // After a failure the question stays, to be answered again.
  const remove = useAction(onDelete, { onFailure: (failure) => console.warn('[rest-picks] delete failed', failure) })
  if (isAsking) {
    // Focus goes to the cancel button, so a second press of Enter takes the question back instead
    // of deleting. Nothing here resets `isAsking` after a success, as the whole dialog is
    // unmounted then.
    return (
      <>
        <span className="text-soft">삭제할까요?</span>
        <Button autoFocus onClick={() => setAsking(false)}>
          취소
        </Button>
        <Button variant="danger" busy={remove.isBusy} onClick={() => remove.run(item)}>
          삭제
        </Button>
      </>
    )
  }
  return (
    <>
      <Button variant="plain" icon={<Pencil size={14} />} onClick={() => onEdit(item)}>
        수정
      </Button>
      <IconButton label="삭제" onClick={() => setAsking(true)}>
        <Trash2 />
      </IconButton>
    </>
  )
}
