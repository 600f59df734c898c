/**
 * Explains failures to the user in full sentences, one for each error key. The keys are in snake
 * case, unlike those of the other groups, and are looked up as in `errors.rate_limited`.
 */
export const ko = {
  auth_expired: '로그인이 만료되었습니다. 다시 로그인해 주세요.',
  forbidden: '권한이 없습니다.',
  channel_not_found: '채널을 찾을 수 없습니다.',
  attach_too_large: '첨부 파일이 너무 큽니다.',
  rate_limited: '요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.',
  server_temporary: '서버에 일시적인 문제가 있습니다. 잠시 후 다시 시도해 주세요.',
  network: '네트워크 연결을 확인해 주세요.',
}

/**
 * The type demands the same keys as `ko`, so a new error needs both sentences.
 */
export const en: typeof ko = {
  auth_expired: 'Your session has expired. Please sign in again.',
  forbidden: 'You are not allowed to do this.',
  channel_not_found: 'The channel could not be found.',
  attach_too_large: 'The attachment is too large.',
  rate_limited: 'Too many requests. Please try again in a moment.',
  server_temporary: 'The server has a temporary problem. Please try again in a moment.',
  network: 'Check your network connection.',
}
