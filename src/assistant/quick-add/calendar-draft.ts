import { ruleOnServer } from '~/calendar/recurrence/korean-weekdays'
import { hourMs } from '~/foundation/dates/durations'
import { startOfDay } from '~/foundation/dates/local-days'
import { extractJsonObject } from '~/foundation/text/json-in-text'
import { fieldsOf, idOf, listOf, oneOf, textOf } from '~/platform/bridge/json-fields'
import { type CalendarInfo, type EventDraft, type RecurrenceRule, recurrenceFrequencies } from '~/platform/bridge/tool-records/calendar'

/** The event that a model's answer describes. */
export interface CalendarAiDraft extends Omit<EventDraft, 'attendees'> {
  /** As the sentence names them. */
  attendeeNames: string[]
}

const mostAttendees = 20

/** A date without a time is a day of the user's own time zone, and counts from its beginning unless told otherwise. */
function toIsoOrNull(value: unknown, hour = '00:00'): string | null {
  const text = textOf(value) ?? ''
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T${hour}` : text)
  return Number.isNaN(date.getTime()) ? null : date.toISOString()
}

const trimmedText = (value: unknown): string => (idOf(value) ?? '').trim()

/** Undefined for what is no number, and for 0. */
function countingNumber(value: unknown): number | undefined {
  const number = Math.trunc(Number(value))
  return Number.isFinite(number) && number !== 0 ? Math.max(1, number) : undefined
}

export function normalizeRecurrence(value: unknown): RecurrenceRule | null {
  const { freq, interval, byweekday, count, until } = fieldsOf(value)
  const frequency = oneOf(recurrenceFrequencies)(freq)
  if (!frequency) return null
  return {
    freq: frequency,
    interval: countingNumber(interval) ?? 1,
    byweekday: Array.isArray(byweekday) ? listOf(oneOf([0, 1, 2, 3, 4, 5, 6]))(byweekday) : null,
    count: countingNumber(count) ?? null,
    until: textOf(until) ? toIsoOrNull(`${until}T23:59:59`) : null,
  }
}

const nextFullHour = (now: Date) => new Date(now).setHours(now.getHours() + 1, 0, 0, 0)

/** Up to the last day's last second; the server counts days by it. An end at midnight belongs to the day before. */
function wholeDays(start: Date, end: Date) {
  const last = new Date(Math.max(start.getTime(), end.getTime() - 1))
  return { start: startOfDay(start), end: new Date(last.setHours(23, 59, 59, 0)) }
}

function timesOf({ start_at, end_at, all_day }: Record<string, unknown>, now: Date) {
  const start = new Date(toIsoOrNull(start_at) ?? nextFullHour(now))
  if (all_day === true) return wholeDays(start, new Date(toIsoOrNull(end_at, '23:59') ?? start))
  const end = new Date(toIsoOrNull(end_at) ?? Number.NaN)
  return { start, end: end > start ? end : new Date(start.getTime() + hourMs) }
}

/** Undefined when the answer holds no event with a title. Times that are missing or make no sense are repaired. */
export function parseCalendarDraft(answer: string, now = new Date()): CalendarAiDraft | undefined {
  const fields = extractJsonObject(answer)
  const title = trimmedText(fields?.title)
  if (!fields || !title) return undefined
  const { start, end } = timesOf(fields, now)
  return {
    title,
    start_at: start.toISOString(),
    end_at: end.toISOString(),
    all_day: fields.all_day === true,
    location: trimmedText(fields.location),
    attendeeNames: listOf(trimmedText)(fields.attendees).filter(Boolean).slice(0, mostAttendees),
    recurrence: ruleOnServer(normalizeRecurrence(fields.recurrence), start.toISOString()),
  }
}

/** The id of the calendar that the assistant writes to; empty when there is none. */
export function pickAssistantCalendar(calendars: readonly CalendarInfo[]): string {
  const calendar = calendars.find(({ is_default }) => is_default) ?? calendars.find(({ can_edit }) => can_edit) ?? calendars[0]
  return calendar?.id ?? ''
}
