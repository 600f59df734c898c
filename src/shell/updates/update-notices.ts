import { formatBytes } from '~/foundation/format/bytes'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { createSingleToast } from './single-toast'

/** "512 B", "12 KB", "3.5 MB" */
function formatDownloadSize(bytes: number): string {
  return formatBytes(bytes, { gap: ' ', decimals: [0, 1], largest: 'MB', zero: '0 B' })
}

/**
 * Tells of the application's updates in toasts: one for a running download, rewritten in place, and one for the last
 * failure. A new version has a notice of its own. Returns the end of it.
 */
export function followUpdates(showDetails: (failure: UpdateState) => void): () => void {
  const download = createSingleToast()
  const failure = createSingleToast()
  /** Steps come many times a second, and most of them change nothing to be seen. */
  let shownPercent: number | undefined

  const unsubscribe = api.update?.onEvent((state) => {
    switch (state.kind) {
      case 'progress': {
        const { percent, transferred, total } = state
        const message = `${percent}% (${formatDownloadSize(transferred)} / ${formatDownloadSize(total)})`
        if (!download.isOpen()) download.show(message, 'info', { title: '업데이트 다운로드 중', duration: 0 })
        else if (percent !== shownPercent) download.rewrite(message)
        shownPercent = percent
        break
      }
      case 'downloaded':
        download.dismiss()
        break
      case 'error':
        console.warn('[update] error', state.message)
        failure.show('업데이트 확인/다운로드 실패. 직접 다운로드로 진행할 수 있습니다.', 'warn', {
          title: '업데이트 오류',
          duration: 0,
          action: { label: '자세히 보기', onClick: () => showDetails(state) },
        })
    }
  })
  return () => {
    unsubscribe?.()
    download.dismiss()
    failure.dismiss()
  }
}
