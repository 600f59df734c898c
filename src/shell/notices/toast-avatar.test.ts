/*
 * Checks the sign for plain, prefixed, emoji and empty titles; a row with an undefined colour
 * accepts any string.
 */
import { expect, test } from 'vitest'
import { toastAvatar } from './toast-avatar'

test.each([
  ['', '#', '#6366f1'],
  ['hello', 'H', '#10b981'],
  ['# 점심 번개', '#', undefined],
  ['@ 하린', '하', undefined],
  ['😀 팀', '😀', undefined],
])('"%s" gets the sign %s', (title, initial, color = expect.any(String)) => {
  expect(toastAvatar(title)).toEqual({ initial, color })
})
