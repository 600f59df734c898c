import type { CSSProperties } from 'react'
import { formatHm, twoDigits } from '~/foundation/dates/local-days'
import { type CalendarEvent, type CalendarInfo, fallbackCalendarColor } from '~/platform/bridge/tool-records/calendar'
import { ruleOnDevice } from '../recurrence/korean-weekdays'
import { formatRecurrence } from '../recurrence/summary'

export type CalendarsById = ReadonlyMap<string, CalendarInfo>

/** What everything needs that draws an event. */
export interface EventViewProps {
  calendarsById: CalendarsById
  onEventClick(event: CalendarEvent): void
}

export const eventColor = (event: CalendarEvent, calendarsById: CalendarsById): string =>
  event.color ?? calendarsById.get(event.calendar_id)?.color ?? fallbackCalendarColor

/** The alpha bytes of the tints. */
const tints = { faint: '10', chip: '18', block: '22' }

/** A tint of the colour behind text of the same hue, darkened: amber or teal as they are can't be read at 11 px. */
export const tinted = (color: string, strength: keyof typeof tints): CSSProperties => ({
  backgroundColor: color + tints[strength],
  borderColor: color,
  color: `color-mix(in srgb, ${color} 60%, black)`,
})

export const formatStart = (event: CalendarEvent): string => formatHm(new Date(event.start_at))

/** "09:00–10:30" */
export const formatHours = (event: CalendarEvent, dash = '–'): string => formatStart(event) + dash + formatHm(new Date(event.end_at))

export const formatEventTime = (event: CalendarEvent): string => (event.all_day ? '종일' : formatHours(event, ' - '))

/** Empty for an event that doesn't repeat. */
export const formatRule = (event: Pick<CalendarEvent, 'recurrence' | 'stored_start'> & { start_at: string | null }): string =>
  formatRecurrence(ruleOnDevice(event.recurrence, event.start_at, event.stored_start))

export const titleWithRule = (event: CalendarEvent): string => [event.title, formatRule(event)].filter(Boolean).join(' · ')

/** "09:00" */
export const formatHour = (hour: number): string => `${twoDigits(hour)}:00`

/** Red for Sundays and holidays, blue for Saturdays; nothing for a working day. */
export function restDayColor(weekday: number, isHoliday = false): string | undefined {
  if (weekday === 0 || isHoliday) return 'text-rose-700'
  return weekday === 6 ? 'text-sky-700' : undefined
}
