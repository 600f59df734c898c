/*
 * Draws the message a thread hangs from: avatar, sender, time, and then its content. A set
 * deleted_at puts a note in place of the title, the body, the attachments and the children, while
 * the sender and the time stay. Long bodies are folded at foldedTextPx, and readingClass comes
 * from the same thread-look module that the reply rows use.
 */
import type { ReactNode } from 'react'
import { formatDateTimeLong, formatDateTimeShort } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { useAppStore } from '~/foundation/store/app-store'
import { renderInline } from '~/foundation/text/markdown'
import { isTemporary } from '~/messaging/actions/available-actions'
import { MessageAttachments } from '~/messaging/attachments/MessageAttachments'
import { DeletedNote, MessageBody } from '~/messaging/message-body/MessageBody'
import type { MessageRecord } from '~/platform/bridge/records'
import { SenderAvatar } from '../message/header/AvatarColumn'
import { foldedTextPx, readingClass, unknownSender } from './thread-look'

interface ThreadParentMessageProps {
  parent: MessageRecord
  /** Ends the line of the reactions, or stands in its place; not shown below a deleted message. */
  children?: ReactNode
}

/** The message that the thread is about, above its replies. */
export function ThreadParentMessage({ parent, children }: ThreadParentMessageProps) {
  // The null matters for isSelf below: a parent without a sender compares undefined with it, and
  // undefined === null is false. Were the tag undefined until the settings are there, such a
  // message would pass for the user's own.
  const selfTag = useAppStore((state) => state.settings?.user_tag ?? null)
  // With || an empty name falls back to unknownSender too, which ?? would let through.
  const senderName = useDisplayName(parent.sender?.id, parent.sender?.display_name) || unknownSender
  const time = useTimeText(() => formatDateTimeShort(parent.received_at))
  // Attachments get no messageId while the parent is temporary, so its id is not handed on as that
  // of a sent message.
  return (
    <article className={classes('flex gap-2.5 px-4 py-3', readingClass)}>
      <SenderAvatar
        message={parent}
        senderName={senderName}
        isSelf={parent.sender?.id === selfTag}
        sizeClass="size-8"
        textClass="text-caption"
      />
      <div className="min-w-0 flex-1">
        <div className="flex min-w-0 items-center gap-1.5 leading-5">
          <span className="truncate font-semibold text-ink">{senderName}</span>
          <time className="shrink-0 text-muted text-small" {...tooltip(formatDateTimeLong(parent.received_at))}>
            {time}
          </time>
        </div>
        {parent.deleted_at ? (
          <DeletedNote />
        ) : (
          <>
            {parent.title && <p className="whitespace-pre-wrap font-medium text-ink">{renderInline(parent.title)}</p>}
            <MessageBody message={parent} collapsedMaxPx={foldedTextPx} />
            {parent.attachments.length > 0 && (
              <MessageAttachments
                attachments={parent.attachments}
                messageId={isTemporary(parent) ? undefined : parent.id}
                channelSlug={parent.channel_slug}
              />
            )}
            {children}
          </>
        )}
      </div>
    </article>
  )
}
