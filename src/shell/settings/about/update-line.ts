/*
 * Turns the state of an update into the line shown in the settings and decides whether a new check
 * may start. It is a pure function of the state and the current version.
 */
import { formatMegabytes } from '~/foundation/format/bytes'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'

/**
 * Counted in UTF-16 units, as `slice` does.
 */
const longestReason = 60

interface UpdateLine {
  text: string
  /** Nothing is on its way already. */
  canCheck: boolean
}

/** What the settings say about the state of updates. */
export function updateLine(state: UpdateState, currentVersion: string): UpdateLine {
  switch (state.kind) {
    case 'checking':
      return { text: '확인 중…', canCheck: false }
    case 'available':
      return { text: `새 버전 ${state.version} — 다운로드 진행 중`, canCheck: false }
    case 'progress': {
      const { percent, transferred, total } = state
      // Half of 100 MiB reads "다운로드 50% (50.0 / 100.0 MB)"; the percentage is shown just as the
      // host sends it.
      return { text: `다운로드 ${percent}% (${formatMegabytes(transferred)} / ${formatMegabytes(total)} MB)`, canCheck: false }
    }
    case 'downloaded':
      return { text: `버전 ${state.version} 준비됨 — 재시작 시 적용`, canCheck: false }
    case 'not-available':
      return { text: `최신 버전입니다 (${currentVersion})`, canCheck: true }
    case 'error':
      // A missing message leaves only the prefix. Checking stays possible, so the user can try
      // again.
      return { text: `오류: ${(state.message ?? '').slice(0, longestReason)}`, canCheck: true }
    // Takes in "idle" and whatever other kind has no case above.
    default:
      return { text: '최신 상태 확인 안 됨', canCheck: true }
  }
}
