import { listOf, mustRead } from '~/platform/bridge/json-fields'
import {
  type EventPatch,
  type NewEventRequest,
  type RsvpStatus,
  readCalendar,
  readCalendarEvent,
  readTimelineRows,
} from '~/platform/bridge/tool-records/calendar'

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

export const fetchTimeline = async (userTags: string[], { start, end }: DateRange) =>
  new Map(Object.entries(readTimelineRows(await api.calendar.timeline(userTags, start, end))))
