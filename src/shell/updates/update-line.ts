import { formatMegabytes } from '~/foundation/format/bytes'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'

export interface UpdateLine {
  text: string
  tone: 'idle' | 'progress' | 'ready' | 'error'
  /** Whether a check can be asked for now; with "ready" there is a version to restart into instead. */
  canCheck: boolean
}

const messageLimit = 60

/** The state of the application's updates in one line. */
export function describeUpdate(state: UpdateState): UpdateLine {
  const progress = (text: string): UpdateLine => ({ text, tone: 'progress', canCheck: false })
  switch (state.kind) {
    case 'checking':
      return progress('새 버전 확인 중…')
    case 'available':
      return progress(`새 버전 ${state.version} 발견 — 백그라운드 다운로드 중`)
    case 'progress':
      return progress(`다운로드 ${state.percent}% (${formatMegabytes(state.transferred)} / ${formatMegabytes(state.total)} MB)`)
    case 'downloaded':
      return { text: `버전 ${state.version} 준비됨 — 재시작 시 적용`, tone: 'ready', canCheck: false }
    case 'not-available':
      return { text: '최신 버전입니다', tone: 'idle', canCheck: true }
    case 'error':
      return { text: `확인 실패: ${state.message?.slice(0, messageLimit) ?? ''}`, tone: 'error', canCheck: true }
    default:
      return { text: '업데이트 확인 안 함', tone: 'idle', canCheck: true }
  }
}
