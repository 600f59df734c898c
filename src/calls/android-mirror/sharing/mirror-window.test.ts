/*
 * Checks which window is taken for a session's own when several names could fit. In the first
 * three rows a window with a weaker sign stands earlier in the list, and the surer sign still
 * wins.
 */
import { expect, test } from 'vitest'
import type { MirrorSession } from '../mirror-service'
import { findMirrorWindow } from './mirror-window'

const session: MirrorSession = { id: 'm-7', deviceLabel: 'Pixel 9 · USB', status: 'running', controlEnabled: false, windowTitle: 'Pixel' }

test.each([
  ['by its title', ['Parlora Android', 'pixel 9 박스', 'PIXEL'], 'PIXEL'],
  ['by the session’s id', ['Parlora Android', 'scrcpy M-7'], 'scrcpy M-7'],
  ['by what the host calls such windows', ['Pixel 9 리뷰 - 브라우저', 'parlora android 2'], 'parlora android 2'],
  ['by the device', ['전체 화면 1', 'pixel 9'], 'pixel 9'],
  ['not at all', ['전체 화면 1', ''], undefined],
])('the mirroring window is found %s', (_how, names, found) => {
  const sources = names.map((name, place) => ({ id: `window:${place}`, name }))
  expect(findMirrorWindow(sources, session)?.name).toBe(found)
})

test('a session without a title or label takes no nameless window for its own', () => {
  // An empty title equals an empty name, and any name includes an empty part, so both cases have
  // to be ruled out.
  expect(findMirrorWindow([{ id: 'window:1', name: '' }], { ...session, windowTitle: '', deviceLabel: '' })).toBeUndefined()
})
