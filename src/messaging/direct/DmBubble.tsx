/*
 * Draws one message of a direct conversation as a list item, on the right for the user's own and
 * on the left with a picture for the other person's. A message that yields a card has its body
 * shown there, and the bubble below it then holds just the files, or is left out if there are
 * none. Under both stands a line with the state of sending or the time.
 */
import { formatDateTimeLong, formatTimeHHmm } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { renderMessageBody } from '~/foundation/text/markdown'
import { MessageCardView } from '~/messaging/message-body/MessageCardView'
import { messageCard } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'
import { DmAttachment } from './DmAttachment'

interface DmBubbleProps {
  message: MessageRecord
  isMine: boolean
}

/** Links, code and struck-out text get colours that can be read on the accent. */
const onAccent =
  'bg-accent text-white [&_a]:text-white [&_a]:underline [&_code]:bg-white/15 [&_del]:text-white/80 [&_pre]:border-white/20 [&_pre]:bg-white/10'

export function DmBubble({ message, isMine }: DmBubbleProps) {
  const { sender, body, attachments, deleted_at, error } = message
  // A deleted message gets no card, so it falls through to the bubble, which shows the note of
  // deletion in place of body and files.
  const card = deleted_at ? null : messageCard(message)
  return (
    <li className={classes('flex items-start gap-2', isMine && 'justify-end')}>
      {!isMine && (
        <ProfileAvatar
          tag={sender?.id}
          display={sender?.display_name}
          clickable={false}
          showPresence={false}
          sizeClass="size-7"
          textClass="text-micro"
        />
      )}
      <div className={classes('flex min-w-0 max-w-[78%] flex-col', isMine ? 'items-end' : 'items-start')}>
        {card && <MessageCardView card={card} text={body} />}
        {(!card || attachments.length > 0) && (
          <div
            className={classes(
              'max-w-full whitespace-pre-wrap rounded-12 px-3 py-1.5 text-reading narrow:text-[15px]',
              isMine ? onAccent : 'bg-well text-body',
              error && 'ring-2 ring-rose-500',
            )}
          >
            {deleted_at ? (
              <em className="opacity-80">삭제된 메시지</em>
            ) : (
              <>
                {!card && renderMessageBody(body)}
                {attachments.map((attachment, place) => (
                  <DmAttachment key={place} attachment={attachment} />
                ))}
              </>
            )}
          </div>
        )}
        <BubbleState message={message} />
      </div>
    </li>
  )
}

/**
 * Shows one state at a time, and pending goes first: a message that also has an error still reads
 * as being sent.
 */
function BubbleState({ message: { pending, error, received_at } }: { message: MessageRecord }) {
  if (pending) return <span className="mt-0.5 px-1 text-muted text-small">전송 중…</span>
  // The error is itself the text to show; the same field puts the red ring around the bubble.
  if (error) return <span className="mt-0.5 px-1 text-rose-700 text-small">{error}</span>
  // The short form shows hours and minutes only, so the full date is left to the tooltip.
  return (
    <time className="mt-0.5 px-1 text-muted text-small" {...tooltip(formatDateTimeLong(received_at))}>
      {formatTimeHHmm(received_at)}
    </time>
  )
}
