/*
 * Writes a calendar as iCalendar text with one VEVENT for each series, leaving the repeats to
 * RRULE and the skipped days to EXDATE. Timed events are in Seoul time, for which the file brings
 * its own zone definition. Lines are put together at full length and folded only at the very end.
 */
import { dayMs, seoulMidnight } from '../../../company/seoul-time'
import type { World } from '../../../world/world'
import type { Attendee, Calendar, Series } from './records'
import { dateStamp, localStamp, nextStart, ruleText, utcStamp } from './recurrence'

const longestLineBytes = 75

/**
 * Seoul's offset is given as a constant +09:00, so one STANDARD part is enough.
 */
const seoulZone = [
  'BEGIN:VTIMEZONE',
  'TZID:Asia/Seoul',
  'BEGIN:STANDARD',
  'DTSTART:19700101T000000',
  'TZOFFSETFROM:+0900',
  'TZOFFSETTO:+0900',
  'TZNAME:KST',
  'END:STANDARD',
  'END:VTIMEZONE',
]

const participation = { invited: 'NEEDS-ACTION', accepted: 'ACCEPTED', tentative: 'TENTATIVE', declined: 'DECLINED' }

/**
 * Line breaks come second: the backslash of their `\n` would be doubled by the first replacement.
 */
const escaped = (text: string) => text.replaceAll(/[\\;,]/g, '\\$&').replaceAll(/\r\n?|\n/g, '\\n')

/** Breaks a long line between characters, never within one. */
function folded(line: string): string {
  let text = ''
  let bytes = 0
  for (const character of line) {
    const size = Buffer.byteLength(character)
    // At 74 bytes, a Korean syllable of three bytes no longer fits and starts the next line.
    if (bytes + size > longestLineBytes) {
      text += '\r\n '
      // The space that marks a continued line counts towards its length.
      bytes = 1
    }
    text += character
    bytes += size
  }
  return text
}

/** The format knows attendees by their address only. */
function attendeeLine(world: World, { user_tag = '', display_name = '', email, status = 'invited' }: Attendee): string | undefined {
  const address = world.people.get(user_tag)?.email ?? email
  // A quoted parameter can't contain a double quote, and a line break would end the line early.
  const name = display_name.replaceAll(/["\r\n]/g, ' ')
  return address && `ATTENDEE;CN="${name}";PARTSTAT=${participation[status]}:mailto:${encodeURI(address)}`
}

function timeLines(series: Series): string[] {
  const { allDay, rule, skippedDays } = series
  const at = (time: number) => (allDay ? `;VALUE=DATE:${dateStamp(time)}` : `;TZID=Asia/Seoul:${localStamp(time)}`)
  // Readers count DTSTART as an occurrence, so it must be a day that the rule names.
  const start = nextStart({ ...series, skippedDays: [] }) ?? series.start
  const length = series.end - series.start
  // DTEND names the day after the last one. From 3 March 00:00 to 4 March 23:59:59 is just under
  // two days, so it rounds up to two and the end is 5 March. An event without length still takes
  // one day.
  const end = start + (allDay ? Math.max(Math.ceil(length / dayMs), 1) * dayMs : length)
  // An EXDATE only works if it equals the occurrence's start, so the day gets the series' time of
  // day.
  const onDay = (day: string) => seoulMidnight(Date.parse(day)) + (start - seoulMidnight(start))
  return [
    `DTSTART${at(start)}`,
    `DTEND${at(end)}`,
    ...(rule ? [`RRULE:${ruleText(rule, allDay ? dateStamp : utcStamp)}`] : []),
    ...skippedDays.map((day) => `EXDATE${at(onDay(day))}`),
  ]
}

function eventLines(world: World, series: Series): string[] {
  const alarm = (minutes: number) => [
    'BEGIN:VALARM',
    'ACTION:DISPLAY',
    `DESCRIPTION:${escaped(series.title)}`,
    `TRIGGER:-PT${minutes}M`,
    'END:VALARM',
  ]
  return [
    'BEGIN:VEVENT',
    `UID:${series.id}`,
    `DTSTAMP:${utcStamp(world.now())}`,
    ...timeLines(series),
    `SUMMARY:${escaped(series.title)}`,
    ...(series.description ? [`DESCRIPTION:${escaped(series.description)}`] : []),
    ...(series.location ? [`LOCATION:${escaped(series.location)}`] : []),
    `TRANSP:${series.busy ? 'OPAQUE' : 'TRANSPARENT'}`,
    ...series.attendees.flatMap((attendee) => attendeeLine(world, attendee) ?? []),
    ...series.reminders.flatMap(alarm),
    'END:VEVENT',
  ]
}

/** A calendar as an iCalendar file (RFC 5545). */
export function calendarFile(world: World, calendar: Calendar, events: Series[]): string {
  const lines = [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    'PRODID:-//Parlora//Sandbox//KO',
    `X-WR-CALNAME:${escaped(calendar.name)}`,
    ...seoulZone,
    ...events.flatMap((series) => eventLines(world, series)),
    'END:VCALENDAR',
  ]
  return lines.map((line) => `${folded(line)}\r\n`).join('')
}
