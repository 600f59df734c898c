const serverTrouble = '서버 일시 오류입니다. 잠시 후 재시도 해주세요.'

const textByStatus: Record<string, string> = {
  401: '인증이 만료되었습니다. 다시 로그인 해주세요.',
  403: '이 채널에 메시지를 보낼 권한이 없습니다.',
  404: '채널을 찾을 수 없습니다.',
  413: '첨부 파일이 너무 큽니다.',
  429: '요청이 많아 잠시 대기 중입니다. 잠시 후 다시 시도해 주세요.',
  500: serverTrouble,
  502: serverTrouble,
  503: serverTrouble,
  504: serverTrouble,
}

/** How hosts and browsers word a request that never reached the server. */
const noConnection = /fetch failed|failed to fetch|load failed|ECONNREFUSED|ENOTFOUND|network/i

/** Why a message was not sent, as its row says it. The server's own words are shown as they are. */
export function sendErrorText(failure: unknown): string {
  const message = failure instanceof Error ? failure.message : String(failure)
  const status = /^HTTP (\d{3})/.exec(message)?.[1] ?? ''
  const known = textByStatus[status]
  if (known) return known
  return noConnection.test(message) ? '네트워크에 연결할 수 없습니다.' : message
}
