/*
 * Puts mail storage figures into words: single sizes, and a report in several lines that names the
 * source of the figures, the folders, what is kept locally and the time of reckoning.
 */
import { formatBytes } from '~/foundation/format/bytes'
import type { MailUsageReport } from '~/platform/bridge/tool-records/mail'
import { formatMailDateTime } from '../formats'

const usageMethodLabels = new Map([
  ['quota', '서버 쿼터(QUOTA)'],
  ['scan', '폴더 크기 합산'],
  ['stat', '서버 집계(STAT)'],
])

export const formatUsageBytes = (bytes: number | undefined) =>
  formatBytes(bytes, { gap: ' ', decimals: [1], largest: 'TB', unknown: '—', zero: '0 B' })

/** How the figures came about, line by line. */
export function usageDetails({ origin, stale, local }: MailUsageReport): string {
  // A method without a label is shown under its own name. With no folders in the report, their
  // lines drop out and three lines remain.
  const method = usageMethodLabels.get(origin.method) ?? origin.method
  return [
    `원본 서버(${method})${origin.partial ? ' · 일부 폴더 제외' : ''}${stale ? ' · 지난 값' : ''}`,
    ...origin.folders.map(({ path, bytes, messages }) => `  ${path}: ${formatUsageBytes(bytes)} (${messages}통)`),
    `Parlora 보관: 본문 캐시 ${formatUsageBytes(local.db_bytes)} + 첨부 ${formatUsageBytes(local.attach_bytes)} (${local.messages}통)`,
    `산출 시각: ${formatMailDateTime(origin.computed_at)}`,
  ].join('\n')
}
