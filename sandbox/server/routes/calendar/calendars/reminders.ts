/*
 * Keeps one pending timer for a lead time such as 10 minutes; when it fires, it pushes the
 * reminder and sets the timer for the next occurrence. The event is fixed when reminders start, so
 * a replaced event needs the old ones cancelled and new ones started.
 */
import { minuteMs } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import type { World } from '../../../world/world'
import type { Series } from './records'
import { nextStart } from './recurrence'
import { participantsOf } from './rights'

/** Reminds the participants of every coming occurrence, until the returned function is called. */
export function startReminders(world: World, series: Series): () => void {
  const cancels = new Map<number, () => void>()

  function awaitNext(minutes: number): void {
    // With 10 minutes' notice, a timer firing at 9:50 for 10:00 looks for a start later than
    // 10:00, so the same occurrence is not announced twice.
    const start = nextStart(series, world.now() + minutes * minuteMs)
    if (start === undefined) return
    const cancel = world.at(start - minutes * minuteMs, () => {
      remind(start, minutes)
      awaitNext(minutes)
    })
    // Overwrites the cancel function of the timer that has just fired, so the map holds the one
    // still pending.
    cancels.set(minutes, cancel)
  }

  function remind(start: number, minutes: number): void {
    // A test may have moved the clock past the whole occurrence.
    const isOver = world.now() > start + (series.end - series.start) + minuteMs
    if (isOver) return
    const { title, location } = series
    world.push(participantsOf(series), { type: 'calendar.reminder', title, location, start_at: isoTime(start), minutes_before: minutes })
  }

  for (const minutes of series.reminders) awaitNext(minutes)
  return () => {
    for (const cancel of cancels.values()) cancel()
  }
}
