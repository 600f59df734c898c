/*
 * Shows messages as rows of buttons and passes the clicked one to onSelect, keeping no state of
 * its own. Loading is asked about before emptiness, so a list still on its way is never called
 * empty. An empty search is then told apart from an empty channel, since only the first can be
 * helped by loading older messages.
 */
import { MessageSquare, SearchX } from 'lucide-react'
import { formatDateTimeNumeric } from '~/foundation/format/time'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { useDisplayName } from '~/foundation/people/names'
import type { MessageRecord } from '~/platform/bridge/records'

interface MessageChoicesProps {
  messages: MessageRecord[]
  isLoading: boolean
  isSearching: boolean
  onSelect(message: MessageRecord): void
}

/** Messages to pick one from. */
export function MessageChoices({ messages, isLoading, isSearching, onSelect }: MessageChoicesProps) {
  // This goes first even when messages are given, as they may belong to the search before.
  if (isLoading) return <Loading text="메시지 불러오는 중…" />
  // The host searches what it has loaded so far.
  if (messages.length === 0 && isSearching)
    return (
      <EmptyState
        icon={<SearchX size={20} />}
        title="불러온 메시지에 없음"
        description="채널에서 위로 스크롤해 이전 메시지를 불러오면 함께 검색됩니다."
      />
    )
  if (messages.length === 0) return <EmptyState icon={<MessageSquare size={20} />} title="메시지 없음" />
  return (
    <ul aria-label="메시지" className="divide-y divide-line">
      {messages.map((message) => (
        <RowBoundary key={message.id} as="li" record={message}>
          <li>
            <MessageChoice message={message} onClick={() => onSelect(message)} />
          </li>
        </RowBoundary>
      ))}
    </ul>
  )
}

function MessageChoice({ message, onClick }: { message: MessageRecord; onClick(): void }) {
  // A missing channel reads as inbox, the same word that decisionFromMessage puts into the
  // reference.
  const { channel_slug, sender, received_at, body } = message
  // A hook must run at every render, so the condition is in its argument: a sender that is no user
  // gives no id, only the display name.
  const name = useDisplayName(sender?.type === 'user' ? sender.id : undefined, sender?.display_name)
  return (
    <button type="button" onClick={onClick} className="w-full px-3 py-2 text-left -outline-offset-2 transition-colors hover:bg-hover">
      <span className="flex gap-1 text-muted text-small">
        <span className="min-w-0 truncate">
          {channel_slug || 'inbox'}
          {name && ` · ${name}`}
        </span>
        <span className="ml-auto shrink-0">{formatDateTimeNumeric(received_at)}</span>
      </span>
      <span className="line-clamp-3 whitespace-pre-line text-body">{body.trim() || '(빈 본문)'}</span>
    </button>
  )
}
