/*
 * Feeds hand-built tokens to the two readers: claims in the middle segment become an identity, and
 * an end becomes epoch milliseconds.
 */
import { expect, test, vi } from 'vitest'
import { decodeIdToken, tokenExpiry } from './jwt'

const jwt = (claims: object) => `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`

test.each([
  [
    { preferred_username: 'kim', email: 'kim@a.kr', sub: '1', name: '김민준' },
    { user_tag: 'kim', display_name: '김민준', email: 'kim@a.kr', user_sub: '1' },
  ],
  [
    { email: 'kim@a.kr', sub: '1' },
    { user_tag: 'kim@a.kr', display_name: 'kim@a.kr', email: 'kim@a.kr', user_sub: '1' },
  ],
  [{ name: '김민준' }, null],
])('reads who is signed in from %o', (claims, identity) => {
  expect(decodeIdToken(jwt(claims))).toEqual(identity)
})

test('takes an access token without a readable end to live for five minutes', () => {
  // With the clock held at 1,000,000, a token without an end gives 1,000,000 + 300,000 =
  // 1,300,000, while 2,000 seconds become 2,000,000.
  vi.spyOn(Date, 'now').mockReturnValue(1_000_000)
  expect([jwt({ exp: 2_000 }), jwt({}), 'opaque'].map(tokenExpiry)).toEqual([2_000_000, 1_300_000, 1_300_000])
})
