import { useSyncExternalStore } from 'react'
import { currentMinute } from '~/foundation/clocks/clock-tick'
import { toYmd } from '~/foundation/dates/local-days'
import { useTimeText } from '~/foundation/format/use-time-text'

const neverTicks = () => () => undefined

/** The minute at which the view is drawn; only midnight moves it by itself. A plain `new Date()` would be kept by the compiler for good. */
export function useNow(): Date {
  useTimeText(() => toYmd(new Date()))
  return new Date(useSyncExternalStore(neverTicks, currentMinute))
}
