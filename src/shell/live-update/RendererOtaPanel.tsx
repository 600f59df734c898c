/*
 * Shows which screens run, offers to load downloaded ones at once, and lists what became of
 * earlier updates. It keeps no state: status and history come in as props, and whether a download
 * is pending is read from the status and steers both the offer to apply and the wording of the
 * hint below it.
 */
import type { RendererOtaHistoryEntry, RendererOtaStatus } from '~/platform/bridge/namespaces/desktop/updates'
import { CurrentScreens } from './CurrentScreens'
import { RendererOtaHistoryList } from './RendererOtaHistoryList'
import { applyRendererOtaNow } from './screen-update'

interface RendererOtaPanelProps {
  status: RendererOtaStatus | undefined
  history: readonly RendererOtaHistoryEntry[]
}

/**
 * Just undefined and null mean that nothing waits, so a falsy value such as 0 would still count as
 * pending.
 */
export const isUpdatePending = (status: RendererOtaStatus): boolean => status.pending !== undefined && status.pending !== null

/** The desktop application's screens: which ones run, and what became of the earlier updates. */
export function RendererOtaPanel({ status, history }: RendererOtaPanelProps) {
  // Without a status the history stays away as well, even when it has entries.
  if (!status) return null
  const isPending = isUpdatePending(status)
  return (
    <div className="flex flex-col gap-3">
      <CurrentScreens
        stamp={status.loaded ?? status.active}
        isUpdateReady={isPending}
        warning="화면이 즉시 새로고침됩니다. 작성 중이던 메시지와 첨부 파일은 자동 보관 후 복원되지만, 업로드가 끝나지 않은 파일은 다시 선택해야 합니다."
        onApply={applyRendererOtaNow}
      />
      <p className="text-small text-soft">
        화면 업데이트는 재설치 없이 앱 화면(기능·디자인)만 자동 반영합니다. 배포되면 몇 초 안에 받아지고,
        {isPending ? ' 지금 적용을 누르거나 다음 화면 재시작 때 적용됩니다.' : ' 다음 화면 재시작 때 적용됩니다.'}
      </p>
      <h3 className="font-semibold text-ink">업데이트 기록</h3>
      {history.length > 0 ? (
        <RendererOtaHistoryList history={history} />
      ) : (
        <p className="text-muted">아직 기록이 없습니다 — 첫 화면 업데이트를 받으면 여기에 표시됩니다.</p>
      )}
    </div>
  )
}
