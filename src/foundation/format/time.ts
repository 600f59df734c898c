/** Times as people here read them, in local time. Written out, because the platform's Korean texts differ between browsers. */

const minuteMs = 60_000
const hourMs = 60 * minuteMs
const dayMs = 24 * hourMs

const weekdayLetters = ['일', '월', '화', '수', '목', '금', '토']

const twoDigits = (value: number) => String(value).padStart(2, '0')

export function isSameLocalDay(a: number, b: number): boolean {
  return new Date(a).toDateString() === new Date(b).toDateString()
}

export function isDayBefore(ms: number, now: number): boolean {
  const yesterday = new Date(now)
  yesterday.setDate(yesterday.getDate() - 1)
  return isSameLocalDay(ms, yesterday.getTime())
}

/** "09:05" */
export function formatTimeHHmm(ms: number): string {
  const date = new Date(ms)
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
}

/** "3월 5일", with the year in front when it is another one than now's. */
function formatMonthDay(date: Date, now: number): string {
  const year = date.getFullYear() === new Date(now).getFullYear() ? '' : `${date.getFullYear()}년 `
  return `${year}${date.getMonth() + 1}월 ${date.getDate()}일`
}

/** "오늘", "어제", "3월 5일 (목)" */
export function formatDayLabel(ms: number, now = Date.now()): string {
  if (isSameLocalDay(ms, now)) return '오늘'
  if (isDayBefore(ms, now)) return '어제'
  const date = new Date(ms)
  return `${formatMonthDay(date, now)} (${weekdayLetters[date.getDay()]})`
}

/** "09:05" today, else "3월 5일 09:05". */
export function formatDateTimeShort(ms: number, now = Date.now()): string {
  const time = formatTimeHHmm(ms)
  return isSameLocalDay(ms, now) ? time : `${formatMonthDay(new Date(ms), now)} ${time}`
}

/** "2026년 3월 5일 오전 09:05" */
export function formatDateTimeLong(ms: number): string {
  const date = new Date(ms)
  const half = date.getHours() < 12 ? '오전' : '오후'
  const time = `${twoDigits(date.getHours() % 12 || 12)}:${twoDigits(date.getMinutes())}`
  return `${date.getFullYear()}년 ${date.getMonth() + 1}월 ${date.getDate()}일 ${half} ${time}`
}

/** "방금", "5분 전", "3시간 전", "6일 전", then the date. */
export function formatRelativeTime(ms: number): string {
  const elapsed = Date.now() - ms
  if (elapsed < minuteMs) return '방금'
  if (elapsed < hourMs) return `${Math.floor(elapsed / minuteMs)}분 전`
  if (elapsed < dayMs) return `${Math.floor(elapsed / hourMs)}시간 전`
  if (elapsed < 7 * dayMs) return `${Math.floor(elapsed / dayMs)}일 전`
  const date = new Date(ms)
  return `${date.getMonth() + 1}월 ${date.getDate()}일`
}

/** The same for a date as records carry it; empty for what is no date. */
export function formatTimeAgo(date: string | number | Date): string {
  const ms = new Date(date).getTime()
  return Number.isNaN(ms) ? '' : formatRelativeTime(ms)
}
