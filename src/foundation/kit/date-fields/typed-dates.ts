import { addDays, addMonths, formatHm, toYmd } from '~/foundation/dates/local-days'

/** Both ends count; either may be missing or empty. Days and times compare as plain text. */
export interface Limits {
  min?: string
  max?: string
}

export function isWithin(value: string, { min, max }: Limits): boolean {
  return !(min && value < min) && !(max && value > max)
}

/** The start of the day "2026-03-12" in the device's time zone. */
export function dayOf(ymd: string): Date {
  return new Date(`${ymd}T00:00`)
}

const namedDays = new Map([
  ['어제', -1],
  ['오늘', 0],
  ['내일', 1],
  ['모레', 2],
])

interface ReadingDay {
  /** The day that the field holds; a day without a year lies near it, and a time that stands alone goes with it. Today when empty. */
  day?: string
  today?: Date
  /** A day without a year is the last such day that has come. */
  looksBack?: boolean
  /** A day without a year is the first such day from this one on. Empty for the end of a period that has no beginning yet. */
  since?: string
}

/** So far from the field's day, a day is rather meant in the year on the other side: on 28 December, "1/5" lies ahead. */
const farMonths = 9
/** For a day that has passed: in December, nobody plans for last April. */
const farMonthsPassed = 3

/** The year in which a day such as "01-05" is meant. */
function yearMeant(monthDay: string, { day, today = new Date(), looksBack = false, since }: ReadingDay): number {
  const inYear = (candidate: number) => `${candidate}-${monthDay}`
  const farBack = toYmd(addMonths(today, -farMonths))
  const earliest = since || (looksBack && (since === '' ? farBack : toYmd(addDays(addMonths(today, -12), 1))))
  if (earliest) {
    const year = Number(earliest.slice(0, 4))
    // Whoever moves a past period back may change its end first, to a day before the old beginning.
    const isMeant = inYear(year) >= earliest || (looksBack && inYear(year) >= farBack)
    return isMeant ? year : year + 1
  }
  const from = day ? dayOf(day) : today
  const year = from.getFullYear()
  const hasPassed = inYear(year) < toYmd(today)
  const isFarBack = inYear(year) < toYmd(addMonths(from, hasPassed ? -farMonthsPassed : -farMonths))
  const isFarAhead = inYear(year) > toYmd(addMonths(from, farMonths))
  if (isFarBack) return year + 1
  if (isFarAhead && inYear(year - 1) >= toYmd(today)) return year - 1
  return year
}

/** "2026-03-12" for that, "20260312", "260312", "2026. 3. 12.", "2026년 3월 12일", "3/12", "0312" or "내일"; undefined for no day. */
export function readDay(typed: string, reading: ReadingDay = {}): string | undefined {
  const text = typed.normalize('NFKC').trim()
  const offset = namedDays.get(text)
  if (offset !== undefined) return toYmd(addDays(reading.today ?? new Date(), offset))
  const match = /^(\d{4}|\d{2})?(\d{2})(\d{2})$/.exec(text) ?? /^(?:(\d{4}|\d{2})[-./년\s]+)?(\d{1,2})[-./월\s]+(\d{1,2})[.일]?$/.exec(text)
  if (!match) return undefined
  const [, typedYear, month = '', day = ''] = match
  const monthDay = `${month.padStart(2, '0')}-${day.padStart(2, '0')}`
  const ymd = `${typedYear?.padStart(4, '20') ?? yearMeant(monthDay, reading)}-${monthDay}`
  return toYmd(dayOf(ymd)) === ymd ? ymd : undefined
}

/** "15:30" for that, "1530", "15.30", "15시 30분", "오후 3시 반" or "3:30pm"; a bare hour is the full hour. Undefined for no time. */
export function readTime(typed: string): string | undefined {
  const text = typed.normalize('NFKC').replace('반', '30').trim()
  const match = /^(오전|오후)?\s*(\d{1,2}?)(?:[:.시\s]+(\d{1,2})?분?|(\d{2}))?\s*(am|pm)?$/i.exec(text)
  if (!match) return undefined
  const half = (match[1] ?? match[5])?.toLowerCase()
  const minute = Number(match[3] ?? match[4] ?? 0)
  let hour = Number(match[2])
  if (half && hour <= 12) hour = (hour % 12) + (half === '오후' || half === 'pm' ? 12 : 0)
  return hour < 24 && minute < 60 ? timeOfMinutes(hour * 60 + minute) : undefined
}

/** "2026-03-12T15:00" for a day followed by a time; a day alone takes `usualTime`, and a time alone ("14:30") the given day. */
export function readDayAndTime(typed: string, usualTime: string, reading: ReadingDay = {}): string | undefined {
  const words = typed
    .trim()
    .replace(/^(\d{8})(\d{4})$/, '$1 $2')
    .split(/[\sT]+/)
  // The shortest day first: "12/12 15" is three in the afternoon, not a day of 2012.
  for (let dayWords = 1; dayWords <= words.length; dayWords++) {
    const day = readDay(words.slice(0, dayWords).join(' '), reading)
    const time = dayWords === words.length ? usualTime : readTime(words.slice(dayWords).join(' '))
    if (day && time) return `${day}T${time}`
  }
  // A bare "15" may as well be meant for a day.
  const time = /^\d{1,2}$/.test(typed.trim()) ? undefined : readTime(typed)
  return time && `${reading.day || toYmd(reading.today ?? new Date())}T${time}`
}

/** Goes round at midnight. */
export function timeOfMinutes(minutes: number): string {
  // A day on which no clock is changed.
  return formatHm(new Date(2001, 0, 15, 0, minutes))
}

/**
 * Reads a field's text. While it is typed only the full form of `digits` digits counts, so that "2026-03-1" on its way to
 * the 12th is not taken for the 1st.
 */
export function typedWithin(limits: Limits, digits: number, read: (text: string) => string | undefined) {
  return (text: string, finished: boolean): string | undefined => {
    if (text.trim() === '') return ''
    if (!finished && text.replace(/\D/g, '').length !== digits) return undefined
    const value = read(text)
    return value !== undefined && isWithin(value, limits) ? value : undefined
  }
}
