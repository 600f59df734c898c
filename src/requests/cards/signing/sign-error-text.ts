import { fieldsOf } from '~/platform/bridge/json-fields'

/** The server's own sentence, without the wrapping that the desktop host puts around a failed call. */
export function signErrorText(failure: unknown, fallback = '서명에 실패했습니다.'): string {
  const text = String(fieldsOf(failure).message ?? failure ?? '').trim()
  const statusAt = text.lastIndexOf('HTTP ')
  const sentence = statusAt < 0 ? '' : text.slice(statusAt).replace(/^HTTP\s+\d+:\s*/, '')
  return sentence || text.replace(/^Error invoking remote method[^:]*:\s*/i, '').replace(/^Error:\s*/i, '') || fallback
}
