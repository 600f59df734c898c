/*
 * Checks how the note is written, read and counted, against localStorage and with fake timers, so
 * that no test waits for real. Both are set up anew before each test, as the owner and the notes
 * of one test would change what the next one reads.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import { countNote, createNoteKeeper, loadScratchpadFontPx, loadScratchpadNote } from './note'

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers()
})

test('a burst of typing is written once, after a rest', () => {
  const onStatus = vi.fn()
  const keeper = createNoteKeeper(onStatus)
  for (const text of ['ㄱ', '가', '가나']) {
    keeper.change(text)
    // 200 ms is short of the 300 ms rest, so each change starts the wait again. After the last
    // one, the further 100 ms below complete it.
    vi.advanceTimersByTime(200)
  }
  expect([loadScratchpadNote(), onStatus.mock.lastCall]).toEqual(['', ['pending']])
  vi.advanceTimersByTime(100)
  expect([loadScratchpadNote(), onStatus.mock.lastCall]).toEqual(['가나', ['saved']])
})

test('a note that the storage refuses is not called saved, and the next attempt writes the newest text', () => {
  const onStatus = vi.fn()
  const keeper = createNoteKeeper(onStatus)
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  keeper.change('긴 메모')
  vi.advanceTimersByTime(300)
  keeper.saveNow()
  // Two writes have failed by now, the timer's and the one asked for, and neither reported a
  // status.
  expect(onStatus.mock.calls).toEqual([['pending']])
  full.mockRestore()
  keeper.saveNow()
  expect([loadScratchpadNote(), onStatus.mock.lastCall]).toEqual(['긴 메모', ['saved']])
})

test('each user of a device finds their own note, the first one also the note from before', () => {
  const openAs = (tag: string) => {
    localStorage.setItem('parlora.last-user.v1', tag)
    return createNoteKeeper(() => undefined)
  }
  localStorage.setItem('plugin.scratchpad.note.v1', '옛 메모')
  // The first keeper claims the plain key for 'ara', which is where the old note lies; 'bom' then
  // gets a key with the tag added. Each keeper holds on to its key, so "left" still writes to the
  // note of 'ara' after the user has changed.
  const left = openAs('ara')
  expect(loadScratchpadNote()).toBe('옛 메모')
  const next = openAs('bom')
  expect(loadScratchpadNote()).toBe('')
  next.change('봄의 메모')
  next.keep()
  left.change('아라의 메모')
  left.keep()
  expect(loadScratchpadNote()).toBe('봄의 메모')
  openAs('ara')
  expect(loadScratchpadNote()).toBe('아라의 메모')
})

// The columns are text, characters, words and lines. The emoji row has a length of 5, less one
// surrogate pair makes 4.
it.each([
  ['', 0, 0, 0],
  [' \n', 2, 0, 2],
  ['a b\n\n', 5, 2, 3],
  ['😀 안녕', 4, 2, 1],
])('counts %j', (text, characters, words, lines) => expect(countNote(text)).toEqual({ characters, words, lines }))

// 12 and 24 are the limits and still count. Text that is no number fails both comparisons as NaN,
// and so falls back to 15.
it.each([
  ['12', 12],
  ['24', 24],
  ['30', 15],
  ['11', 15],
  ['크게', 15],
  [null, 15],
])('a stored size of %s opens at %i', (stored, size) => {
  if (stored !== null) localStorage.setItem('plugin.scratchpad.fontPx.v1', stored)
  expect(loadScratchpadFontPx()).toBe(size)
})
