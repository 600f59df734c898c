/*
 * Reads an appointment out of a Korean sentence with regular expressions. Day, time and subject
 * are read separately from the same sentence, and at least two signs are needed before a draft is
 * made. What had to be assumed is reported as warnings. Days are Seoul midnights and times are
 * milliseconds added to them, so an end past midnight falls on the next day.
 */
import type { RecurrenceRule } from '~/platform/bridge/tool-records/calendar'
import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import { dayMs, hourMs, minuteMs, seoulDate, seoulDay, seoulMidnight, seoulWeekday } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'

type Reading = Pick<CalendarCandidate, 'confidence' | 'parse_warnings' | 'draft'>

/**
 * The position of a letter is its weekday number, with Sunday as 0, to match seoulWeekday.
 */
const weekdayLetters = '일월화수목금토'
const nearDays = ['오늘', '내일', '모레']

/**
 * The checks on both sides keep it from reading a part of something longer, such as 3/5 in
 * 2026/3/5.
 */
const datePattern = /(?<![\d/])(\d{1,2})(?:월\s*|\/)(\d{1,2})(?![\d/])일?/
const weekdayPattern = /(?:(이번|다음)\s*주\s*)?([일월화수목금토])요일/
const nearDayPattern = /(?:내일\s*)?모레|오늘|내일/
/**
 * The groups are the half of the day, the hour, minutes after a colon, minutes before 분, and 반 for
 * half past; timeOfDay unpacks them in this order. "3시간" is a duration and does not match.
 */
const timePattern =
  /(?:(오전|아침|새벽|오후|낮|저녁|밤)\s*)?(?<!\d)(\d{1,2})(?::(\d{2})|\s*시(?!간)(?:\s*(?:(\d{1,2})\s*분|(반)(?=\s|에|부터|까지|$)))?)/
/**
 * Tied to the text right behind the start, so a later, unrelated time is not taken as the end. It
 * adds no groups of its own, which lets timeOfDay read its match too.
 */
const untilPattern = new RegExp(String.raw`^\s*(?:부터|~|-)\s*${timePattern.source}`)
const repeatPattern = /매\s?주|매일|매월/
const placePattern = /(\S+)에서/
const appointmentWords = /회의|미팅|약속|방문|면담|면접|회식|데모|시연|발표|인터뷰|워크숍|리허설|출장|초대/

/** What was read as day, time or place, with the particle behind it. */
const understood = new RegExp(
  `(?:${[datePattern, weekdayPattern, nearDayPattern, timePattern, repeatPattern, placePattern].map(({ source }) => source).join('|')})` +
    String.raw`(?:에는|에|부터|까지|마다|\s*[~-])?`,
  'g',
)

/** What the sentence says besides day, time and place. */
export function subjectOf(sentence: string): string {
  // A space replaces each match so that the words around it do not run together. "내일 3시 회의" leaves
  // "회의".
  const rest = sentence.replaceAll(understood, ' ').replaceAll(/\s+/g, ' ')
  return rest.replaceAll(/^[\s,]+|[\s,.!?]+$/g, '')
}

export const placeIn = (sentence: string): string | null => placePattern.exec(sentence)?.[1] ?? null

/** The midnight of the day that the text names. A date or weekday that has passed means the next one. */
function readDay(text: string, now: number): number | undefined {
  const today = seoulMidnight(now)
  const [, month, day] = datePattern.exec(text)?.map(Number) ?? []
  if (month && day) {
    const year = Number(seoulDay(now).slice(0, 4))
    const date = seoulDate(year + (seoulDate(year, month, day) < today ? 1 : 0), month, day)
    // A date that does not exist, like 30 February, comes back with a different day of the month
    // and is refused. The function ends here then, without trying a weekday.
    return month <= 12 && Number(seoulDay(date).slice(8)) === day ? date : undefined
  }
  const [, week, letter] = weekdayPattern.exec(text) ?? []
  if (letter) {
    const ahead = weekdayLetters.indexOf(letter) - seoulWeekday(now)
    // On a Thursday, a bare 화요일 is (2 - 4 + 7) % 7 = 5 days ahead, while 이번 주 화요일 is two days
    // back. A bare 목요일 means today.
    return today + (week ? ahead + (week === '다음' ? 7 : 0) : (ahead + 7) % 7) * dayMs
  }
  const [near] = nearDayPattern.exec(text) ?? []
  // The last two letters turn "내일 모레" into 모레, two days ahead.
  return near ? today + nearDays.indexOf(near.slice(-2)) * dayMs : undefined
}

