import { useEffect, useState, useSyncExternalStore } from 'react'
import { minuteMs } from '~/foundation/dates/durations'

interface Clock {
  followers: Set<() => void>
  timer: ReturnType<typeof setInterval>
}

const clocks = new Map<number, Clock>()

function startClock(everyMs: number): Clock {
  const followers = new Set<() => void>()
  const timer = setInterval(() => {
    for (const notify of followers) notify()
  }, everyMs)
  const clock = { followers, timer }
  clocks.set(everyMs, clock)
  return clock
}

/** All who follow the same pace share one timer, and so turn in one rendering. */
function followClock(everyMs: number, notify: () => void) {
  const clock = clocks.get(everyMs) ?? startClock(everyMs)
  clock.followers.add(notify)
  return () => {
    clock.followers.delete(notify)
    if (clock.followers.size > 0) return
    clearInterval(clock.timer)
    clocks.delete(everyMs)
  }
}

/** The current time in epoch milliseconds, once a second (or at the given pace) while the view is shown. */
export function useClockTick(everyMs = 1000): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => followClock(everyMs, () => setNow(Date.now())), [everyMs])
  return now
}

const followSeconds = (notify: () => void) => followClock(1000, notify)
/** The moment at which this minute began. */
export const currentMinute = () => Math.floor(Date.now() / minuteMs) * minuteMs

/** The present without its seconds: renders when the minute turns, within a second of it. */
export const useCurrentMinute = (): number => useSyncExternalStore(followSeconds, currentMinute)
