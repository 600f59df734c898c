import type { SignagePlayerItem } from '../digital-signage/records'

export type TimedItem = Pick<SignagePlayerItem, 'type' | 'dwell_sec' | 'duration_sec'>

/** A video ends by itself; only one that hangs is ended by the clock, so long after its time. */
const videoMarginSec = 5

/** What a timer takes, nearly 25 days; with more it would fire at once. */
const longestTimerMs = 2 ** 31 - 1

/** How long an item stays at most, in milliseconds. */
export function longestShowingMs({ type, dwell_sec, duration_sec }: TimedItem): number {
  const seconds = type === 'video' ? Math.max(dwell_sec, duration_sec ?? 0, 0) + videoMarginSec : Math.max(1, dwell_sec)
  return Math.min(seconds * 1000, longestTimerMs)
}
