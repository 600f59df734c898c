/*
 * Shows a title, a status dot and a clock above the call, all derived from the shared call state.
 * The clock is a component of its own, so that its ticks render the text alone and not the whole
 * header.
 */
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { formatCallClock } from '../call-formats'
import type { CallEndReason } from '../history/save-call-history'
import { useCall } from './session/call-state'
import { participantName } from './session/participant-views'

const endReasonLabels: Record<CallEndReason, string> = {
  normal: '통화 종료',
  rejected: '거절됨',
  timeout: '응답 없음',
  cancelled: '취소됨',
  failed: '연결 실패',
  busy: '통화 중',
  offline: '상대 오프라인',
}

/**
 * Null means that no reason was recorded, and gives the plain "종료".
 */
const callEndReasonLabel = (reason: CallEndReason | null): string => (reason ? endReasonLabels[reason] : '종료')

/** With whom, and for how long. `hostName` stands in until somebody is there. */
export function CallHeader({ hostName }: { hostName: string | undefined }) {
  const participants = useCall((state) => state.participants)
  const status = useCall((state) => state.status)
  const views = [...participants.values()]
  const [first] = views
  // The views leave out the user, hence the one added: two others give "그룹 통화 · 3명". A single
  // other person is shown by name.
  const title = views.length > 1 ? `그룹 통화 · ${views.length + 1}명` : first ? participantName(first) : (hostName ?? '통화')
  // With nobody there `every` yields true, so the dot then depends on the status alone. One lost
  // connection is enough to turn it amber.
  const isWhole = views.every(({ state }) => state !== 'disconnected' && state !== 'failed')
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 px-4">
      {status === 'ended' ? (
        <StatusDot tone="rose" />
      ) : (
        <StatusDot tone={status === 'active' && isWhole ? 'emerald' : 'amber'} emphasis="pulsing" />
      )}
      <h1 className="min-w-0 flex-1 truncate text-ink text-title">{title}</h1>
      <p className="shrink-0 text-muted">
        <Clock />
      </p>
    </header>
  )
}

function Clock() {
  const status = useCall((state) => state.status)
  const connectedAt = useCall((state) => state.connectedAt)
  const asleepMs = useCall((state) => state.asleepMs)
  const isAlone = useCall((state) => state.isAlone)
  const endReason = useCall((state) => state.endReason)
  const now = useClockTick(500)
  if (status === 'ended') return callEndReasonLabel(endReason)
  if (connectedAt === null) return isAlone ? '대기 중' : '연결 중'
  // Time asleep doesn't count: 65,400 ms since connecting with 5,000 ms asleep gives 60 seconds,
  // "01:00". The lower bound keeps a tick older than the connection from showing a negative time.
  return formatCallClock(Math.max(0, Math.floor((now - connectedAt - asleepMs) / 1000)))
}
