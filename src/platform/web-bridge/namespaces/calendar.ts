/*
 * Turns the calendar calls, and those for calendar candidates found in messages, into REST
 * requests. Queries and bodies are put together by `withClientToken`, and most answers are
 * unwrapped: a list, a record or a candidate is taken from the named field of the server's answer.
 * The deletions, the export, and the saving and dismissing of a candidate hand the answer on as it
 * came.
 */
import type { CalendarBridge, CalendarCandidatesBridge } from '~/platform/bridge/namespaces/calendar'
import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import { apiFetch, restDelete, restGet, restPatch, restPost, withClientToken } from '~/platform/rest'
import { pickField, pickList, pickRecord } from '../answers'
import { apiPath } from '../api-path'
import { localEventSubscriber } from '../core/events'

/**
 * The people travel as one text: ['a', 'b'] becomes 'a,b'. `freeBusy` and `timeline` share this
 * query, so a change here reaches both.
 */
const ofPeople = (userTags: string[], start: string, end: string) => withClientToken({ user_tags: userTags.join(','), start, end })

export const calendar: CalendarBridge = {
  listCalendars: async () => pickList(await restGet('/api/v1/calendar/calendars', withClientToken({})), 'calendars'),
  // The server's record is returned rather than the input, so the caller gets what was really
  // stored.
  createCalendar: async (created) => pickRecord(await restPost('/api/v1/calendar/calendars', withClientToken(created)), 'calendar'),
  updateCalendar: async (id, patch) => pickRecord(await restPatch(apiPath`/calendar/calendars/${id}`, withClientToken(patch)), 'calendar'),
  deleteCalendar: (id) => restDelete(apiPath`/calendar/calendars/${id}`, withClientToken({})),
  exportIcs: (id) => restGet(apiPath`/calendar/calendars/${id}/export.ics`, withClientToken({})),

  listEvents: async ({ start, end, calendar_ids }) =>
    pickList(await restGet('/api/v1/calendar/events', withClientToken({ start, end, calendar_ids })), 'events'),
  createEvent: async (event) => pickRecord(await restPost('/api/v1/calendar/events', withClientToken(event)), 'event'),
  updateEvent: async (id, patch) => pickRecord(await restPatch(apiPath`/calendar/events/${id}`, withClientToken(patch)), 'event'),
  // The choice may be left out, and both fields are then undefined. `scope` and `occurrence` go
  // into the query while the body holds only what `withClientToken` makes, which is why this calls
  // `apiFetch` directly.
  deleteEvent: (id, { scope, occurrence } = {}) =>
    apiFetch(apiPath`/calendar/events/${id}`, { method: 'DELETE', query: { scope, occurrence }, body: withClientToken({}) }),
  rsvp: async (id, status) => pickRecord(await restPost(apiPath`/calendar/events/${id}/rsvp`, withClientToken({ status })), 'event'),

  freeBusy: async (userTags, start, end) =>
    pickRecord(await restGet('/api/v1/calendar/freebusy', ofPeople(userTags, start, end)), 'freebusy'),
  // The field is called `rows`, but it is picked as a record and not as a list.
  timeline: async (userTags, start, end) => pickRecord(await restGet('/api/v1/calendar/timeline', ofPeople(userTags, start, end)), 'rows'),
}

/**
 * An answer without a candidate becomes null, never undefined, so callers have one value to test
 * for.
 */
const candidateOf = (answer: unknown) => pickField<CalendarCandidate>(answer, 'candidate') ?? null

export const calendarCandidates: CalendarCandidatesBridge = {
  byMessage: async (messageId) =>
    pickList(await restGet(apiPath`/message-calendar-candidates/by-message/${messageId}`, withClientToken({})), 'candidates'),
  detect: async (messageId, mode) =>
    candidateOf(await restPost(apiPath`/message-calendar-candidates/detect/${messageId}`, withClientToken({ mode }))),
  upsertAiDraft: async (messageId, draft) =>
    candidateOf(await restPost(apiPath`/message-calendar-candidates/ai-draft/${messageId}`, withClientToken(draft))),
  updateDraft: async (id, draft) => candidateOf(await restPatch(apiPath`/message-calendar-candidates/${id}/draft`, withClientToken(draft))),
  // The spread makes a fresh object, and an empty one where no draft is given. The answer is not
  // reduced to its candidate as in `updateDraft`.
  save: (id, draft) => restPost(apiPath`/message-calendar-candidates/${id}/save`, withClientToken({ ...draft })),
  dismiss: (id) => restPost(apiPath`/message-calendar-candidates/${id}/dismiss`, withClientToken({})),
  onContextChanged: localEventSubscriber('ai:context:changed'),
}
