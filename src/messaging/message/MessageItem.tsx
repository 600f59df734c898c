import { Pin } from 'lucide-react'
import { useRef, useState } from 'react'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { idleTime } from '~/foundation/on-demand/when-idle'
import { useAppStore } from '~/foundation/store/app-store'
import { countMatches } from '~/foundation/text/search-hits'
import { isLive, isTemporary } from '~/messaging/actions/available-actions'
import { MessageAttachments } from '~/messaging/attachments/MessageAttachments'
import { MessageBody } from '~/messaging/message-body/MessageBody'
import { isActiveCard, type TextSearch } from '~/messaging/message-body/text-search'
import { ReadReceiptBadge } from '~/messaging/receipts/ReadReceiptBadge'
import type { MessageRecord } from '~/platform/bridge/records'
import { copyMessage } from './copy-message'
import { visiblePayload } from './details'
import { MessageAvatarColumn } from './header/AvatarColumn'
import { HeaderLine } from './header/HeaderLine'
import { MessageTitle } from './header/MessageTitle'
import { senderFallbackName } from './header/sender'
import { MessageDetailsToggle } from './MessageDetailsToggle'
import { RowActionBar, useRowActions } from './RowActions'
import { FailedSend, ThreadAndReactions } from './RowFooter'
import { rowClasses } from './row-look'
import { useAutoRead } from './seen'

const MessageCalendarCandidates = onDemand(async () => {
  // Not while the first messages are still to be painted.
  await idleTime()
  return (await import('~/calendar/candidates/MessageCalendarCandidates')).MessageCalendarCandidates
}, 'piece')

export interface MessageItemProps {
  message: MessageRecord
  /** Null when the conversation is no listed channel. */
  channelName: string | null
  /** The row continues a group: no header, and the time in place of the picture. */
  compact: boolean
  /** The signed-in user wrote it. */
  isSelf: boolean
  searchQuery?: string
  /** The number of the hit the search stands on. */
  activeMatchIdx?: number
  /** Holds the number of this row's first hit. The row only reads it. */
  matchCounter?: { current: number }
  registerActiveEl?(element: HTMLElement): void
  onMessageRead(id: string): void
  onRetry(message: MessageRecord): void
}

/** One message of a conversation. Rows are mounted all the time while the list scrolls, so what few rows need is mounted by those alone. */
export function MessageItem(props: MessageItemProps) {
  const { message, channelName, compact, isSelf, onMessageRead, onRetry } = props
  const row = useRef<HTMLDivElement>(null)
  const [arrived] = useState(() => useAppStore.getState().recentlyArrived.has(message.id))
  const { handlers, tools, editable, memo, sheet } = useRowActions({
    message,
    isSelf,
    onCopy: () => void copyMessage(message),
    renderTools: (actions) => <RowActionBar {...actions} channelName={channelName} variant={compact ? 'floating' : 'inline'} />,
  })
  // A row that is only drawn anew has told of its failure before.
  const [toldFailure, setToldFailure] = useState(Boolean(message.error))
  if (toldFailure && !message.error) setToldFailure(false)
  useAutoRead(row, message, onMessageRead)

  const deleted = Boolean(message.deleted_at)
  const live = isLive(message)
  const senderName = senderFallbackName(message, channelName)
  const [titleSearch, bodySearch] = textSearches(props)
  const payload = visiblePayload(message.payload)
  const receipt = live ? readReceipt(message, isSelf) : null

  return (
    <div
      ref={row}
      data-msg-id={message.id}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard reaches a message's tools through its row
      tabIndex={0}
      className={rowClasses(message, { compact, arrived, found: isActiveCard(message, bodySearch) })}
      {...handlers}
    >
      {compact && tools}
      {message.pinned_at && !deleted && <PinMarker pinnedBy={message.pinned_by} />}
      <MessageAvatarColumn message={message} senderName={senderName} isSelf={isSelf} compact={compact} />
      <div className="min-w-0 flex-1">
        {!compact && (
          <HeaderLine message={message} senderName={senderName} isSelf={isSelf}>
            {tools}
          </HeaderLine>
        )}
        {message.title && <MessageTitle title={message.title} high={message.priority === 'high'} search={titleSearch} />}
        {editable(<MessageBody message={message} search={bodySearch} receiptNode={receipt} />)}
        <MessageCalendarCandidates message={message} isSelf={isSelf} liveMessage={live} />
        {!deleted && message.attachments.length > 0 && (
          <MessageAttachments
            attachments={message.attachments}
            messageId={isTemporary(message) ? undefined : message.id}
            canAnnotate={isSelf}
            channelSlug={message.channel_slug}
          />
        )}
        {!deleted && Boolean(message.reply_count || message.reactions?.length) && <ThreadAndReactions message={message} />}
        {!message.body && receipt}
        {message.error && <FailedSend message={message} isNews={!toldFailure} onRetry={onRetry} />}
        {payload && <MessageDetailsToggle payload={payload} />}
        {memo}
      </div>
      {sheet}
    </div>
  )
}

/** Hits are numbered through the title and then the body. */
function textSearches(props: MessageItemProps): [title: TextSearch | undefined, body: TextSearch | undefined] {
  const { message, searchQuery, activeMatchIdx, matchCounter, registerActiveEl } = props
  if (!searchQuery) return [undefined, undefined]
  const title = { highlight: searchQuery, activeIndex: activeMatchIdx, registerActiveEl, firstHit: matchCounter?.current ?? 0 }
  return [title, { ...title, firstHit: title.firstHit + countMatches(message.title, searchQuery) }]
}

function readReceipt(message: MessageRecord, isSelf: boolean) {
  if (message.channel_slug) return <ReadReceiptBadge message={message} />
  const peer = message.target_users?.[0]
  return isSelf && peer ? <ReadReceiptBadge message={message} scope="dm" peer={peer} /> : null
}

function PinMarker({ pinnedBy }: { pinnedBy: string | null | undefined }) {
  return (
    <span
      role="img"
      aria-label="고정된 메시지"
      {...tooltip(pinnedBy ? `${pinnedBy} 가 고정함` : '고정된 메시지')}
      className="absolute top-1 left-0.5 grid size-4 place-items-center rounded-full bg-amber-50 text-amber-700 narrow:left-0"
    >
      <Pin size={10} aria-hidden />
    </span>
  )
}
