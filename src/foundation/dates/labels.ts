import { addDays } from './local-days'

/** Korean names for days. Written out, because the platform's Korean texts differ between browsers. */

/** Sunday first, as everywhere. */
export const weekdayLabels = ['일', '월', '화', '수', '목', '금', '토'] as const

const monthDay = (date: Date) => `${date.getMonth() + 1}월 ${date.getDate()}일`

/** "2026년 3월" */
export function formatYearMonth(date: Date): string {
  return `${date.getFullYear()}년 ${date.getMonth() + 1}월`
}

/** "3월 5일 (목)" */
export function formatMonthDayWeekday(date: Date): string {
  return `${monthDay(date)} (${weekdayLabels[date.getDay()]})`
}

/** The seven days from `start`: "2026년 3월 1–7일", or "3월 29일 – 4월 4일" across two months. */
export function formatWeekRange(start: Date): string {
  const end = addDays(start, 6)
  if (start.getMonth() !== end.getMonth()) return `${monthDay(start)} – ${monthDay(end)}`
  return `${formatYearMonth(start)} ${start.getDate()}–${end.getDate()}일`
}
