import { tagTones } from '~/foundation/kit/marks/Tag'
import { errorMessage } from '~/platform/bridge/errors'
import type { MirrorSession } from './mirror-service'

const deviceStates: Record<string, string> = { device: '사용 가능', unauthorized: '권한 대기', offline: '오프라인' }

export const isUsable = ({ state }: { state: string }) => state === 'device'

export const deviceStateLabel = (state: string) => (Object.hasOwn(deviceStates, state) && deviceStates[state]) || '확인 필요'

/** The colours of a session's status. */
export function sessionStatusClass(status: string): string {
  switch (status) {
    case 'running':
      return tagTones.emerald
    case 'starting':
      return tagTones.sky
    case 'stopped':
      return tagTones.slate
    default:
      return tagTones.rose
  }
}

/** Whether the server no longer knows the test that colleagues took part in. */
export const isCoTestGone = (failure: unknown) => /404|not_found/.test(errorMessage(failure))

export function mirrorJoinErrorText(failure: unknown): string {
  const text = errorMessage(failure, '원격 Android 세션에 참여할 수 없습니다.')
  return isCoTestGone(failure) ? '공유 세션이 만료되었거나 종료되었습니다. 호스트가 Android 공동 테스트를 새로 공유해야 합니다.' : text
}

/** What the card's message says unless the user writes something else. `coTestId` is there when the session is shared already. */
export function defaultMemo({ deviceLabel, status, controlEnabled }: MirrorSession, coTestId: string | undefined): string {
  return [
    `[Android 공동 테스트] ${deviceLabel}`,
    `상태: ${status === 'running' ? '송출 준비됨' : status}`,
    `제어: ${controlEnabled ? '호스트가 명시적으로 허용함' : '보기 전용'}`,
    coTestId && `세션: ${coTestId}`,
    '현재 버전은 호스트의 로컬 scrcpy 세션을 시작하고, 서버 세션/제어권 기반을 준비합니다.',
  ]
    .filter(Boolean)
    .join('\n')
}
