import { fieldsOf, textOf } from '~/platform/bridge/json-fields'

/** An answer whose status is no success. */
export interface Refusal {
  status: number
  /** The body as it came. */
  text: string
  /** The same parsed; undefined when it is no JSON. */
  body: unknown
}

/** Words the error that a refusal raises. */
export type RefusalText = (refusal: Refusal) => string

/** The server's own words from the first of these fields that has any, else "HTTP 502". */
export const reasonIn =
  (...fields: string[]): RefusalText =>
  ({ status, body }) =>
    fields.map((field) => textOf(fieldsOf(body)[field])).find(Boolean) ?? `HTTP ${status}`

const longestReason = 200
const markup = /^<|<\/?[a-z!][^>]*>/i

/** "403: 권한이 없습니다", also from a plain text; never a proxy's error page. */
export const statusAndReason: RefusalText = ({ status, text, body }) => {
  const { error, message } = fieldsOf(body)
  const plain = text.trim()
  const reason = textOf(error) ?? textOf(message) ?? (markup.test(plain) ? '' : plain)
  return reason ? `${status}: ${reason.slice(0, longestReason)}` : `요청 실패 (HTTP ${status})`
}
