import { useSyncExternalStore } from 'react'
import { minuteMs } from '~/foundation/dates/durations'

const currentMinute = () => Math.floor(Date.now() / minuteMs) * minuteMs
const neverTicks = () => () => undefined

/** The minute at which the view is drawn; no timer moves it. A plain `new Date()` would be kept by the compiler for good. */
export function useNow(): Date {
  return new Date(useSyncExternalStore(neverTicks, currentMinute))
}
