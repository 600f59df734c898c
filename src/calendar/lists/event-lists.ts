import { startOfDay } from '~/foundation/dates/local-days'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { eventOverlapsDay, eventsOf, spanOfDay, spansByStart } from '../events/spans'

const mostUpcoming = 10

/** What the side panel lists for a day, each by start. */
export function eventsAround(day: Date, events: readonly CalendarEvent[]) {
  const whole = spanOfDay(day)
  const notOver = spansByStart(events).filter(({ end }) => end >= whole.start)
  return {
    selectedDayEvents: eventsOf(notOver.filter((span) => eventOverlapsDay(span, whole))),
    upcomingEvents: eventsOf(notOver.slice(0, mostUpcoming)),
  }
}

interface AgendaDay {
  day: Date
  events: CalendarEvent[]
}

/** Each event under the day it starts on; one that is already running stands under the first day. */
export function agendaDays(events: readonly CalendarEvent[], from: Date): AgendaDay[] {
  const first = startOfDay(from).getTime()
  const notOver = spansByStart(events).filter(({ end }) => end >= first)
  const byDay = new Map<number, CalendarEvent[]>()
  for (const { ev, start } of notOver) {
    const midnight = startOfDay(Math.max(start, first)).getTime()
    const listed = byDay.get(midnight)
    if (listed) listed.push(ev)
    else byDay.set(midnight, [ev])
  }
  return Array.from(byDay, ([midnight, listed]) => ({ day: new Date(midnight), events: listed }))
}
