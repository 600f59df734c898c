/*
 * Shows the state of one print run in a modal and offers what fits its phase: cancelling while it
 * is under way, closing once it is done, closing or retrying after a failure. The run owns the
 * progress, and the dialog reads it by subscribing, so closing the dialog is not what stops a
 * print; `cancel` has to tell the run. A retry is left to the owner through `onRetry`.
 */
import { BluetoothConnected, CircleAlert, CircleCheck, Printer } from 'lucide-react'
import { type ReactNode, useSyncExternalStore } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { type DialogVariant, Modal } from '~/foundation/kit/dialogs/Modal'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { powerPercent } from '../connection/status-texts'
import type { HeartbeatInfo } from '../link/replies'
import type { PrintPhase, PrintRun } from './print-run'

const printStatusIcons: Record<PrintPhase, ReactNode> = {
  done: <CircleCheck size={18} />,
  error: <CircleAlert size={18} />,
  rendering: <Spinner size={18} />,
  printing: <Printer size={18} />,
}
/**
 * Functions, because the printing title names the number of copies: 3 gives "인쇄 중 — 3매". The
 * others ignore it.
 */
const printStatusTexts: Record<PrintPhase, (quantity: number) => string> = {
  done: () => '인쇄 완료',
  error: () => '인쇄 실패',
  rendering: () => '라벨 준비 중',
  printing: (quantity) => `인쇄 중 — ${quantity}매`,
}
/**
 * Phases under way have no entry, so they pass undefined as the variant.
 */
const variants: Partial<Record<PrintPhase, DialogVariant>> = { done: 'success', error: 'danger' }

interface PrintProgressDialogProps {
  run: PrintRun
  heartbeat: HeartbeatInfo | undefined
  onClose(): void
  onRetry(): void
}

/** Follows one print. Leaving it early calls the print off. */
export function PrintProgressDialog({ run, heartbeat, onClose, onRetry }: PrintProgressDialogProps) {
  // Both functions are arrow fields of the run, so they work when passed bare and stay the same
  // between renders. The run replaces its progress object only when it reports, which gives the
  // stable snapshot this hook needs.
  const { phase, sent, total, page, previewDataUrl, error } = useSyncExternalStore(run.subscribe, run.getProgress)
  const { quantity } = run.request
  // Final phases: the run reports nothing after them.
  const hasEnded = phase === 'done' || phase === 'error'
  const cancel = () => {
    // This sets a flag that the run looks at on the printer's next event, so the dialog is gone
    // before the print has stopped.
    run.cancel()
    onClose()
  }
  // Until the end, closing means cancelling, so a click on the backdrop does nothing. Escape still
  // cancels during rendering, but not during printing, where the button is needed.
  return (
    <Modal
      open
      onClose={hasEnded ? onClose : cancel}
      closeOnBackdrop={hasEnded}
      closeOnEsc={phase !== 'printing'}
      icon={printStatusIcons[phase]}
      variant={variants[phase]}
      title={printStatusTexts[phase](quantity)}
      footer={
        hasEnded ? (
          <>
            {phase === 'error' && <Button onClick={onClose}>닫기</Button>}
            <Button variant="primary" autoFocus onClick={phase === 'error' ? onRetry : onClose}>
              {phase === 'error' ? '다시 시도' : '완료'}
            </Button>
          </>
        ) : (
          <Button onClick={cancel}>취소</Button>
        )
      }
    >
      <div className="space-y-3">
        {previewDataUrl && (
          <div className="grid place-items-center rounded-8 bg-frame p-4">
            <img src={previewDataUrl} alt="라벨 미리보기" className="max-h-30 rounded-4 shadow-2 [image-rendering:pixelated]" />
          </div>
        )}
        {phase === 'rendering' && (
          <p role="status" className="flex items-center gap-2 text-soft">
            <Spinner />
            라벨 렌더링 중…
          </p>
        )}
        {phase === 'printing' && (
          <>
            <ProgressBarRow label={`데이터 전송 ${sent}/${total}`} done={sent} total={Math.max(total, 1)} />
            {quantity > 1 && <ProgressBarRow label={`인쇄 매수 ${page}/${quantity}`} done={page} total={quantity} />}
            {heartbeat && <PrinterReading {...heartbeat} />}
          </>
        )}
        {phase === 'done' && <p role="status">인쇄가 완료되었습니다.</p>}
        {phase === 'error' && (
          <NoticeStrip level="error" title="인쇄 실패">
            {error}
          </NoticeStrip>
        )}
      </div>
    </Modal>
  )
}

function ProgressBarRow({ label, done, total }: { label: string; done: number; total: number }) {
  // 1 of 3 gives 33, and a count beyond the total stays at 100. `total` must not be 0, as 0 / 0
  // would show NaN; hence the caller's minimum of 1 for the rows.
  const percent = Math.min(Math.max(Math.round((done / total) * 100), 0), 100)
  return (
    <div>
      <div className="mb-1 flex justify-between text-small text-soft">
        <span className="font-mono text-[0.92em]">{label}</span>
        <span>{percent}%</span>
      </div>
      <ProgressBar label={label} value={done} max={total} />
    </div>
  )
}

/**
 * A missing paper state counts as 0 and gives no warning. The battery is checked against
 * undefined, so a level of 0 is still shown.
 */
function PrinterReading({ powerLevel, paperState = 0 }: HeartbeatInfo) {
  return (
    <p className="flex items-center gap-2 text-muted text-small">
      <BluetoothConnected size={14} />
      연결됨
      {powerLevel !== undefined && <span>배터리 {powerPercent(powerLevel)}%</span>}
      {paperState > 0 && <span className="text-rose-700">용지 이상</span>}
    </p>
  )
}
