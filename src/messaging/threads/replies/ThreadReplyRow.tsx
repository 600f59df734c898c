/*
 * Draws one reply: avatar, header, body or deletion note, attachments, reactions, read receipt and
 * error. useRowActions supplies the parts that make the row interactive, and this component places
 * them: handlers on the outer element, tools over it, memo and sheet at its end. Copying and the
 * look of the tools are passed into that hook from here.
 */
import { CornerDownRight } from 'lucide-react'
import { formatDateTimeLong, formatTimeHHmm } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { useAppStore } from '~/foundation/store/app-store'
import { useIsCoarsePointer } from '~/foundation/window/viewport'
import { isLive, isTemporary } from '~/messaging/actions/available-actions'
import { MessageAttachments } from '~/messaging/attachments/MessageAttachments'
import { SenderAvatar } from '~/messaging/message/header/AvatarColumn'
import { SendState } from '~/messaging/message/header/SendState'
import { useRowActions } from '~/messaging/message/RowActions'
import { DeletedNote, MessageBody } from '~/messaging/message-body/MessageBody'
import { MessageReactions } from '~/messaging/reactions/MessageReactions'
import { ReadReceiptBadge } from '~/messaging/receipts/ReadReceiptBadge'
import type { MessageRecord } from '~/platform/bridge/records'
import { foldedTextPx, readingClass, unknownSender } from '../thread-look'
import { ReplyTools } from './ReplyTools'
import { copyReply } from './reply-actions'

export function ThreadReplyRow({ reply, parentId }: { reply: MessageRecord; parentId: string }) {
  // Null rather than undefined while there are no settings, so that a reply without a sender does
  // not count as the user's own below.
  const selfTag = useAppStore((state) => state.settings?.user_tag ?? null)
  const senderName = useDisplayName(reply.sender?.id, reply.sender?.display_name) || unknownSender
  const isTouch = useIsCoarsePointer()
  const isSelf = reply.sender?.id === selfTag
  // editable is called with the finished body further down, which lets the hook decide what stands
  // in its place. A deleted reply skips that call and gets a note instead.
  const { handlers, tools, editable, memo, sheet } = useRowActions({
    message: reply,
    isSelf,
    onCopy: () => void copyReply(reply),
    renderTools: (actions) => <ReplyTools {...actions} />,
  })

  // Reactions and the receipt both hang on this, so a reply that is not live shows neither.
  const live = isLive(reply)
  // Goes into the body through receiptNode. A reply without a body, such as one with attachments
  // alone, gets it below the reactions.
  const receipt = live && <ReadReceiptBadge message={reply} scope="thread" parentId={parentId} />
  // A failed reply is tinted and loses the hover colour; a pending one is faded. Attachments of a
  // temporary reply get no messageId. The reactions' wrapper hides when empty, or its margin would
  // leave a gap. On touch screens the wrapper offers adding a reaction even where there is none
  // yet.
  return (
    <div
      data-msg-id={reply.id}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard reaches a reply's tools through its row
      tabIndex={0}
      className={classes(
        'relative flex gap-2.5 px-4 py-2 focus-visible:-outline-offset-2',
        readingClass,
        reply.error ? 'bg-rose-50/60' : 'hover:bg-sunken',
        reply.pending && 'opacity-60',
      )}
      {...handlers}
    >
      {tools}
      <SenderAvatar message={reply} senderName={senderName} isSelf={isSelf} sizeClass="size-8" textClass="text-caption" />
      <div className="min-w-0 flex-1">
        <ReplyHeader reply={reply} senderName={senderName} isSelf={isSelf} />
        {reply.deleted_at ? (
          <DeletedNote text="삭제된 답글" deletedAt={reply.deleted_at} />
        ) : (
          editable(<MessageBody message={reply} receiptNode={receipt} collapsedMaxPx={foldedTextPx} />)
        )}
        {!reply.deleted_at && reply.attachments.length > 0 && (
          <MessageAttachments
            attachments={reply.attachments}
            messageId={isTemporary(reply) ? undefined : reply.id}
            channelSlug={reply.channel_slug}
          />
        )}
        {live && (
          <div className="mt-1 empty:hidden">
            <MessageReactions message={reply} selfTag={selfTag} showAddWhenEmpty={isTouch} />
          </div>
        )}
        {!reply.body && receipt}
        {reply.error && <p className="text-rose-700 text-small">{reply.error}</p>}
        {memo}
      </div>
      {sheet}
    </div>
  )
}

/**
 * Stands above the deletion note as well, so a deleted reply still tells who wrote it and when.
 * The line shows hours and minutes, as separators in the list give the day; the tooltip has the
 * full date.
 */
function ReplyHeader({ reply, senderName, isSelf }: { reply: MessageRecord; senderName: string; isSelf: boolean }) {
  return (
    <div className="flex min-w-0 items-center gap-1.5 leading-5">
      <CornerDownRight size={14} aria-hidden className="text-faint" />
      <span className={classes('truncate font-semibold', isSelf ? 'text-accent-ink' : 'text-ink')}>{senderName}</span>
      <time className="shrink-0 text-muted text-small" {...tooltip(formatDateTimeLong(reply.received_at))}>
        {formatTimeHHmm(reply.received_at)}
      </time>
      <SendState message={reply} />
    </div>
  )
}
