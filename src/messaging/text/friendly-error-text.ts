/** What the desktop host's bridge puts before the message of a failed call. */
const bridgePrefix = /^Error invoking remote method '[^']*':\s*/i
const errorClass = /^(?:Error|[A-Z]\w*Error):\s*/

const causes: [RegExp, string][] = [
  [
    /fetch failed|failed to fetch|ECONNREFUSED|ECONNRESET|ENOTFOUND|EAI_AGAIN|getaddrinfo|ERR_NETWORK|NetworkError|socket hang up|network\s*error/i,
    '연결 실패 — 네트워크 연결을 확인하세요.',
  ],
  [/ETIMEDOUT|aborted|AbortError|timeout|timed? ?out/i, '요청 시간이 초과되었습니다. 잠시 후 다시 시도하세요.'],
  [/HTTP 5\d\d|Internal Server Error|Bad Gateway|Service Unavailable/i, '서버에 일시적인 문제가 발생했습니다. 잠시 후 다시 시도하세요.'],
]

/** The sentence a user reads about an error; the error's own words where its cause is not a known one. */
export function friendlyErrorText(error: unknown): string {
  const message = error instanceof Error ? error.message : String(error ?? '')
  const text = message.replace(bridgePrefix, '').replace(errorClass, '').trim()
  const known = causes.find(([pattern]) => pattern.test(text))
  return known?.[1] ?? (text || '알 수 없는 오류가 발생했습니다.')
}
