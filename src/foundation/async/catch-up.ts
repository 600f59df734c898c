import type { Subscribe, Unsubscribe } from '~/platform/bridge/events'
import { pause } from './pacing/pause'

const firstPauseMs = 1000
const longestPauseMs = 30_000

type Task = (signal: AbortSignal) => Promise<unknown>

/** Tries again until it succeeds or the signal aborts, with growing pauses. */
export async function repeatUntilDone(task: Task, signal: AbortSignal): Promise<void> {
  for (let pauseMs = firstPauseMs; !signal.aborted; pauseMs = Math.min(2 * pauseMs, longestPauseMs)) {
    try {
      await task(signal)
      return
    } catch {
      await pause(pauseMs, signal).catch(() => undefined)
    }
  }
}

/**
 * Runs the task after each reconnection, since what happened meanwhile was not announced. One that rejects is tried again,
 * with growing pauses, while the connection stands. `signal` aborts when a run is no longer wanted.
 */
export function catchUpAfterReconnect(task: Task, onConnected: Subscribe<unknown> | undefined = api.onWsReconnected): Unsubscribe {
  let run: AbortController | undefined
  const subscriptions = [
    onConnected?.(() => {
      run?.abort()
      run = new AbortController()
      void repeatUntilDone(task, run.signal)
    }),
    api.onConnectionState((state) => {
      if (state !== 'connected') run?.abort()
    }),
  ]
  return () => {
    run?.abort()
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
