/*
 * Draws one entry of the pinned list: an initial, the name and time, a shortened text, who pinned
 * it and how many replies it has. It keeps no state of its own and changes nothing itself;
 * jumping, unpinning and opening the thread go back to the parent through callbacks. The text part
 * falls back to the one-line summary when the message is deleted or has no text to show.
 */
import { CornerUpLeft, MessageSquareText, PinOff } from 'lucide-react'
import { formatDateTimeLong, formatTimeHHmm } from '~/foundation/format/time'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { renderInline } from '~/foundation/text/markdown'
import type { MessageRecord } from '~/platform/bridge/records'
import { messagePreviewLine, pinnedByLabel } from './preview'

interface PinnedMessageRowProps {
  message: MessageRecord
  self_user_tag: string | null
  onJump(): void
  onUnpin(): void
  onOpenThread(): void
}

export function PinnedMessageRow({ message, self_user_tag, onJump, onUnpin, onOpenThread }: PinnedMessageRowProps) {
  // A message without a count is treated as having no replies, which hides the thread button.
  const { sender, received_at, reply_count = 0 } = message
  // The fallback also replaces an empty name, so the avatar below has a first character to show.
  const name = useDisplayName(sender?.id, sender?.display_name) || 'system'
  // Null when nobody is recorded as the pinner. With no replies either, the whole line under the
  // text is left out.
  const pinnedBy = pinnedByLabel(message.pinned_by, self_user_tag)
  return (
    <article className="has-row-controls flex gap-2.5 px-5 py-2 transition-colors hover:bg-sunken narrow:px-4">
      <span aria-hidden="true" className="grid size-6 shrink-0 place-items-center rounded-6 bg-avatar text-avatar-ink text-caption">
        {Array.from(name)[0]?.toUpperCase()}
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex min-w-0 items-baseline gap-1.5">
          <span className="truncate font-semibold text-ink">{name}</span>
          <time className="shrink-0 text-muted text-small" {...tooltip(formatDateTimeLong(received_at))}>
            {formatTimeHHmm(received_at)}
          </time>
        </div>
        <PinnedMessagePreview message={message} />
        {(pinnedBy || reply_count > 0) && (
          <div className="mt-0.5 flex items-center gap-2 text-muted text-small">
            {pinnedBy && <span className="truncate">{pinnedBy}</span>}
            {reply_count > 0 && (
              <button
                type="button"
                aria-label={`스레드 열기, 답글 ${reply_count}개`}
                {...tooltip('스레드 열기')}
                onClick={onOpenThread}
                className="flex shrink-0 items-center gap-1 rounded-4 font-medium text-accent-ink hover:underline narrow:min-h-9"
              >
                <MessageSquareText size={14} strokeWidth={2} />
                {reply_count}
              </button>
            )}
          </div>
        )}
      </div>
      <RowControls className="self-start">
        <IconButton size="small" label="원본으로 이동" onClick={onJump}>
          <CornerUpLeft />
        </IconButton>
        <IconButton size="small" label="고정 해제" onClick={onUnpin}>
          <PinOff />
        </IconButton>
      </RowControls>
    </article>
  )
}

/** What the message says, at a length that leaves room for the others. */
function PinnedMessagePreview({ message }: { message: MessageRecord }) {
  const { deleted_at, title, body } = message
  // Deletion is checked first, so a title still held by the record is not shown.
  if (deleted_at) return <p className="text-muted italic">{messagePreviewLine(message)}</p>
  // A body of nothing but spaces counts as empty here. Without a title, two attachments then read
  // "첨부 2개", and a message with none reads "(빈 메시지)". With a title, the full form below is used
  // even if the body is empty.
  if (!title && !body.trim()) return <p className="text-muted">{messagePreviewLine(message)}</p>
  return (
    <>
      {title && <p className="line-clamp-2 font-medium text-ink">{renderInline(title)}</p>}
      {body && <p className="line-clamp-3 whitespace-pre-wrap">{renderInline(body)}</p>}
    </>
  )
}
