import { formatBytes } from '~/foundation/format/bytes'
import { dismissToast, toast, updateToast } from '~/foundation/toast/toast'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'

/** "512 B", "12 KB", "3.5 MB" */
export function formatDownloadSize(bytes: number): string {
  return formatBytes(bytes, { gap: ' ', decimals: [0, 1], largest: 'MB', zero: '0 B' })
}

/**
 * Tells of the application's updates in toasts: one for a running download, rewritten in place, and one for the last
 * failure. A new version has a notice of its own. Returns the end of it.
 */
export function followUpdates(showDetails: (failure: UpdateState) => void): (() => void) | undefined {
  let progressToast: number | undefined
  /** Steps come many times a second, and most of them change nothing to be seen. */
  let shownPercent: number | undefined
  let failureToast: number | undefined

  return api.update?.onEvent?.((state) => {
    if (state.kind === 'progress') {
      const { percent, transferred, total } = state
      const message = `${percent}% (${formatDownloadSize(transferred)} / ${formatDownloadSize(total)})`
      if (progressToast === undefined) progressToast = toast(message, 'info', { title: '업데이트 다운로드 중', duration: 0 })
      else if (percent !== shownPercent) updateToast(progressToast, { message })
      shownPercent = percent
    }
    if (state.kind === 'downloaded' && progressToast !== undefined) {
      dismissToast(progressToast)
      progressToast = undefined
    }
    if (state.kind === 'error') {
      console.warn('[update] error', state.message)
      if (failureToast !== undefined) dismissToast(failureToast)
      failureToast = toast('업데이트 확인/다운로드 실패. 직접 다운로드로 진행할 수 있습니다.', 'warn', {
        title: '업데이트 오류',
        duration: 0,
        action: { label: '자세히 보기', onClick: () => showDetails(state) },
      })
    }
  })
}
