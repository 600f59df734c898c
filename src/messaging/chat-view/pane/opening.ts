import type { MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import type { ChatAnchor } from './chat-anchor'
import { initialPageSize, messagePageSize } from './message-window'

/** The message a list opens at, and the edge of the view it is put to. */
export interface InitialAnchor {
  id: string
  align: 'start' | 'end'
}

/** The first page of a conversation. */
export interface Opening {
  page: MessageRecord[]
  hasMoreDown: boolean
  anchor: InitialAnchor | null
}

const holds = (page: MessageRecord[], id: string) => page.some((message) => message.id === id)

/** Whether newer messages exist than the page has. */
const isCutBelow = (page: MessageRecord[], newest: MessageRecord | undefined) => newest !== undefined && !holds(page, newest.id)

export const fetchLatest = (base: MessageQuery) => api.fetchMessages({ ...base, limit: initialPageSize })

export async function fetchNewest(base: MessageQuery): Promise<MessageRecord | undefined> {
  const [newest] = await api.fetchMessages({ ...base, limit: 1 })
  return newest
}

/** The page around a time, and whether the conversation goes on below it. */
export async function fetchAround(base: MessageQuery, time: number): Promise<Omit<Opening, 'anchor'>> {
  const [page, newest] = await Promise.all([api.fetchMessages({ ...base, aroundMs: time, limit: messagePageSize }), fetchNewest(base)])
  return { page, hasMoreDown: isCutBelow(page, newest) }
}

/**
 * Where the user left off reading, else the oldest unread message if it lies further back, else the latest page. Not every host
 * can tell the oldest; `unreadHeld` is the first of those that have arrived here meanwhile, and the list opens at the line above it.
 */
export async function findOpening(base: MessageQuery, saved: ChatAnchor | null, unreadHeld?: MessageRecord): Promise<Opening> {
  if (saved && !saved.atBottom) {
    const around = await fetchAround(base, saved.ts)
    if (around.page.length) return { ...around, anchor: holds(around.page, saved.id) ? { id: saved.id, align: 'end' } : null }
  }
  const [latest, [oldest]] = await Promise.all([
    fetchLatest(base),
    api.fetchMessages({ ...base, unreadOnly: true, ascending: true, limit: 1 }),
  ])
  const unread = oldest ?? unreadHeld
  if (!unread || holds(latest, unread.id)) return { page: latest, hasMoreDown: false, anchor: null }
  const around = await fetchAround(base, unread.received_at)
  return { ...around, anchor: oldest && holds(around.page, unread.id) ? { id: unread.id, align: 'start' } : null }
}
