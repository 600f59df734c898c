import { hourMs } from '~/foundation/dates/durations'
import type { CalendarEvent, CalendarInfo, EventAttendee, EventDraft, EventPatch } from '~/platform/bridge/tool-records/calendar'
import { colleagueAttendee } from '../attendees/attendee'
import { dayPart, toFieldTime } from '../events/field-time'
import { type RecurrenceForm, recurrenceFormOf, ruleOfForm } from '../recurrence/recurrence-form'

export interface EventForm {
  title: string
  /** Empty until one is chosen for a new event. */
  calendarId: string
  allDay: boolean
  /** Local times, "2026-03-05T09:00"; empty while the field is. */
  start: string
  end: string
  location: string
  description: string
  attendees: EventAttendee[]
  /** No field changes it; it goes back as it came. */
  busy: boolean
  recurrence: RecurrenceForm
  /** Minutes before the start, in the order in which they were switched on. */
  reminders: number[]
}

/** What the editor is opened for. */
export interface EventSource {
  /** Absent for a new event. */
  event?: CalendarEvent
  /** When a new event begins. A midnight names only the day. */
  defaultDate?: Date
  /** The user tags that a new event invites. */
  defaultAttendees?: string[]
  /** Fills in a new event. */
  draft?: EventDraft
}

/** The fields that an event and a draft share. */
const draftedFields = ({ title, all_day, start_at, end_at, location }: Omit<EventDraft, 'attendees'>) => ({
  title,
  allDay: all_day,
  start: toFieldTime(start_at),
  end: toFieldTime(end_at),
  location: location ?? '',
})

function baseStart(defaultDate: Date | undefined, now: Date): number {
  if (!defaultDate) return new Date(now).setHours(now.getHours() + 1, 0, 0, 0)
  const namesOnlyTheDay = defaultDate.getHours() === 0 && defaultDate.getMinutes() === 0
  return namesOnlyTheDay ? new Date(defaultDate).setHours(9, 0, 0, 0) : defaultDate.getTime()
}

export function loadEventForm({ event, defaultDate, defaultAttendees, draft }: EventSource, now = new Date()): EventForm {
  if (event) {
    return {
      ...draftedFields(event),
      calendarId: event.calendar_id,
      description: event.description ?? '',
      attendees: event.attendees.map(({ status, ...person }) => person),
      busy: event.busy,
      recurrence: recurrenceFormOf(event.recurrence),
      reminders: event.reminders.map((reminder) => reminder.minutes_before),
    }
  }
  const start = baseStart(defaultDate, now)
  const invitedTags = new Set(draft ? draft.attendees : defaultAttendees)
  return {
    ...(draft
      ? draftedFields(draft)
      : { title: '', allDay: false, start: toFieldTime(start), end: toFieldTime(start + hourMs), location: '' }),
    calendarId: '',
    description: '',
    attendees: Array.from(invitedTags, (user_tag) => colleagueAttendee({ user_tag })),
    busy: true,
    recurrence: recurrenceFormOf(draft?.recurrence, [new Date(start).getDay()]),
    reminders: [],
  }
}

export const writableCalendars = (calendars: readonly CalendarInfo[]) =>
  calendars.filter(({ can_edit, is_default }) => can_edit || is_default)

/** The form's calendar; until one is chosen the user's default, also when the list comes later than the form. */
export function calendarOfForm({ calendarId }: EventForm, calendars: readonly CalendarInfo[]): CalendarInfo | undefined {
  if (calendarId) return calendars.find(({ id }) => id === calendarId)
  return calendars.find(({ is_default }) => is_default) ?? writableCalendars(calendars)[0]
}

/** Either is an invalid date while its field is empty. */
function timesOfForm({ allDay, start, end }: EventForm): { start: Date; end: Date } {
  if (!allDay) return { start: new Date(start), end: new Date(end) }
  return { start: new Date(`${dayPart(start)}T00:00:00`), end: new Date(`${dayPart(end)}T23:59:59`) }
}

/** Why the form can't be saved. */
export function formProblem(form: EventForm): string | undefined {
  if (!form.title.trim()) return '제목을 입력하세요'
  const { start, end } = timesOfForm(form)
  if (Number.isNaN(start.getTime())) return '시작 일시를 입력하세요'
  if (Number.isNaN(end.getTime())) return '종료 일시를 입력하세요'
  return end < start ? '종료가 시작보다 빠릅니다' : undefined
}

/** An empty field is left out, unless it was emptied just now: only null makes the server forget its text. */
const textChange = (typed: string, loaded: string | null | undefined) => typed.trim() || (loaded?.trim() ? null : undefined)

/** What is sent for a form without a problem; `event` is the one that it was loaded from. */
export function patchOfForm(form: EventForm, event: CalendarEvent | undefined): EventPatch {
  const { start, end } = timesOfForm(form)
  // An occurrence's times would move its whole series, so they go along only when the user has changed them.
  const keepsTimes =
    event?.recurring &&
    form.allDay === event.all_day &&
    form.start === toFieldTime(event.start_at) &&
    form.end === toFieldTime(event.end_at)
  return {
    title: form.title.trim(),
    description: textChange(form.description, event?.description),
    location: textChange(form.location, event?.location),
    all_day: form.allDay,
    busy: form.busy,
    attendees: form.attendees,
    reminders: form.reminders.map((minutes_before) => ({ minutes_before })),
    recurrence: ruleOfForm(form.recurrence),
    ...(!keepsTimes && { start_at: start.toISOString(), end_at: end.toISOString() }),
  }
}
