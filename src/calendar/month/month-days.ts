import { monthGrid } from '~/foundation/dates/local-days'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { eventOverlapsDay, eventsOf, spanOfDay, spansByStart } from '../events/spans'

export interface MonthDay {
  day: Date
  /** All-day events first, then by start. */
  events: CalendarEvent[]
}

/** The 42 days of the month's grid. It walks the days, not the events' lengths: one that ends in the year 9999 costs no more. */
export function monthDays(cursor: Date, events: readonly CalendarEvent[]): MonthDay[] {
  const spans = spansByStart(events).sort((a, b) => Number(b.ev.all_day) - Number(a.ev.all_day))
  return monthGrid(cursor)
    .flat()
    .map((day) => {
      const whole = spanOfDay(day)
      return { day, events: eventsOf(spans.filter((span) => eventOverlapsDay(span, whole))) }
    })
}
