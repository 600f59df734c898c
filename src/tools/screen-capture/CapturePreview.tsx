/*
 * Shows one opened capture with what can be done about it. Copying, showing in the folder and
 * deleting go through one shared button, which asks first where needed, does the work and tells
 * how it went. Annotating and closing are passed to the parent, which also hears of a finished
 * deletion. Sharing opens a dialog whose open state is held here.
 */
import { Copy, FolderOpen, PencilLine, Send, Trash2, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { useEscape } from '~/foundation/kit/layers/keys'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { type ActionState, useActionState } from '../pieces/action-state'
import { CaptureShareDialog } from './CaptureShareDialog'
import { captureSummary, type OpenCapture, pngAddress, removeCapture } from './captures'

const deletion = { title: '이 캡쳐를 삭제할까요? 디스크의 PNG 파일도 함께 삭제됩니다.', confirmLabel: '삭제', variant: 'danger' } as const

interface CapturePreviewProps {
  ctx: PluginContext
  capture: OpenCapture
  onAnnotate(): void
  /**
   * Called only once the record has been removed, so the parent may then drop what it holds for
   * this capture.
   */
  onDeleted(): void
  onClose(): void
}

export function CapturePreview({ ctx, capture, onAnnotate, onDeleted, onClose }: CapturePreviewProps) {
  // A record with a width or height of 0 can be shown, copied, shared and deleted, but the
  // annotate button stays disabled, as the editor works with these sizes.
  const { record, pngBase64 } = capture
  const [isSharing, setIsSharing] = useState(false)
  useEscape(true, onClose)
  const share = () => {
    // Checked on the click and not by disabling the button, so the user learns why sharing isn't
    // possible.
    if (ctx.publish) setIsSharing(true)
    else ctx.notify('메신저 공유 권한 없음', 'error')
  }
  // A capture without a source label goes by its summary, here and in the picture's alternative
  // text.
  const heading = record.source_label ?? captureSummary(record)
  return (
    <>
      <header className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <h2 title={heading} className="min-w-40 flex-1 truncate text-ink text-title">
          {heading}
        </h2>
        <Button icon={<PencilLine size={14} />} disabled={record.width === 0 || record.height === 0} onClick={onAnnotate}>
          어노테이트
        </Button>
        <PreviewAction
          ctx={ctx}
          icon={<Copy size={14} />}
          labels={['복사', '복사 중…', '복사됨']}
          notice="클립보드에 복사됨"
          work={() => api.capture.copy({ pngBase64 })}
        />
        <PreviewAction
          ctx={ctx}
          icon={<FolderOpen size={14} />}
          labels={['Finder', '여는 중…', '열림']}
          notice="Finder 에서 표시"
          work={() => api.capture.showInFolder(record.file_path)}
        />
        <Button icon={<Send size={14} />} onClick={share}>
          공유
        </Button>
        <PreviewAction
          ctx={ctx}
          danger
          icon={<Trash2 size={14} />}
          labels={['삭제', '삭제 중…', '삭제됨']}
          notice="삭제 완료"
          confirm={() => askConfirmation(deletion)}
          work={async () => {
            // If this throws, onDeleted is not reached: the preview stays open and the button
            // tells of the failure.
            await removeCapture(record)
            onDeleted()
          }}
        />
        <IconButton label="닫기" onClick={onClose}>
          <X />
        </IconButton>
      </header>
      <img src={pngAddress(pngBase64)} alt={heading} className="mx-auto max-h-vh-60 max-w-full rounded-8 border border-line" />
      <CaptureShareDialog ctx={ctx} capture={capture} open={isSharing} onClose={() => setIsSharing(false)} />
    </>
  )
}

interface PreviewActionProps {
  ctx: PluginContext
  icon: ReactNode
  /** At rest, while it works, and for a moment afterwards. */
  labels: [idle: string, busy: string, done: string]
  /** Tells of the success. */
  notice: string
  danger?: boolean
  /**
   * An answer of false ends the action without a trace. Where it is left out, the work starts at
   * once.
   */
  confirm?(): Promise<boolean>
  /**
   * What it resolves to is ignored; a rejection is what makes the action fail.
   */
  work(): Promise<unknown>
}

function PreviewAction({ ctx, icon, labels: [idle, busy, done], notice, danger = false, confirm, work }: PreviewActionProps) {
  const [state, setState] = useActionState()
  const { run } = useAction(
    async () => {
      // Asked before the state turns busy, so the button neither spins during the question nor has
      // to be set back after a no.
      if (confirm && !(await confirm())) return
      setState('busy')
      // A rejection skips the two lines below and goes on to onFailure, so success is never told
      // for work that failed.
      await work()
      setState('done')
      ctx.notify(notice, 'success')
    },
    {
      onFailure(failure) {
        // Takes the button out of 'busy', which it would otherwise keep after a failure.
        setState('fail')
        ctx.notify(`실패: ${errorMessage(failure)}`, 'error')
      },
    },
  )
  // A failure has no label of its own: the button reads as at rest, ready for another attempt, and
  // the notice carries the error.
  const labels: Record<ActionState, string> = { idle, busy, done, fail: idle }
  return (
    <Button variant={danger ? 'plain-danger' : 'secondary'} icon={icon} busy={state === 'busy'} onClick={run}>
      {labels[state]}
    </Button>
  )
}
