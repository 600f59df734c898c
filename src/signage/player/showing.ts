import type { SignagePlayEvent, SignagePlayerItem } from '../digital-signage/records'
import { longestShowingMs, type TimedItem } from '../playback/item-time'

/** Between two tries while nothing at all can be loaded. */
const pauseMs = 10_000

export interface ShowingListener {
  /** The item has ended, by its time or by itself. One that has not loaded by then was shown for no second. */
  onEnd(event: Omit<SignagePlayEvent, 'playlist_id'>, hasFailed: boolean): void
  /** Asked after a failure: whether everything else failed too. */
  hasNothingToShow(): boolean
  /** It is the next one's turn. */
  onNext(): void
}

export type Showing = ReturnType<typeof startShowing>

/** One item on screen, from its start to the next one's turn. */
export function startShowing(item: SignagePlayerItem, listener: ShowingListener) {
  const played_at = new Date().toISOString()
  // Screens correct their clocks now and then; this one only goes forward.
  const startedAt = performance.now()
  let hasLoaded = false
  let hasEnded = false
  const endAfter = (ms: number) => setTimeout(() => end(!hasLoaded), ms)
  let timer = endAfter(longestShowingMs(item))

  function end(hasFailed: boolean) {
    if (hasEnded) return
    hasEnded = true
    clearTimeout(timer)
    const duration_shown_sec = hasFailed ? 0 : Math.round((performance.now() - startedAt) / 1000)
    listener.onEnd({ asset_id: item.asset_id, played_at, duration_shown_sec }, hasFailed)
    if (hasFailed && listener.hasNothingToShow()) timer = setTimeout(listener.onNext, pauseMs)
    else listener.onNext()
  }

  return {
    loaded() {
      hasLoaded = true
    },
    /** A new playlist gives the item another time, which counts from its start. */
    retime(changed: TimedItem) {
      if (hasEnded) return
      clearTimeout(timer)
      timer = endAfter(longestShowingMs(changed) - (performance.now() - startedAt))
    },
    end: () => end(false),
    fail: () => end(true),
    /** Another item cuts in: this one is not reported. */
    stop: () => clearTimeout(timer),
  }
}
