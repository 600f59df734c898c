/** Why a call could not start, for the user. */
export function startErrorText(reason: string): string {
  if (/permission|notallowed|denied/i.test(reason)) {
    return '마이크 권한이 필요합니다.\n시스템 설정 > 개인정보 보호 및 보안 > 마이크 에서 Parlora 을 허용해 주세요.'
  }
  if (/not.*found|notreadable/i.test(reason)) return '마이크 장치를 찾을 수 없거나 다른 앱이 사용 중입니다.'
  return `통화 시작 실패: ${reason}`
}
