/*
 * Renders one message in large type: avatar, name and time, a mark for high priority, then title,
 * body and attachments.
 */
import { formatTimeHHmm } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { tagTones } from '~/foundation/kit/marks/Tag'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { renderMessageBody } from '~/foundation/text/markdown'
import { MessageAttachments } from '~/messaging/attachments/MessageAttachments'
import type { MessageRecord } from '~/platform/bridge/records'

/**
 * The slug is only handed on to the attachments, which get it beside the message's id.
 */
interface DisplayMessageCardProps {
  message: MessageRecord
  channelSlug: string
}

/** A message in type that can be read across a room. */
export function DisplayMessageCard({ message, channelSlug }: DisplayMessageCardProps) {
  const { id, sender, received_at, priority, title, body, attachments } = message
  // A message may come without a sender. When no name results, the header says '시스템' instead.
  const name = useDisplayName(sender?.id, sender?.display_name)
  return (
    <article className="flex gap-5 py-4">
      <ProfileAvatar tag={sender?.id} display={sender?.display_name} sizeClass="size-12" textClass="text-title" clickable={false} />
      <div className="min-w-0 flex-1">
        <header className="flex items-center gap-3">
          <span className="truncate font-semibold text-heading text-ink">{name || '시스템'}</span>
          <time className="font-normal text-muted text-title">{formatTimeHHmm(received_at)}</time>
          {priority === 'high' && <span className={classes('rounded-6 border px-2 font-semibold text-reading', tagTones.rose)}>중요</span>}
        </header>
        {title?.trim() && <h3 className="mt-1 font-bold text-[24px] text-ink leading-8">{title}</h3>}
        {body.trim() && (
          <div className="mt-1 max-w-240 whitespace-pre-wrap text-[19px] text-body leading-7.5 [&_a]:underline">
            {renderMessageBody(body)}
          </div>
        )}
        <MessageAttachments messageId={id} channelSlug={channelSlug} attachments={attachments} />
      </div>
    </article>
  )
}
