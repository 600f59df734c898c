import { useSyncExternalStore } from 'react'
import { minuteMs } from '~/foundation/dates/durations'

const listeners = new Set<() => void>()
let timer: ReturnType<typeof setInterval> | undefined

function subscribe(listener: () => void): () => void {
  if (listeners.size === 0) timer = setInterval(() => listeners.forEach((tell) => void tell()), minuteMs)
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (listeners.size === 0) clearInterval(timer)
  }
}

/** A text that time makes untrue, such as "방금" or "오늘", written anew while it is shown. */
export function useTimeText(write: () => string): string {
  return useSyncExternalStore(subscribe, write)
}
