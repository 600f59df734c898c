import { wallClock } from '~/calendar/world-clocks/zones/zone-time'
import { twoDigits } from '~/foundation/dates/local-days'
import { clamp } from '~/foundation/geometry/clamp'

export const minutesOfDay = 1440

/** Since Sunday's midnight, on the time zone's clock; on this device's where the zone is unknown. */
export function minuteOfWeek(instant: number, timezone: string | null): number {
  const wall = timezone ? wallClock(timezone, instant) : undefined
  if (wall) return wall.getUTCDay() * minutesOfDay + wall.getUTCHours() * 60 + wall.getUTCMinutes()
  const here = new Date(instant)
  return here.getDay() * minutesOfDay + here.getHours() * 60 + here.getMinutes()
}

/** Minutes after midnight; what is no time of day counts as midnight. */
export function parseScheduleTime(text: string): number {
  const [, hours, minutes] = text.trim().match(/^(\d{1,2}):(\d{2})$/) ?? []
  return hours && minutes ? clamp(Number(hours), 0, 24) * 60 + clamp(Number(minutes), 0, 59) : 0
}

/** "09:05"; the end of the day is "24:00". */
export function formatScheduleTime(minutes: number): string {
  const whole = clamp(Math.round(minutes), 0, minutesOfDay)
  return `${twoDigits(Math.floor(whole / 60))}:${twoDigits(whole % 60)}`
}

export const formatScheduleRange = (start: number, end: number): string => `${formatScheduleTime(start)} – ${formatScheduleTime(end)}`
