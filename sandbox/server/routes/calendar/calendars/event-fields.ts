/*
 * Turns the fields of a request into an event series, for new events and for changes. A new event
 * begins as a blank series with its times filled in and then takes the same path as a change, so
 * both follow the same rules. Missing titles, unusable times and unknown colleagues are refused,
 * while unsuitable list entries are dropped. Nothing is stored here: the caller gets a new series
 * and has to save it.
 */
import { randomUUID } from 'node:crypto'
import { type RecurrenceRule, recurrenceFrequencies } from '~/platform/bridge/tool-records/calendar'
import { seoulMidnight } from '../../../company/seoul-time'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, oneOf, requiredText, textOf, timeOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import type { Attendee, Series } from './records'

/**
 * 28 days of 1,440 minutes. Reminders further ahead are dropped, not shortened.
 */
const minutesInFourWeeks = 40_320

const entriesOf = (value: unknown) => (Array.isArray(value) ? value.map(fieldsOf) : [])
/**
 * Text of nothing but spaces counts as missing.
 */
const filledText = (value: unknown) => textOf(value)?.trim() || undefined

/** The whole numbers within the bounds, each once; nothing when there is none. */
function numbersOf(value: unknown, least: number, most: number): number[] | undefined {
  // With bounds 0 and 6, `[0, 3, 3, 9]` gives `[0, 3]`. Answering undefined rather than an empty
  // list lets `ruleOf` fall back to the former month days.
  const numbers = Array.isArray(value) ? value.filter((entry) => Number.isInteger(entry) && entry >= least && entry <= most) : []
  return numbers.length > 0 ? [...new Set(numbers)] : undefined
}

/** The editor knows nothing of month days, so they stay while the rule stays monthly. */
function ruleOf(value: unknown, before: RecurrenceRule | null = null): RecurrenceRule | null {
  const fields = fieldsOf(value)
  const freq = oneOf(recurrenceFrequencies, fields.freq)
  if (!freq) return null
  const count = fields.count ? limitOf(fields.count, 1, 730) : null
  const until = timeOf(fields.until)
  // Weekdays are kept only for weekly rules and month days only for monthly ones. A count wins
  // over an end date, since an iCalendar rule may not have both.
  return {
    freq,
    interval: limitOf(fields.interval, 1, 366),
    byweekday: freq === 'WEEKLY' ? numbersOf(fields.byweekday, 0, 6) : undefined,
    bymonthday: freq === 'MONTHLY' ? (numbersOf(fields.bymonthday, 1, 31) ?? before?.bymonthday) : undefined,
    count,
    until: count || until === undefined ? null : new Date(until).toISOString(),
  }
}

function attendeeOf(world: World, fields: Fields, series: Series): Attendee {
  const tag = filledText(fields.user_tag)
  // An entry without a tag is external, whatever kind it claims to be.
  if (!tag || fields.kind === 'external') {
    return { kind: 'external', display_name: filledText(fields.display_name), email: filledText(fields.email) }
  }
  if (!world.people.has(tag)) throw new Refusal(404, `${tag} 님을 찾을 수 없습니다.`)
  // An answer given earlier survives when the editor sends the list again. Without one, the owner
  // starts as accepted and everybody else as invited.
  const answer = series.attendees.find((known) => known.user_tag === tag)?.status
  return {
    kind: 'internal',
    user_tag: tag,
    display_name: nameOf(world, tag),
    status: answer ?? (tag === series.owner ? 'accepted' : 'invited'),
  }
}

function attendeesOf(world: World, value: unknown, series: Series): Attendee[] {
  const attendees = entriesOf(value).map((fields) => attendeeOf(world, fields, series))
  // People are told apart by tag, then email, then name. Of two entries with the same key, the
  // later one wins but takes the earlier one's position.
  return [...new Map(attendees.map((attendee) => [attendee.user_tag ?? attendee.email ?? attendee.display_name, attendee])).values()]
}

/** Whole seconds, as a calendar file has them. */
function timesOf(body: Fields): Pick<Series, 'start' | 'end'> {
  const [start, end] = [timeOf(body.start_at), timeOf(body.end_at)]
  if (start === undefined || end === undefined) throw new Refusal(400, '시작과 종료 일시가 필요합니다.')
  // An end equal to the start is allowed.
  if (end < start) throw new Refusal(400, '종료가 시작보다 빠릅니다.')
  return { start: start - (start % 1000), end: end - (end % 1000) }
}

/** New times for one occurrence give the whole series that time of day and length; its first date stays. */
function movedTimes(series: Series, rule: RecurrenceRule | null, body: Fields): Pick<Series, 'start' | 'end'> {
  const { start, end } = timesOf(body)
  // If the series starts on 2 March and the request says 3 April 15:00, the shift is minus 32 days
  // and the result 2 March 15:00. When the event did not repeat before, or no longer does, the
  // shift is 0 and it moves to the date sent.
  const shift = series.rule && rule ? seoulMidnight(series.start) - seoulMidnight(start) : 0
  return { start: start + shift, end: end + shift }
}

/** A field that the request leaves out stays as it is; null clears it. */
export function changedSeries(world: World, series: Series, body: Fields): Series {
  // Worked out first, because both the skipped days and the new times depend on it.
  const rule = 'recurrence' in body ? ruleOf(body.recurrence, series.rule) : series.rule
  const minutes = entriesOf(body.reminders).map((reminder) => reminder.minutes_before)
  // Fields spread later override the former series. Skipped days mean nothing without a rule, so
  // they go when the event stops repeating.
  return {
    ...series,
    rule,
    skippedDays: rule ? series.skippedDays : [],
    ...('title' in body && { title: requiredText(body, 'title', '제목이 필요합니다.').slice(0, 200) }),
    ...('description' in body && { description: filledText(body.description) ?? null }),
    ...('location' in body && { location: filledText(body.location) ?? null }),
    ...('all_day' in body && { allDay: body.all_day === true }),
    ...('busy' in body && { busy: body.busy !== false }),
    ...(('start_at' in body || 'end_at' in body) && movedTimes(series, rule, body)),
    ...('attendees' in body && { attendees: attendeesOf(world, body.attendees, series) }),
    ...('reminders' in body && { reminders: numbersOf(minutes, 0, minutesInFourWeeks) ?? [] }),
  }
}

/** `body` has the fields that the client sends for a new event. */
export function newSeries(world: World, owner: string, calendarId: string, body: Fields): Series {
  // `timesOf` refuses the request at this point if the times are unusable. With no rule yet,
  // `changedSeries` takes the dates just as they were sent.
  const blank: Series = {
    id: randomUUID(),
    calendarId,
    owner,
    createdAt: world.now(),
    title: '',
    description: null,
    location: null,
    allDay: false,
    busy: true,
    ...timesOf(body),
    attendees: [],
    reminders: [],
    rule: null,
    skippedDays: [],
  }
  // The title goes ahead of the body so that the key is present even if the client leaves it out;
  // otherwise the check for a required title would be passed over.
  return changedSeries(world, blank, { title: '', ...body })
}
