import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { dayMs } from '~/foundation/dates/durations'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'

/** The threads of direct conversations make one group. */
export const threadInboxDirectKey = directInboxKey

/** How far back the inbox looks for what was read, unless it is to show everything. */
const threadInboxWindowMs = 7 * dayMs

export interface ThreadInboxGroup {
  /** The channel's slug, or `threadInboxDirectKey`. */
  key: string
  label: string
  items: ThreadInboxItem[]
  unread: number
}

interface GroupingOptions {
  recentOnly: boolean
  labelOf(key: string): string
  locale: string
  now?: number
}

const timeOf = (text: string | null | undefined) => (text && Date.parse(text)) || 0

/** Unread replies, without those of muted threads. */
export const unreadIn = (items: ThreadInboxItem[]) => items.reduce((sum, item) => sum + (item.muted ? 0 : item.unread_count), 0)

const unreadFirst = (one: number, other: number) => Number(other > 0) - Number(one > 0)

/** The threads by conversation, what is unread first. */
export function groupThreads(threads: ThreadInboxItem[], options: GroupingOptions): ThreadInboxGroup[] {
  const { recentOnly, labelOf, locale, now = Date.now() } = options
  const isShown = (item: ThreadInboxItem) =>
    !recentOnly || unreadIn([item]) > 0 || now - timeOf(item.last_reply_at ?? item.parent?.created_at) < threadInboxWindowMs
  const byConversation = new Map<string, ThreadInboxItem[]>()
  for (const item of threads.filter(isShown)) {
    const key = item.channel_slug || threadInboxDirectKey
    byConversation.set(key, [...(byConversation.get(key) ?? []), item])
  }
  return [...byConversation]
    .map(([key, items]) => ({
      key,
      label: labelOf(key),
      items: items.sort((a, b) => unreadFirst(a.unread_count, b.unread_count) || timeOf(b.last_reply_at) - timeOf(a.last_reply_at)),
      unread: unreadIn(items),
    }))
    .sort((a, b) => unreadFirst(a.unread, b.unread) || a.label.localeCompare(b.label, locale))
}