/** Time since midnight. In an office a bare "3시" is in the afternoon. */
function timeOfDay([, half, hours, digitalMinutes, minutes, halfPast]: RegExpExecArray) {
  const hour = Number(hours)
  const minute = Number(digitalMinutes ?? minutes ?? (halfPast ? 30 : 0))
  if (hour > 24 || minute > 59) return undefined
  // Hours from 1 to 7 are moved to the afternoon if nothing says otherwise. "8시" stays in the
  // morning, and "3:00" is taken as written.
  const isGuess = !half && !digitalMinutes && hour >= 1 && hour <= 7
  const isAfternoon = isGuess || /오후|저녁|밤/.test(half ?? '') || (half === '낮' && hour < 7)
  return { ms: (isAfternoon && hour < 12 ? hour + 12 : hour) * hourMs + minute * minuteMs, isGuess }
}

/** In milliseconds since midnight. Without an end it is an hour. */
export function readTimes(text: string) {
  const from = timePattern.exec(text)
  const start = from && timeOfDay(from)
  if (!start) return undefined
  const until = untilPattern.exec(text.slice(from.index + from[0].length))
  const said = (until && timeOfDay(until)?.ms) ?? start.ms + hourMs
  // The end must come after the start, so twelve hours and then a whole day are tried. "밤 11시~1시"
  // starts at 23, reads 1시 as 13 and ends at 25, which is 1:00 the next day.
  const end = [said, said + 12 * hourMs].find((ms) => ms > start.ms) ?? said + dayMs
  return { start: start.ms, end, isGuess: start.isGuess }
}

function readRule(text: string, day: number): RecurrenceRule | null {
  const [word] = repeatPattern.exec(text) ?? []
  if (!word) return null
  // A monthly rule names no day of the month, so it follows the day on which the event starts.
  const endless = { interval: 1, count: null, until: null }
  if (word.endsWith('주')) return { freq: 'WEEKLY', byweekday: [seoulWeekday(day)], ...endless }
  return { freq: word === '매일' ? 'DAILY' : 'MONTHLY', ...endless }
}

function readSentence(sentence: string, now: number): Reading | undefined {
  const namedDay = readDay(sentence, now)
  const times = readTimes(sentence)
  // "내일 3시 회의" has all three signs and gets 0.9; "내일 회의" has two and gets 0.65.
  const signs = [namedDay !== undefined, times !== undefined, appointmentWords.test(sentence)].filter(Boolean).length
  if (signs < 2) return undefined

  const day = namedDay ?? seoulMidnight(now)
  return {
    confidence: signs === 3 ? 0.9 : 0.65,
    parse_warnings: [
      ...(namedDay === undefined ? ['날짜가 없어 오늘로 제안했습니다.'] : []),
      ...(times ? [] : ['시간이 없어 종일 일정으로 제안했습니다.']),
      ...(times?.isGuess ? ['오전·오후가 없어 오후로 읽었습니다.'] : []),
    ],
    draft: {
      title: subjectOf(sentence).slice(0, 80) || '새 일정',
      start_at: isoTime(day + (times?.start ?? 0)),
      end_at: isoTime(day + (times?.end ?? dayMs - 1000)),
      all_day: !times,
      location: placeIn(sentence),
      attendees: [],
      calendar_id: null,
      recurrence: readRule(sentence, day),
      needs_confirmation: namedDay === undefined,
    },
  }
}

/** The first sentence with two of these three: a day, a time, a word for an appointment. Days count from `now`, in Seoul. */
export function readAppointment(text: string, now: number): Reading | undefined {
  // Splits at line breaks and at a space after a closing mark. The first sentence that qualifies
  // wins, even if a later one shows more signs.
  return text
    .split(/\n|(?<=[.!?])\s/)
    .map((sentence) => readSentence(sentence, now))
    .find(Boolean)
}
