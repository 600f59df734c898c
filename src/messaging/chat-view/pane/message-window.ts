import type { MessageRecord } from '~/platform/bridge/records'

export const initialPageSize = 30
export const messagePageSize = 60
/** More top-level messages than this are cut off at the newer end when an older page arrives. */
const messageWindowCap = 180
/** A filter hides nearly all that is loaded. The app store would drop the oldest of more, and the next page would be the same again. */
const loadedCap = 1500

/** The stretch of a conversation that the list shows; without gaps, whatever else the store holds. */
export interface MessageWindow {
  /** Received times of the oldest and the newest message inside. */
  minTs: number
  maxTs: number
  /** Newer messages exist below the window. Without them `maxTs` is no limit, so that arrivals show. */
  hasMoreDown: boolean
}

export function windowOfPage(page: MessageRecord[], hasMoreDown: boolean): MessageWindow {
  return { minTs: oldestTime(page) ?? 0, maxTs: Math.max(0, ...page.map((message) => message.received_at)), hasMoreDown }
}

export function oldestTime(messages: MessageRecord[]): number | null {
  return messages.length ? Math.min(...messages.map((message) => message.received_at)) : null
}

export function isInWindow({ received_at }: MessageRecord, { minTs, maxTs, hasMoreDown }: MessageWindow): boolean {
  return received_at >= minTs && (!hasMoreDown || received_at <= maxTs)
}

/** The window after an older page reaching back to `minTs` has joined those held; `isListed` says what the list may show. */
export function withOlder(
  window: MessageWindow,
  held: MessageRecord[],
  isListed: (message: MessageRecord) => boolean,
  minTs: number,
): MessageWindow {
  const grown = { ...window, minTs }
  const loaded = held.filter((message) => isInWindow(message, grown)).sort(byTime)
  const shown = loaded.filter(isListed)
  const last = shown.length > messageWindowCap ? shown[messageWindowCap - 1] : loaded.length > loadedCap ? loaded[loadedCap - 1] : null
  return last ? { minTs, maxTs: last.received_at, hasMoreDown: true } : grown
}

export const byTime = (a: MessageRecord, b: MessageRecord): number => a.received_at - b.received_at

/** The messages of a page that was just read, and after them whatever else is held. */
export function pageFirst(page: MessageRecord[], held: MessageRecord[]): MessageRecord[] {
  return [...page, ...without(page, held)]
}

/** Adds what a page brings; rows already held stay as they are. */
export function withMissing(held: MessageRecord[], page: MessageRecord[]): MessageRecord[] {
  return [...without(held, page), ...held]
}

/** A full store drops its last rows, so those on screen stand first, and of them the oldest last: no gap can open among them. */
export function shownFirst(messages: MessageRecord[], shown: MessageRecord[]): MessageRecord[] {
  return pageFirst(
    [...shown].sort((a, b) => byTime(b, a)),
    messages,
  )
}

function without(excluded: MessageRecord[], messages: MessageRecord[]): MessageRecord[] {
  const ids = new Set(excluded.map((message) => message.id))
  return messages.filter((message) => !ids.has(message.id))
}
