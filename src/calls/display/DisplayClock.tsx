/*
 * Shows the time in large type with the date beneath it. Both are formatted from one tick, so they
 * turn together at midnight.
 */
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { formatHalfDayTime } from '~/foundation/format/time'

/** Legible from the far end of the table. */
export function DisplayClock() {
  const now = new Date(useClockTick())
  return (
    <>
      <p className="font-bold text-[44px] text-ink leading-13 tracking-[-0.02em]">{formatHalfDayTime(now)}</p>
      <p className="font-normal text-figure text-soft">{formatMonthDayWeekday(now)}</p>
    </>
  )
}
