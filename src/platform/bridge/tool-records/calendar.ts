import {
  idOf,
  listOf,
  mapOf,
  numberOf,
  numberOrNull,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  textOf,
  textOrNull,
  timeOrNull,
  timeTextOf,
} from '../json-fields'

export const recurrenceFrequencies = ['DAILY', 'WEEKLY', 'MONTHLY', 'YEARLY'] as const
/** In the order of the answer buttons. Until a colleague answers, their status is "invited". */
export const rsvpStatuses = ['accepted', 'tentative', 'declined'] as const

/** The colour of a calendar or event that names none. */
export const fallbackCalendarColor = '#14b8a6'

/** Tints append an alpha byte, and the text goes into a style: only "#" and six digits will do. */
const colorOf = (value: unknown) => (typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value) ? value : undefined)

const numbersOf = (value: unknown) => (Array.isArray(value) ? listOf(numberOf)(value) : undefined)

export const readCalendar = recordOf({
  id: idOf,
  name: '',
  color: (value: unknown): string => colorOf(value) ?? fallbackCalendarColor,
  visibility: orElse(oneOf(['public', 'private']), 'private'),
  /** The user may add events to it. */
  can_edit: false,
  /** The user may delete it, and change every event in it. */
  can_manage: false,
  is_default: false,
})

/** With neither `count` nor `until` a rule repeats without end. */
export const readRecurrenceRule = recordOf({
  freq: oneOf(recurrenceFrequencies),
  interval: 1,
  /** 0 is Sunday. */
  byweekday: optional<number[] | null>(numbersOf),
  bymonthday: optional(numbersOf),
  count: numberOrNull,
  until: timeOrNull,
})

/** A colleague, or an outside person known by name and address. */
const readAttendee = recordOf({
  user_tag: optional(textOf),
  display_name: optional(textOf),
  email: optional(textOf),
  kind: orElse(oneOf(['internal', 'external']), 'internal'),
  status: optional(textOf),
})

const hourMs = 3_600_000
const dayMs = 24 * hourMs

/**
 * An all-day event means the same dates everywhere, but it is stored from midnight to midnight where it was written. Gives
 * the midnights of these dates here. The first is the date in UTC that is nearest to its start.
 */
function daysHere(start: string, end: string): { start: string; end: string } {
  const time = Date.parse(start)
  const length = Date.parse(end) + 1000 - time
  const days = Math.round(length / dayMs)
  // Where the clocks change, a day is an hour shorter or longer.
  if (days < 1 || ![0, hourMs].includes(Math.abs(length - days * dayMs))) return { start, end }
  const isMidnightHere = new Date(time).setHours(0, 0, 0, 0) === time
  const nearest = new Date(Math.round(time / dayMs) * dayMs)
  const first = isMidnightHere ? new Date(time) : new Date(nearest.getUTCFullYear(), nearest.getUTCMonth(), nearest.getUTCDate())
  const lastSecond = new Date(first.getFullYear(), first.getMonth(), first.getDate() + days, 0, 0, -1)
  return { start: first.toISOString(), end: lastSecond.toISOString() }
}

const readStoredEvent = recordOf({
  id: idOf,
  /** What updates, answers and deletions are addressed to; a single event has one too. */
  series_id: idOf,
  /** Names the occurrence inside its series, in a form that is the server's own. */
  occurrence_date: '',
  calendar_id: orElse(idOf, ''),
  title: '',
  description: textOrNull,
  location: textOrNull,
  all_day: false,
  busy: true,
  start_at: timeTextOf,
  end_at: timeTextOf,
  /** Takes the place of the calendar's colour. */
  color: optional(colorOf),
  attendees: listOf(readAttendee),
  reminders: listOf(recordOf({ minutes_before: numberOf })),
  recurrence: orElse(readRecurrenceRule, null),
  recurring: false,
  owner_tag: '',
  created_at: timeOrNull,
})

/** A single event, or one occurrence of a series. */
export interface CalendarEvent extends Read<typeof readStoredEvent> {
  /** The start of an all-day event as the server has it, which counts the days of a series from there. */
  stored_start?: string
}

export function readCalendarEvent(value: unknown): CalendarEvent | undefined {
  const event = readStoredEvent(value)
  if (!event?.all_day) return event
  const { start, end } = daysHere(event.start_at, event.end_at)
  return { ...event, start_at: start, end_at: end, stored_start: event.start_at }
}

const readStoredBlock = recordOf({ start: timeTextOf, end: timeTextOf, all_day: false })

/** A colleague's private event, without its details. */
function readBusyBlock(value: unknown): Read<typeof readStoredBlock> | undefined {
  const block = readStoredBlock(value)
  return block?.all_day ? { ...block, ...daysHere(block.start, block.end) } : block
}

const readTimelineRow = recordOf({ events: listOf(readCalendarEvent), busy: listOf(readBusyBlock) })
/** By user tag. */
export const readTimelineRows = mapOf(readTimelineRow)

export const readCalendarReminder = recordOf({ title: '', start_at: timeTextOf, minutes_before: 0, location: textOrNull })

export type CalendarInfo = Read<typeof readCalendar>
export type RecurrenceRule = Read<typeof readRecurrenceRule>
export type RecurrenceFrequency = RecurrenceRule['freq']
export type EventAttendee = Read<typeof readAttendee>
export type RsvpStatus = (typeof rsvpStatuses)[number]
/** One occurrence, or the whole series. */
export type DeletionScope = 'this' | 'all'
export type BusyBlock = Read<typeof readBusyBlock>
export type TimelineRow = Read<typeof readTimelineRow>
export type CalendarReminderEvent = Read<typeof readCalendarReminder>

export interface NewCalendarRequest extends Pick<CalendarInfo, 'name' | 'color' | 'visibility'> {
  type: 'team' | 'personal'
}

/** A field that is left out stays as it is; null clears it. */
export type EventPatch = Partial<
  Pick<
    CalendarEvent,
    'title' | 'description' | 'location' | 'all_day' | 'busy' | 'start_at' | 'end_at' | 'attendees' | 'reminders' | 'recurrence'
  >
>

/** Without a calendar the event goes into the user's default one. */
export type NewEventRequest = Omit<EventPatch, 'attendees'> & { calendar_id?: string; attendees?: Partial<EventAttendee>[] }

/** What another screen hands to the editor to fill in a new event. */
export interface EventDraft extends Pick<CalendarEvent, 'title' | 'start_at' | 'end_at' | 'all_day' | 'location' | 'recurrence'> {
  /** User tags. */
  attendees?: string[]
}
