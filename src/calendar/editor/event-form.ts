import { hourMs } from '~/foundation/dates/durations'
import { isSameDay } from '~/foundation/dates/local-days'
import { changedFields } from '~/foundation/edits/changed-fields'
import { mergeList } from '~/foundation/edits/merge'
import type {
  CalendarEvent,
  CalendarInfo,
  EventAttendee,
  EventDraft,
  EventPatch,
  RecurrenceFrequency,
} from '~/platform/bridge/tool-records/calendar'
import { attendeeKey, colleagueAttendee } from '../attendees/attendee'
import { dayPart, toFieldTime } from '../events/field-time'
import { ruleOnServer } from '../recurrence/korean-weekdays'
import { type RecurrenceForm, recurrenceFormOf, ruleOfForm, withStart } from '../recurrence/recurrence-form'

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
  /** How many forms that were opened for the same are open before it: each keeps a text of its own. */
  twin?: number
}

/** What was typed belongs to the event; for a new one to all that its form was opened with. */
export const eventDraftKey = (event: Pick<CalendarEvent, 'id'>) => `calendar-event:${event.id}`
export const newEventDraftKey = (opened: EventForm, twin = 0) => `calendar-event:new:${twin}:${JSON.stringify(opened)}`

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
      recurrence: recurrenceFormOf(event.recurrence, event.start_at, event.stored_start),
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
    recurrence: recurrenceFormOf(draft?.recurrence ?? null, draft?.start_at ?? new Date(start).toISOString()),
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

const remindersOf = (minutes: readonly number[]) => minutes.map((minutes_before) => ({ minutes_before }))

/** All that an event is made of, from a form without a problem: a new one, or one whose start is `kept`. Empty texts are left out. */
export function contentOfForm(form: EventForm, kept?: CalendarEvent) {
  const start_at = kept?.start_at ?? timesOfForm(form).start.toISOString()
  return {
    title: form.title.trim(),
    description: form.description.trim() || undefined,
    location: form.location.trim() || undefined,
    all_day: form.allDay,
    busy: form.busy,
    attendees: form.attendees,
    reminders: remindersOf(form.reminders),
    recurrence: ruleOnServer(ruleOfForm(withStart(form.recurrence, form.start)), start_at, kept?.stored_start),
    start_at,
    end_at: timesOfForm(form).end.toISOString(),
  }
}

/** Whole days whose start stays keep the midnights of where they were written: with those of here the server may move a series by a day. */
function fromStoredStart({ start_at, end_at }: Pick<CalendarEvent, 'start_at' | 'end_at'>, { stored_start }: CalendarEvent) {
  if (!stored_start) return { start_at, end_at }
  return { start_at: stored_start, end_at: new Date(Date.parse(end_at) - Date.parse(start_at) + Date.parse(stored_start)).toISOString() }
}

const startsAsStored = ({ start_at, stored_start = start_at }: CalendarEvent) => Date.parse(start_at) === Date.parse(stored_start)

/**
 * The whole event, as a save sends it: what the user has changed, and the rest as it is stored in `newest`, the event as it is
 * now. Of a series that may be another occurrence, and whole days that were written abroad are stored with the midnights there:
 * both go without their times, unless these were changed.
 */
export function patchOfForm(form: EventForm, event: CalendarEvent, newest = event): EventPatch {
  const loaded = loadEventForm({ event })
  const current = loadEventForm({ event: newest })
  const keepsStart = form.start === loaded.start && form.allDay === loaded.allDay
  const changes = changedFields(contentOfForm(loaded, event), contentOfForm(form, keepsStart ? event : undefined))
  // A rule that can't be read here stays as the server has it.
  const storedRule = newest.recurring ? (newest.recurrence ?? undefined) : newest.recurrence
  const { start_at, end_at, all_day, recurrence = storedRule } = changes
  // Without new times a series that no longer repeats would be left on its first day, not on the one that is open.
  const hasNewTimes = start_at || end_at || all_day !== undefined || changes.recurrence === null
  const times = { start_at: start_at ?? event.start_at, end_at: end_at ?? event.end_at }
  // Only null makes the server forget a text; one that is empty there is left out.
  const textOf = (name: 'description' | 'location') => (name in changes ? changes[name] : newest[name]) || (newest[name] ? null : undefined)
  return {
    title: changes.title ?? newest.title,
    description: textOf('description'),
    location: textOf('location'),
    all_day: newest.all_day,
    busy: newest.busy,
    attendees: mergeList(loaded.attendees, form.attendees, current.attendees, attendeeKey),
    reminders: remindersOf(mergeList(loaded.reminders, form.reminders, current.reminders)),
    recurrence,
    ...(!newest.recurring && startsAsStored(newest) && { start_at: newest.start_at, end_at: newest.end_at }),
    ...(hasNewTimes && { ...(keepsStart ? fromStoredStart(times, event) : times), all_day: form.allDay }),
  }
}

/** What makes two days the same to a series. */
const placeInCycle: Record<RecurrenceFrequency, (day: Date) => unknown> = {
  DAILY: () => 0,
  WEEKLY: (day) => day.getDay(),
  MONTHLY: (day) => day.getDate(),
  YEARLY: (day) => day.getMonth() * 31 + day.getDate(),
}

/** A series gets new hours, but the server may keep its days: whether the saved one is still on the day that it was to leave. */
export function keptItsDay(saved: CalendarEvent, event: CalendarEvent, { start_at }: EventPatch): boolean {
  if (!saved.recurrence || !start_at || start_at === event.stored_start) return false
  const [is, was, wanted] = [saved.start_at, event.start_at, start_at].map((time) => new Date(time))
  if (!is || !was || !wanted || isSameDay(was, wanted) || isSameDay(is, wanted)) return false
  const placeOf = placeInCycle[saved.recurrence.freq]
  return placeOf(is) === placeOf(was)
}
