import { dayMs, minuteMs } from '~/foundation/dates/durations'
import { toYmd, twoDigits } from '~/foundation/dates/local-days'

/* Instants are epoch milliseconds. No offset is stored anywhere: the platform's database knows which one holds when. */

const workDayStartHour = 9
const workDayEndHour = 18

export type DayPhase = 'sleeping' | 'morning' | 'work' | 'evening'

interface ZoneTime {
  /** "09:05" */
  time: string
  hour: number
  /** The zone's date less this device's, in days. */
  dayOffset: number
  /** "UTC+5:30"; empty for an unknown zone. */
  offsetLabel: string
  phase: DayPhase
}

function dayPhaseOfHour(hour: number): DayPhase {
  if (hour >= 22 || hour < 7) return 'sleeping'
  if (hour < workDayStartHour) return 'morning'
  return hour < workDayEndHour ? 'work' : 'evening'
}

/** Making a format costs a hundred times as much as using it. Null for a zone that the platform does not know. */
const formats = new Map<string, Intl.DateTimeFormat | null>()

function createFormat(timeZone: string): Intl.DateTimeFormat | null {
  const numeric = { year: 'numeric', month: 'numeric', day: 'numeric', hour: 'numeric', minute: 'numeric' } as const
  try {
    return new Intl.DateTimeFormat('en-US', { timeZone, hourCycle: 'h23', ...numeric })
  } catch {
    return null
  }
}

const quarterMs = 15 * minuteMs
/** By zone, the last one asked for. Offsets change at a quarter of an hour, and asking costs more than all else of a clock's tick. */
const offsets = new Map<string, { quarter: number; offset: number | undefined }>()

/** What the zone's clocks are ahead of UTC, in milliseconds. */
function offsetAt(zone: string, instant: number): number | undefined {
  const quarter = Math.floor(instant / quarterMs) * quarterMs
  const known = offsets.get(zone)
  if (known?.quarter === quarter) return known.offset
  if (!formats.has(zone)) formats.set(zone, createFormat(zone))
  const parts = formats.get(zone)?.formatToParts(quarter)
  const field = (name: Intl.DateTimeFormatPartTypes) => Number(parts?.find(({ type }) => type === name)?.value)
  const offset = parts && Date.UTC(field('year'), field('month') - 1, field('day'), field('hour') % 24, field('minute')) - quarter
  offsets.set(zone, { quarter, offset })
  return offset
}

/** What a clock on the wall there shows, as the UTC fields of a date. */
export function wallClock(zone: string, instant: number): Date | undefined {
  const offset = offsetAt(zone, instant)
  return offset === undefined ? undefined : new Date(Math.floor(instant / minuteMs) * minuteMs + offset)
}

/** "2026-03-05" in the zone, or on this device. */
export function calendarDateKey(instant: number, zone?: string): string {
  const wall = zone ? wallClock(zone, instant) : undefined
  return wall ? wall.toISOString().slice(0, 10) : toYmd(new Date(instant))
}

function formatOffset(minutes: number): string {
  if (minutes === 0) return 'UTC'
  const [hours, rest] = [Math.floor(Math.abs(minutes) / 60), Math.abs(minutes) % 60]
  return `UTC${minutes > 0 ? '+' : '-'}${hours}${rest ? `:${twoDigits(rest)}` : ''}`
}

export function timeInZone(zone: string, instant: number): ZoneTime {
  const wall = wallClock(zone, instant)
  if (!wall) return { time: '00:00', hour: 0, dayOffset: 0, offsetLabel: '', phase: dayPhaseOfHour(0) }
  return {
    time: wall.toISOString().slice(11, 16),
    hour: wall.getUTCHours(),
    dayOffset: Math.floor((wall.getTime() - Date.parse(calendarDateKey(instant))) / dayMs),
    offsetLabel: formatOffset(wall.getTime() / minuteMs - Math.floor(instant / minuteMs)),
    phase: dayPhaseOfHour(wall.getUTCHours()),
  }
}

export const isWorkingHourInZone = (zone: string, instant: number) => timeInZone(zone, instant).phase === 'work'

export function localTimeZone(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC'
  } catch {
    return 'UTC'
  }
}

export function showsSameLocalTime(zone: string, otherZone: string, instant: number): boolean {
  if (zone === otherZone) return true
  const [one, other] = [timeInZone(zone, instant), timeInZone(otherZone, instant)]
  return one.time === other.time && one.dayOffset === other.dayOffset
}

/** For each of this device's 24 hours of that day: whether the zone is at work. */
export function workHourCells(zone: string, day: number): boolean[] {
  return Array.from({ length: 24 }, (_, hour) => isWorkingHourInZone(zone, new Date(day).setHours(hour, 0, 0, 0)))
}
