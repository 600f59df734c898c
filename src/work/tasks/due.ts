/*
 * Turns a preset such as "tomorrow at nine" into a concrete due time.
 */
import { addDays } from '~/foundation/dates/local-days'

export type DuePreset = { label: string; hour: number } & ({ days: number } | { weekday: number })

export const duePresets: readonly DuePreset[] = [
  { label: '오늘 6PM', days: 0, hour: 18 },
  { label: '내일 9AM', days: 1, hour: 9 },
  { label: '오는 금', weekday: 5, hour: 18 },
]

/** A weekday is the first one after today. */
export function dueOfPreset(preset: DuePreset, now = new Date()): string {
  // For Friday (5): Thursday gives 8 % 7 = 1, Saturday 6, and Friday itself 0, which becomes 7.
  const due = addDays(now, 'days' in preset ? preset.days : (preset.weekday + 7 - now.getDay()) % 7 || 7)
  // Sets local hours; the result is then written in UTC.
  due.setHours(preset.hour, 0, 0, 0)
  return due.toISOString()
}
