// @vitest-environment happy-dom
import { afterEach, expect, it } from 'vitest'
import { ApiError, errorMessage } from './errors'

const noAnswer = '연결하지 못했습니다. 네트워크를 확인하거나 잠시 후 다시 시도해 주세요.'

// `errorMessage` looks up the window's language at each call, so an 'en' left behind would turn
// later Korean expectations into English ones.
afterEach(() => {
  document.documentElement.lang = ''
})

// The remote-method row matches only once its prefix is cut, leaving "fetch failed". The GATT and
// dynamic-import rows keep their words because the patterns are anchored, and the `ApiError` row
// because a refusal is never matched against them.
it.each([
  [new TypeError('Failed to fetch'), noAnswer],
  [new TypeError('Failed to fetch (portal.example)'), noAnswer],
  [new TypeError('NetworkError when attempting to fetch resource.'), noAnswer],
  [new TypeError('Load failed'), noAnswer],
  [new DOMException('signal timed out', 'TimeoutError'), noAnswer],
  [new Error("Error invoking remote method 'threads:replies': TypeError: fetch failed"), noAnswer],
  [new Error('connect ECONNREFUSED 10.0.0.1:443'), noAnswer],
  [new Error('NetworkError: GATT Server is disconnected.'), 'NetworkError: GATT Server is disconnected.'],
  [new TypeError('Failed to fetch dynamically imported module'), 'Failed to fetch dynamically imported module'],
  [new ApiError('Load failed', 500), 'Load failed'],
])('words %s', (failure, text) => expect(errorMessage(failure, '저장 실패')).toBe(text))

it('words a failed connection in the language of the window', () => {
  document.documentElement.lang = 'en'
  expect(errorMessage(new TypeError('Failed to fetch'))).toMatch(/^Could not connect\./)
})
