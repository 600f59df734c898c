/*
 * Each row carries an edited text through `withLineEndsOf` and then back through
 * `withPlainLineEnds`, which must return the edit exactly as it was typed.
 */
import { expect, test } from 'vitest'
import { withLineEndsOf, withPlainLineEnds } from './line-ends'

test.each([
  ['a\r\nb\r\n', 'a\nx\nb\n', 'a\r\nx\r\nb\r\n'],
  ['a\nb\r\nc\r\nd\ne', 'a\nb\nX\nY\nd\ne', 'a\nb\r\nX\nY\nd\ne'],
  ['a\nb\r\n', 'a\nb\n', 'a\nb\r\n'],
  ['', 'a\nb', 'a\nb'],
  ['a\r\na\r\na\n', 'a\na\n', 'a\r\na\r\n'],
])('%j, changed to %j, is stored as %j', (stored, typed, saved) => {
  expect(withLineEndsOf(stored, typed)).toBe(saved)
  expect(withPlainLineEnds(saved)).toBe(typed)
})
