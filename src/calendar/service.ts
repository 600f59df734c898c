/*
 * Carries the calendar's requests to `api.calendar` and passes each reply through the readers of
 * the tool records, so that callers work with typed records instead of raw answers. Lists go
 * through `listOf`, single events through `mustRead`. The timeline is also cut down to the period
 * that was asked for.
 */
import { listOf, mustRead } from '~/platform/bridge/json-fields'
import {
  type EventPatch,
  type NewEventRequest,
  type RsvpStatus,
  readCalendar,
  readCalendarEvent,
  readTimelineRows,
  type TimelineRow,
} from '~/platform/bridge/tool-records/calendar'
import { eventOverlapsDay } from './events/spans'

/** From the start up to the end, both as ISO texts. */
export interface DateRange {
  start: string
  end: string
}

export const listCalendars = async () => listOf(readCalendar)(await api.calendar.listCalendars())
export const listEvents = async (range: DateRange) => listOf(readCalendarEvent)(await api.calendar.listEvents(range))

export const createEvent = async (event: NewEventRequest) => mustRead(readCalendarEvent, await api.calendar.createEvent(event))
export const updateEvent = async (seriesId: string, patch: EventPatch) =>
  mustRead(readCalendarEvent, await api.calendar.updateEvent(seriesId, patch))
export const answerInvitation = async (seriesId: string, status: RsvpStatus) =>
  mustRead(readCalendarEvent, await api.calendar.rsvp(seriesId, status))

/** What people do in the period. The server also answers the all-day events that reach into it only where they were written. */
export async function fetchTimeline(userTags: string[], { start, end }: DateRange): Promise<Map<string, TimelineRow>> {
  const rows = readTimelineRows(await api.calendar.timeline(userTags, start, end))
  // The end is the first moment after the period, so one millisecond comes off: a day that ends at
  // midnight on 6 March is compared up to 23:59:59.999 on 5 March. Otherwise the period would take
  // in the first moment of the next day.
  const period = { start: Date.parse(start), end: Date.parse(end) - 1 }
  const isWithin = (from: string, until: string) => eventOverlapsDay({ start: Date.parse(from), end: Date.parse(until) }, period)
  // A person stays in the map even if nothing of theirs is within the period; both lists are then
  // empty.
  return new Map(
    Object.entries(rows).map(([tag, { events, busy }]) => [
      tag,
      {
        events: events.filter((event) => isWithin(event.start_at, event.end_at)),
        busy: busy.filter((block) => isWithin(block.start, block.end)),
      },
    ]),
  )
}
