import { dayMs } from '~/foundation/dates/durations'

const daysAhead = new Map([
  ['오늘', 0],
  ['today', 0],
  ['내일', 1],
  ['tomorrow', 1],
  ['모레', 2],
])
const weekdays = [
  ['일', '일요일', 'sun', 'sunday'],
  ['월', '월요일', 'mon', 'monday'],
  ['화', '화요일', 'tue', 'tuesday'],
  ['수', '수요일', 'wed', 'wednesday'],
  ['목', '목요일', 'thu', 'thursday'],
  ['금', '금요일', 'fri', 'friday'],
  ['토', '토요일', 'sat', 'saturday'],
]

/** The end of a working day, for a day without a time. */
const defaultHour = 18

/** "7-12", "2026-7-12", either with "T15:00" or " 15:00" after it. */
const datePattern = /^(?:(\d{4})-)?(\d{1,2})-(\d{1,2})(?:(?:t|\s+)(\d{1,2}):(\d{2}))?$/
/** "15:30", "9am". */
const timePattern = /^(\d{1,2})(?::(\d{2})|(am|pm))$/

/**
 * The time that a due word names, as an ISO time in UTC. Numbers past their range run over into the next unit, as days do
 * in the calendar.
 */
export function parseDueToken(token: string): string | undefined {
  return dueTime(token.trim().toLowerCase(), new Date())?.toISOString()
}

function dueTime(word: string, now: Date): Date | undefined {
  const days = daysAhead.get(word)
  if (days !== undefined) return onDay(now, days, defaultHour)

  const weekday = weekdays.findIndex((names) => names.includes(word))
  if (weekday >= 0) return onDay(now, ((weekday - now.getDay() + 6) % 7) + 1, defaultHour)

  const date = datePattern.exec(word)
  if (date) {
    const [, year, month, day, hour = defaultHour, minute = 0] = date
    const inYear = (wanted: number) => new Date(wanted, Number(month) - 1, Number(day), Number(hour), Number(minute))
    if (year) return inYear(Number(year))
    const thisYear = inYear(now.getFullYear())
    return now.getTime() - thisYear.getTime() > dayMs ? inYear(now.getFullYear() + 1) : thisYear
  }

  const time = timePattern.exec(word)
  if (!time) return undefined
  const [, hour, minute = 0, half] = time
  const today = onDay(now, 0, clockHour(Number(hour), half), Number(minute))
  return today < now ? onDay(now, 1, clockHour(Number(hour), half), Number(minute)) : today
}

function onDay(now: Date, daysLater: number, hour: number, minute = 0): Date {
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + daysLater, hour, minute)
}

function clockHour(hour: number, half: string | undefined): number {
  if (half === 'am' && hour === 12) return 0
  return half === 'pm' && hour < 12 ? hour + 12 : hour
}
