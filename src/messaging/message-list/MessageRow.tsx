import { memo } from 'react'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { MessageItem } from '~/messaging/message/MessageItem'
import type { MessageRecord } from '~/platform/bridge/records'

interface MessageRowProps {
  message: MessageRecord
  isSelf: boolean
  compact: boolean
  channelName: string | null
  searchQuery: string
  /** The active match when this message holds it, else -1, so that moving on renders two rows and not all. */
  activeMatchIdx: number
  /** The number of the row's first match. */
  matchOffset: number
  registerActiveEl(element: HTMLElement): void
  onMessageRead(messageId: string): void
  onRetry(message: MessageRecord): void
}

/**
 * Rendered again only when something about its own message changes. That is `memo`'s doing, since the compiler does not keep
 * the elements of a loop: in a burst of 200 messages a list without it renders every row for each of them.
 */
export const MessageRow = memo(function MessageRow({ matchOffset, ...row }: MessageRowProps) {
  return (
    <RowBoundary record={row.message} className="px-5 narrow:px-4">
      <MessageItem {...row} matchCounter={{ current: matchOffset }} />
    </RowBoundary>
  )
})
