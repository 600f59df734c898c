import { addDays } from './local-days'

/** Korean names for days. Written out, because the platform's Korean texts differ between browsers. */

/** Sunday first, as everywhere. */
export const weekdayLabels = ['일', '월', '화', '수', '목', '금', '토'] as const

/** "3월 5일" */
export const formatMonthDay = (date: Date) => `${date.getMonth() + 1}월 ${date.getDate()}일`

/** "2026년 3월 5일 목요일" */
export function formatWholeDate(date: Date): string {
  return `${date.getFullYear()}년 ${formatMonthDay(date)} ${weekdayLabels[date.getDay()]}요일`
}

/** "2026년 3월" */
export function formatYearMonth(date: Date): string {
  return `${date.getFullYear()}년 ${date.getMonth() + 1}월`
}

/** "3월 5일 (목)" */
export function formatMonthDayWeekday(date: Date): string {
  return `${formatMonthDay(date)} (${weekdayLabels[date.getDay()]})`
}

/** The seven days from `start`: "2026년 3월 1–7일", or "3월 29일 – 4월 4일" across two months. */
export function formatWeekRange(start: Date): string {
  const end = addDays(start, 6)
  if (start.getMonth() !== end.getMonth()) return `${formatMonthDay(start)} – ${formatMonthDay(end)}`
  return `${formatYearMonth(start)} ${start.getDate()}–${end.getDate()}일`
}
