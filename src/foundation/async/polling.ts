import { useEffect, useEffectEvent } from 'react'
import type { Unsubscribe } from '~/platform/bridge/events'
import { oneAtATime } from './pacing/one-at-a-time'

/** Coming back to a window fires both "focus" and "visibilitychange". */
const sameReturnMs = 1000

/**
 * Calls `poll` every `everyMs`, when the user comes back to the window and when the connection is back, one call at a time.
 * While the page is hidden it waits for the user. The first load is the caller's own.
 */
export function startPolling(poll: () => unknown, everyMs: number): Unsubscribe {
  let isStopped = false
  let returnedAt = Number.NEGATIVE_INFINITY
  const pollInTurn = oneAtATime(async () => isStopped || poll())
  const run = () => {
    if (!document.hidden) pollInTurn().catch((failure) => console.warn('[poll]', failure))
  }
  const onReturn = () => {
    if (document.hidden || Date.now() - returnedAt < sameReturnMs) return
    returnedAt = Date.now()
    run()
  }

  const timer = setInterval(run, everyMs)
  const stopWelcome = api.onWelcome(run)
  window.addEventListener('focus', onReturn)
  document.addEventListener('visibilitychange', onReturn)
  return () => {
    isStopped = true
    clearInterval(timer)
    stopWelcome()
    window.removeEventListener('focus', onReturn)
    document.removeEventListener('visibilitychange', onReturn)
  }
}

/** `startPolling` for the life of a view, as in `usePolling(board.refresh, 60_000)`. Null pauses it. */
export function usePolling(poll: () => unknown, everyMs: number | null): void {
  const pollNow = useEffectEvent(poll)
  useEffect(() => (everyMs === null ? undefined : startPolling(() => pollNow(), everyMs)), [everyMs])
}
