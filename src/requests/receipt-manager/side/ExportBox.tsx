/*
 * Starts the export of the receipts under the current filters and tells the user how it went. Two
 * actions are chained: `start` checks the fields, then `download` fetches and saves under a key
 * made from the filters.
 */
import { Download } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import type { PluginContext } from '~/foundation/plugins/context'
import type { ReceiptFilters } from '../records'
import { exportReceipts } from '../service'

export function ExportBox({ ctx, filters, disabled }: { ctx: PluginContext; filters: ReceiptFilters; disabled: boolean }) {
  const download = useAction(
    async () => {
      await exportReceipts(filters)
      ctx.notify('내보내기 다운로드 시작', 'success')
    },
    { keyOf: () => JSON.stringify(filters), errorText: '내보내기 실패: ', errorTitle: ctx.manifest.name },
  )
  // A period that is put right is another key, under which the notice of the field would stay.
  const start = useAction(
    () => {
      // Must come first: if it throws, the download never begins and the notice belongs to
      // `start`.
      requireReadFields()
      // Not awaited, since `download` shows its own busy state and reports its own errors.
      void download.run()
    },
    { errorTitle: ctx.manifest.name },
  )
  return (
    <div className="mt-auto grid gap-1.5">
      <Button variant="secondary" icon={<Download size={14} />} busy={download.isBusy} disabled={disabled} onClick={start.run}>
        세무사 내보내기 (ZIP)
      </Button>
      <p className="text-muted text-small">엑셀 + 원본 이미지 묶음</p>
    </div>
  )
}
