/*
 * Passes errors as objects, strings and undefined through the wording function and compares the
 * sentence a user would read.
 */
import { expect, it } from 'vitest'
import { friendlyErrorText } from './friendly-error-text'

const offline = '연결 실패 — 네트워크 연결을 확인하세요.'
const late = '요청 시간이 초과되었습니다. 잠시 후 다시 시도하세요.'
const serverTrouble = '서버에 일시적인 문제가 발생했습니다. 잠시 후 다시 시도하세요.'

// Order and case matter here: the 504 row also fits the server pattern, but timeouts are looked
// for first, and lower-case `typeerror:` stays because class names are matched with their capital.
it.each([
  [new TypeError('Failed to fetch'), offline],
  ["Error invoking remote method 'threads:replies': Error: getaddrinfo ENOTFOUND chat.kr", offline],
  ['Network  Error', offline],
  [new Error('HTTP 503'), serverTrouble],
  ['HTTP 504 Gateway Timeout', late],
  ['The request timed out', late],
  ["Error invoking remote method 'x': ApiError: 스레드가 삭제되었습니다 ", '스레드가 삭제되었습니다'],
  ['typeerror: 그대로', 'typeerror: 그대로'],
  [new Error('Error: '), '알 수 없는 오류가 발생했습니다.'],
  [undefined, '알 수 없는 오류가 발생했습니다.'],
])('words %s as %s', (error, text) => {
  expect(friendlyErrorText(error)).toBe(text)
})
