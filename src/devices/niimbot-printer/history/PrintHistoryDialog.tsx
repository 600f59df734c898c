/*
 * Shows the recorded print jobs in a modal, with buttons to print one again or delete it. The
 * dialog keeps no state: jobs, printers and the connection come in as props, and what the user
 * does goes out through callbacks. `Loaded` hands over the jobs once they are there, and each
 * becomes a `PrintJobRow` inside its own `RowBoundary`. The dialog binds the job to the callbacks,
 * so a row needs to know nothing of the list.
 */
import { History, Printer, Trash2 } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { Tooltip } from '~/foundation/kit/popups/Tooltip'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { ditherLabels, ditherMethods } from '../../labels/drawing/dither'
import type { PrinterRecord } from '../connection/printers'
import { LabelThumbnail } from '../templates/LabelThumbnail'
import { formatPrintTime, printJobColor, printJobStatusLabel } from './job-texts'
import { mostListedJobs, type PrintJobRecord } from './print-jobs'

interface PrintHistoryDialogProps {
  onClose(): void
  /**
   * The whole load and not just its rows, since `Loaded` takes it as it is.
   */
  jobs: Load<PrintJobRecord[]>
  /** Whose jobs these are. */
  scope: string
  /**
   * Used to find the name for a job's `printer_id`. Jobs stay when their printer is removed, so a
   * job may find none here.
   */
  printers: PrinterRecord[]
  isConnected: boolean
  onReprint(job: PrintJobRecord): void
  /**
   * What this returns is handed through to `ConfirmPopover`, so a promise is not lost on the way.
   */
  onDelete(id: number): unknown
  /** Only while the list is that of one template. */
  onShowAll?(): void
}

/** Open while mounted. */
export function PrintHistoryDialog({ onClose, jobs, scope, printers, isConnected, ...actions }: PrintHistoryDialogProps) {
  // The description names the limit once the list reaches it: 500 rows read "최근 500건", as older
  // jobs may have been cut off, while 499 show the scope alone. Exactly 500 stored jobs show it
  // too.
  return (
    <Modal
      open
      onClose={onClose}
      size="lg"
      icon={<History size={18} />}
      title="인쇄 기록"
      description={jobs.data && jobs.data.length >= mostListedJobs ? `${scope} · 최근 ${mostListedJobs}건` : scope}
      bodyClassName="max-h-vh-60 px-3!"
      footer={
        <>
          {actions.onShowAll && (
            <Button variant="plain" className="mr-auto" onClick={() => actions.onShowAll?.()}>
              전체 기록 보기
            </Button>
          )}
          <Button onClick={onClose}>닫기</Button>
        </>
      }
    >
      <Loaded load={jobs}>
        {(listed) =>
          listed.length === 0 ? (
            <EmptyState icon={<Printer size={20} />} title="기록이 없습니다" />
          ) : (
            <ul aria-label="인쇄 기록">
              {listed.map((job) => (
                <RowBoundary key={job.id} as="li" record={job}>
                  <PrintJobRow
                    job={job}
                    printerName={printers.find(({ id }) => id === job.printer_id)?.name}
                    isConnected={isConnected}
                    onReprint={() => actions.onReprint(job)}
                    onDelete={() => actions.onDelete(job.id)}
                  />
                </RowBoundary>
              ))}
            </ul>
          )
        }
      </Loaded>
    </Modal>
  )
}

interface PrintJobRowProps {
  job: PrintJobRecord
  /**
   * Undefined shows as a dash. An empty name is not undefined and stays empty.
   */
  printerName: string | undefined
  /**
   * Governs printing again, and the tooltip that tells why it is disabled; deleting works without
   * a printer.
   */
  isConnected: boolean
  onReprint(): void
  onDelete(): unknown
}

function PrintJobRow({ job, printerName = '—', isConnected, onReprint, onDelete }: PrintJobRowProps) {
  // The column holds free text, so it is looked up among the known methods before it may index
  // `ditherLabels`. A value that is not among them is shown as stored.
  const method = ditherMethods.find((known) => known === job.dither_algo)
  return (
    <li className="has-row-controls flex min-h-14 items-center gap-3 rounded-6 px-2 py-1.5 hover:bg-hover">
      <span aria-hidden="true" className="h-9 w-0.75 shrink-0 rounded-full" style={{ background: printJobColor(job.status) }} />
      <LabelThumbnail picture={job.thumbnail_png} />
      <div className="min-w-0 flex-1">
        <p className="truncate text-body">
          <span className="font-mono text-[0.92em]">{formatPrintTime(job.started_at)}</span>
          <span className="ml-2 text-soft">
            {job.quantity}매 · 농도 {job.density} · {method ? ditherLabels[method] : job.dither_algo}
          </span>
        </p>
        <p className="text-muted text-small">
          {printerName} · {job.width_mm}×{job.height_mm}mm · {printJobStatusLabel(job.status)}
          {job.error_msg && <span className="text-rose-700"> — {job.error_msg}</span>}
        </p>
      </div>
      <RowControls>
        <Tooltip text={isConnected ? '다시 인쇄' : '프린터 연결 필요'}>
          <Button size="small" disabled={!isConnected} onClick={onReprint}>
            다시 인쇄
          </Button>
        </Tooltip>
        <ConfirmPopover title="기록 삭제" description="이 인쇄 기록만 삭제됩니다." onConfirm={onDelete}>
          <IconButton size="small" label="삭제">
            <Trash2 />
          </IconButton>
        </ConfirmPopover>
      </RowControls>
    </li>
  )
}
