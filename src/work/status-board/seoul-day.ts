import { dayMs, minuteMs } from '~/foundation/dates/durations'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'

/* A day of the board is a date in Korea, "2026-03-05", wherever the device is. Korea keeps no summer time. */

export const shiftSeoulDate = (date: string, days: number): string => new Date(Date.parse(date) + days * dayMs).toISOString().slice(0, 10)

/** The same calendar date on the device, for formatters that read local fields. */
export const calendarDate = (date: string): Date => new Date(`${date}T12:00`)

/** "3월 5일 (목)" */
export const formatDayLabelKo = (date: string): string => formatMonthDayWeekday(calendarDate(date))

/** "3/5" */
export function formatMonthDaySlash(date: string): string {
  const day = calendarDate(date)
  return `${day.getMonth() + 1}/${day.getDate()}`
}

/** "방금", "5분 전", "3시간 전", "어제", "12일 전" */
export function formatAgoDays(time: string | null | undefined): string {
  if (!time) return ''
  const minutes = Math.floor((Date.now() - Date.parse(time)) / minuteMs)
  if (minutes < 1) return '방금'
  if (minutes < 60) return `${minutes}분 전`
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return `${hours}시간 전`
  return hours < 48 ? '어제' : `${Math.floor(hours / 24)}일 전`
}
