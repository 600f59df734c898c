/*
 * Checks that a second reading gives the new number, blanks the email only the first had, and
 * omits title and notes.
 */
import { expect, test } from 'vitest'
import { recognisedFields } from './editing'

test('reading a photo again replaces what was read before, and leaves what somebody typed', () => {
  const fields = { title: '차장', notes: '전시 담당', mobile: '010-1111-2222', email: 'old@daon.example' }
  const earlier = 'M 010-1111-2222\nold@daon.example'
  expect(recognisedFields(fields, 'M 010-2556-6652', earlier)).toEqual({ mobile: '010-2556-6652', email: '' })
})
