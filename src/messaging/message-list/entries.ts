import type { DayGroup } from '~/foundation/format/days'
import { countHits } from '~/messaging/message-body/text-search'
import type { AppSettings, MessageRecord } from '~/platform/bridge/records'

export interface MessageEntry {
  kind: 'msg'
  /** Stays the same when a sent message takes its server id. */
  key: string
  message: MessageRecord
  isSelf: boolean
  /** The row continues the group of the message above it and shows no header. */
  compact: boolean
  /** Search matches in all messages above, and in this one. */
  matchOffset: number
  matches: number
}

export type ListEntry =
  | { kind: 'date'; key: string; label: string; time: number }
  | { kind: 'unread-divider'; key: 'unread-divider'; count: number }
  | MessageEntry

export const isMessage = (entry: { kind: string }): entry is MessageEntry => entry.kind === 'msg'

export interface EntryOptions {
  selfUserTag: string | null
  firstUnreadId: string | null
  firstUnreadCount: number
  searchQuery: string
  grouping: AppSettings['message_grouping'] | undefined
}

const groupGapMs = 5 * 60_000

/** Messages with the same key may form a group. */
function messageGroupKey({ sender, channel_slug }: MessageRecord): string {
  return sender ? `${sender.type}:${sender.id}` : (channel_slug ?? 'unknown sender')
}

function isOwnMessage({ sender }: MessageRecord, me: string | null): boolean {
  return sender?.type === 'user' && sender.id !== '' && sender.id === me
}

/** Everything the list shows, from top to bottom. */
export function buildEntries(grouped: DayGroup<MessageRecord>[], options: EntryOptions): ListEntry[] {
  const { selfUserTag, firstUnreadId, firstUnreadCount, searchQuery, grouping = 'grouped' } = options
  const entries: ListEntry[] = []
  let matchOffset = 0
  for (const { label, items } of grouped) {
    entries.push({ kind: 'date', key: `date:${label}`, label, time: items[0]?.received_at ?? 0 })
    let previous: MessageRecord | undefined
    for (const message of items) {
      if (message.id === firstUnreadId) entries.push({ kind: 'unread-divider', key: 'unread-divider', count: firstUnreadCount })
      const matches = searchQuery ? countHits(message, searchQuery) : 0
      entries.push({
        kind: 'msg',
        key: message.client_key ?? message.id,
        message,
        isSelf: isOwnMessage(message, selfUserTag),
        compact: grouping === 'grouped' && continuesGroup(message, previous),
        matchOffset,
        matches,
      })
      matchOffset += matches
      previous = message
    }
  }
  return entries
}

function continuesGroup(message: MessageRecord, previous: MessageRecord | undefined): boolean {
  return (
    previous !== undefined &&
    messageGroupKey(message) === messageGroupKey(previous) &&
    message.received_at - previous.received_at < groupGapMs
  )
}

/** The message that holds the match of that number. */
export function findMatch(entries: ListEntry[], index: number): MessageEntry | undefined {
  return entries.find(
    (entry): entry is MessageEntry => entry.kind === 'msg' && entry.matchOffset <= index && index < entry.matchOffset + entry.matches,
  )
}
