import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'

export type EventChange =
  | { kind: 'single'; event: CalendarEvent }
  /** Only the server knows a series' occurrences. */
  | { kind: 'series' }
  /** The id of an occurrence, or of a whole series. */
  | { kind: 'deleted'; id: string }

/** Whether the id is the event's, or that of its series. */
export const isPartOf = (event: CalendarEvent, id: unknown): boolean => event.id === id || event.series_id === id

/** The event as it is now. Of a series whose days have moved, another occurrence tells the rest. */
export const newestOf = (event: CalendarEvent, events: readonly CalendarEvent[]): CalendarEvent | undefined =>
  events.find(({ id }) => id === event.id) ?? events.find(({ series_id }) => series_id === event.series_id)

export const changeOf = (event: CalendarEvent): EventChange =>
  event.recurring || event.recurrence ? { kind: 'series' } : { kind: 'single', event }

export function applyChange(events: CalendarEvent[], change: EventChange): CalendarEvent[] {
  if (change.kind === 'series') return events
  if (change.kind === 'deleted') return events.filter((event) => !isPartOf(event, change.id))

  const { event } = change
  // It may have been a series until now.
  const kept = events.filter(({ id, series_id }) => id === event.id || series_id !== event.series_id)
  const place = kept.findIndex(({ id }) => id === event.id)
  return place < 0 ? [...kept, event] : kept.with(place, event)
}
