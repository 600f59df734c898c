import { formatLibraryDate } from '~/foundation/format/time'

/** "26년 3월 5일 오전 09:05"; empty for a missing or invalid date. */
export function formatMailCardDate(date: string | undefined): string {
  const written = date ? formatLibraryDate(date) : ''
  return written && `${String(new Date(date ?? '').getFullYear()).slice(-2)}년 ${written}`
}
