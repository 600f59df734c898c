/*
 * Tables of inputs and results for the three pure helpers behind signing: the text of a failure,
 * the signature made from typed text, and the line that tells where a notice comes from.
 */
import { expect, test } from 'vitest'
import { noticeOriginText } from './pending-notices'
import { signErrorText } from './sign-error-text'
import { signatureOf } from './signature'

// "HTTP 502" has no colon and sentence after it, so the status itself is kept. A message that is
// empty once its prefixes are gone gives the fallback.
test.each([
  [new Error("Error invoking remote method 'ack:sign': Error: HTTP 403: PIN이 올바르지 않습니다."), 'PIN이 올바르지 않습니다.'],
  [new Error("Error invoking remote method 'sign': Error: HTTP 502"), 'HTTP 502'],
  [new Error("error invoking remote method 'sign': Error: 연결이 끊겼습니다"), '연결이 끊겼습니다'],
  ['Error: 마감되었습니다', '마감되었습니다'],
  [new Error('Error: '), '서명에 실패했습니다.'],
  [new Error(' '), '서명에 실패했습니다.'],
  [undefined, '서명에 실패했습니다.'],
])('the failure %s reads "%s"', (failure, text) => {
  expect(signErrorText(failure)).toBe(text)
})

// A PIN is sent as typed, and its trailing space counts towards the four characters; a name is
// trimmed.
test.each([
  ['pin', '123', undefined],
  ['pin', '123 ', { pin: '123 ' }],
  ['name', '  ', undefined],
  ['name', ' 한지우 ', { name: '한지우' }],
  ['simple', '', {}],
  ['fingerprint', '1234', undefined],
])('in mode %s "%s" signs as %o', (mode, typed, signature) => {
  expect(signatureOf(mode, typed)).toEqual(signature)
})

// Only a channel that isn't a direct message adds its "#" part. Absent parts are dropped before
// joining, so no stray separator remains.
test.each([
  ['notice', 'harin · #notice'],
  ['dm:jiwoo', 'harin'],
  [null, 'harin'],
])('a notice from %s is listed as "%s"', (channel_slug, text) => {
  expect(noticeOriginText({ id: '1', title: '', requester_name: null, requester_tag: 'harin', channel_slug, deadline: null })).toBe(text)
})
