/*
 * Fills the column beside a message. A compact row gets the time of receipt, with the long date in
 * its tooltip; other rows get the sender's picture. SenderAvatar chooses between a bot icon and a
 * profile picture, and takes its size from the caller.
 */
import { Bot } from 'lucide-react'
import { formatDateTimeLong, formatTimeHHmm } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { MessageRecord } from '~/platform/bridge/records'

interface MessageAvatarColumnProps {
  message: MessageRecord
  senderName: string
  isSelf: boolean
  /** The row continues a group: the time stands where the picture would. */
  compact: boolean
}

export function MessageAvatarColumn({ message, senderName, isSelf, compact }: MessageAvatarColumnProps) {
  if (compact) {
    // The width of w-9 equals the size-9 of the picture below, so the texts of a group stay in
    // line under its first row.
    return (
      <time
        className="w-9 shrink-0 text-right text-muted text-small leading-[inherit] group-pointed/message:text-body"
        {...tooltip(formatDateTimeLong(message.received_at))}
      >
        {formatTimeHHmm(message.received_at)}
      </time>
    )
  }
  return <SenderAvatar message={message} senderName={senderName} isSelf={isSelf} sizeClass="size-9" textClass="text-small" />
}

interface SenderAvatarProps extends Omit<MessageAvatarColumnProps, 'compact'> {
  sizeClass: string
  textClass: string
}

export function SenderAvatar({ message, senderName, isSelf, sizeClass, textClass }: SenderAvatarProps) {
  // High priority tints the icon of a service only; the ring for isSelf goes to profile pictures
  // only.
  if (message.sender?.type === 'service') {
    return (
      <span
        className={classes(
          'grid shrink-0 place-items-center rounded-8',
          sizeClass,
          message.priority === 'high' ? 'bg-rose-50 text-rose-600' : 'bg-slate-100 text-soft',
        )}
      >
        <Bot size={18} aria-hidden />
      </span>
    )
  }
  // A message without a sender ends here too, with no tag and only senderName to go by.
  return (
    <ProfileAvatar
      tag={message.sender?.id}
      display={senderName}
      sizeClass={sizeClass}
      textClass={textClass}
      className={isSelf ? 'ring-2 ring-accent-line' : undefined}
    />
  )
}
