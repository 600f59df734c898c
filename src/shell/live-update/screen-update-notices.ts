/*
 * Turns the update events of the desktop host into toasts. The start of a download and its
 * progress share one toast, which gives way to an offer once the screens are ready; the offer's
 * button runs apply. Both toasts live as long as the subscription, and the function returned ends
 * all three.
 */
import { formatMegabytes } from '~/foundation/format/bytes'
import { toast } from '~/foundation/toast/toast'
import type { RendererOtaEvent } from '~/platform/bridge/namespaces/desktop/updates'
import { createSingleToast } from '~/shell/updates/single-toast'
import { applyRendererOtaNow } from './screen-update'

const notifyApplying = () => void toast('새 화면을 적용하는 중…', 'info', { duration: 2500 })

async function apply(): Promise<void> {
  notifyApplying()
  // applyRendererOtaNow turns a failure into false instead of throwing, so this one check covers a
  // missing host function, a refusal and an error.
  if (!(await applyRendererOtaNow())) toast('적용에 실패했습니다 — 다음 화면 재시작 때 자동 반영됩니다.', 'warn')
}

type Progress = Extract<RendererOtaEvent, { event: 'download-progress' }>

/**
 * An unknown total gives 0% instead of a division by zero, and more bytes than announced stay at
 * 100%. With 5 of 8 bytes done, 62.5 is rounded to 63%.
 */
function describeProgress({ doneBytes = 0, totalBytes = 0, doneFiles = 0, totalFiles = 0 }: Progress): string {
  const percent = totalBytes ? Math.min(100, Math.round((doneBytes / totalBytes) * 100)) : 0
  return `${percent}% · ${formatMegabytes(doneBytes)}/${formatMegabytes(totalBytes)}MB (${doneFiles}/${totalFiles}파일)`
}

/** Tells of newer screens in toasts: one while they download, and one that offers to load them. Returns the end of it. */
export function followScreenUpdates(): () => void {
  const download = createSingleToast()
  const offer = createSingleToast()

  // On a host without these events the subscription is undefined, and the function returned below
  // still works.
  const unsubscribe = api.rendererOta?.onEvent?.((update) => {
    switch (update.event) {
      case 'download-start':
        download.show(`0% · 0/${formatMegabytes(update.totalBytes)}MB`, 'info', { title: '업데이트 다운로드 중…', duration: 0 })
        break
      case 'download-progress':
        download.rewrite(describeProgress(update))
        break
      case 'ready': {
        download.dismiss()
        const hint = '적용하면 화면이 새로고침됩니다(작성 중 메시지는 자동 복원). 나중엔 앱 정보에서도 적용할 수 있어요.'
        offer.show(update.note ? `${update.note}\n${hint}` : hint, 'info', {
          title: '업데이트가 준비됐어요',
          duration: 0,
          action: { label: '지금 적용', onClick: () => void apply() },
        })
        break
      }
      case 'applying':
        offer.dismiss()
        notifyApplying()
    }
  })
  return () => {
    unsubscribe?.()
    download.dismiss()
    offer.dismiss()
  }
}
