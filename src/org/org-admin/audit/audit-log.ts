/*
 * Formats the times of the audit list and saves the log, fetched as CSV for one action, to a file.
 */
import { formatHm, toYmd } from '~/foundation/dates/local-days'
import { saveBlob } from '~/foundation/files/save-file'
import { toast } from '~/foundation/toast/toast'
import { fetchAuditCsv } from '../iam/service'

/** "2026-03-05 09:05" */
export function formatAuditTime(ms: number): string {
  const date = new Date(ms)
  return `${toYmd(date)} ${formatHm(date)}`
}

/** The file is named for the day in UTC. */
export async function exportAuditLog(action: string): Promise<void> {
  // A failed fetch rejects here, so neither the file nor the success toast appears and the caller
  // gets the error.
  const file = await fetchAuditCsv(action)
  saveBlob(`iam-audit-${new Date().toISOString().slice(0, 10)}.csv`, file)
  toast('감사 로그를 CSV로 내보냈습니다', 'success')
}
