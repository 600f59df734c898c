import { vaultFailureText } from '../failure-text'

/** The first that fits counts. */
const refusals: [RegExp, string][] = [
  [/403|insufficient permission/i, '이 비밀번호에 대한 접근 권한이 없거나 권한이 회수되었습니다.'],
  [/404|not found/i, '원본 비밀번호 항목을 찾을 수 없습니다 (삭제되었을 수 있습니다).'],
  [/409|no item key/i, '아직 내 키로 공유되지 않았습니다. 보낸 사람에게 다시 공유를 요청하세요.'],
]

/** Why a card's reader does not get the password. */
export function refusalText(failure: unknown): string {
  const text = vaultFailureText(failure)
  return refusals.find(([sign]) => sign.test(text))?.[1] ?? text
}
