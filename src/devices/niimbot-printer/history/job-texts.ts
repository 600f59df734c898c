/*
 * Gives a job's stored status its label and colour, and its start time a short form in local time.
 */
import { formatHm, twoDigits } from '~/foundation/dates/local-days'

const statuses: Record<string, { label: string; color: string }> = {
  done: { label: '완료', color: '#10b981' },
  error: { label: '실패', color: '#e11d48' },
  cancelled: { label: '취소', color: '#f59e0b' },
}
const underWay = { label: '진행 중', color: '#6366f1' }

/**
 * Asks for own keys, so that a status such as "toString" does not find an inherited member. An
 * unlisted status counts as under way.
 */
const statusOf = (status: string) => (Object.hasOwn(statuses, status) ? statuses[status] : undefined) ?? underWay

export const printJobColor = (status: string): string => statusOf(status).color
export const printJobStatusLabel = (status: string): string => statusOf(status).label

/** "03/07 09:05" */
export function formatPrintTime(ms: number): string {
  const date = new Date(ms)
  return `${twoDigits(date.getMonth() + 1)}/${twoDigits(date.getDate())} ${formatHm(date)}`
}
