import { mustRead } from '~/platform/bridge/json-fields'
import { type CalendarEvent, readCalendarEvent } from '~/platform/bridge/tool-records/calendar'

/** A local time in March 2026: "05 09:30", or "09:30" on the 5th. */
export const march = (time: string): Date => new Date(`2026-03-${time.includes(' ') ? time.replace(' ', 'T') : `05T${time}`}`)

/** An event for a test, titled by its id. */
export function eventAt(id: string, start: string, end: string, fields: Partial<CalendarEvent> = {}): CalendarEvent {
  const times = { start_at: march(start).toISOString(), end_at: march(end).toISOString() }
  return mustRead(readCalendarEvent, { id, series_id: id, calendar_id: 'mine', title: id, ...times, ...fields })
}

export const idsOf = (events: readonly CalendarEvent[]): string[] => events.map(({ id }) => id)
