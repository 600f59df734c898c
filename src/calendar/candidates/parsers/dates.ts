import { dayMs, hourMs } from '~/foundation/dates/durations'
import { addDays, startOfDay } from '~/foundation/dates/local-days'
import { timeTextOf } from '~/platform/bridge/json-fields'
import { hasExplicitDate, koreanWeekdayNames, relativeDayOffset, weeklyPhrasePattern } from './patterns'

/** Where the text names no date, the model has made up a start beyond these. */
const plausibleDays = { back: 2, ahead: 370 }

export function candidateIsoOrNull(value: unknown): string | null {
  const text = timeTextOf(value)
  return text ? new Date(text).toISOString() : null
}

/** For "매주 금요일": that weekday, and the whole of the next such day after today. */
export function parseWeeklyPhrase(text: string): { byweekday: number[]; nextStart: string; nextEnd: string } | undefined {
  const weekday = koreanWeekdayNames.findIndex((name) => text.includes(name))
  if (weekday < 0 || !weeklyPhrasePattern.test(text)) return undefined
  const today = startOfDay(Date.now())
  const start = addDays(today, (weekday - today.getDay() + 7) % 7 || 7)
  const end = new Date(start)
  end.setHours(23, 59, 59)
  return { byweekday: [weekday], nextStart: start.toISOString(), nextEnd: end.toISOString() }
}

interface CandidateTimes {
  start_at: string
  end_at: string
}

function movedTo(day: Date, { start_at, end_at }: CandidateTimes): CandidateTimes {
  const given = new Date(start_at)
  const length = Date.parse(end_at) - given.getTime()
  const start = new Date(day)
  start.setHours(given.getHours(), given.getMinutes(), 0, 0)
  return { start_at: start.toISOString(), end_at: new Date(start.getTime() + (length > 0 ? length : hourMs)).toISOString() }
}

/** A small model reads the time of day well but miscounts days: "내일" in the text overrules it. Null rejects the times. */
export function sanitizeCandidateDates(start: string, end: string, text: string): CandidateTimes | null {
  const given = { start_at: start, end_at: end }
  if (hasExplicitDate(text)) return given
  const offset = relativeDayOffset(text)
  const times = offset === undefined ? given : movedTo(addDays(Date.now(), offset), given)
  const daysAhead = (Date.parse(times.start_at) - Date.now()) / dayMs
  return daysAhead < -plausibleDays.back || daysAhead > plausibleDays.ahead ? null : times
}
