/*
 * Takes drafts through saving, taking, pruning and claiming on a fake clock, because a draft's age
 * and the time for a repeated take are both measured with `Date.now()`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { claimOtaDrafts, pruneOtaDrafts, saveOtaDraft, takeOtaDraft } from './unsent-drafts'

beforeEach(() => {
  sessionStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

it('gives a draft once, and again only to a view that mounts twice in a row', () => {
  saveOtaDraft('main:design', '인쇄소에 전화')
  // Blank text stores nothing, and leaves the draft that is stored already where it is.
  saveOtaDraft('main:design', '   ')
  expect(takeOtaDraft('main:design')).toBe('인쇄소에 전화')
  vi.advanceTimersByTime(2900)
  expect(takeOtaDraft('main:design')).toBe('인쇄소에 전화')
  // This makes 3100 ms since the first take, past the 3000 allowed. The second take did not start
  // the time anew.
  vi.advanceTimersByTime(200)
  expect(takeOtaDraft('main:design')).toBeNull()
})

it('drops a draft older than five minutes, and pruning leaves the younger ones', () => {
  saveOtaDraft('old', '어제 이야기')
  sessionStorage.setItem('parlora.ota-draft:broken', '{')
  vi.advanceTimersByTime(4 * 60_000)
  saveOtaDraft('young', '방금 쓴 글')
  vi.advanceTimersByTime(61_000)
  // By now the old draft is 301 seconds old, just over the limit of 300, and the young one 61. The
  // broken one goes because it cannot be parsed.
  pruneOtaDrafts()
  expect(Object.keys(sessionStorage)).toEqual(['parlora.ota-draft:young'])
  expect(takeOtaDraft('old')).toBeNull()
  expect(takeOtaDraft('young')).toBe('방금 쓴 글')
})

it('keeps a draft for whoever wrote it, and from anybody else', () => {
  claimOtaDrafts('jiwoo')
  saveOtaDraft('main:design', '인쇄소에 전화')
  claimOtaDrafts('jiwoo')
  expect(takeOtaDraft('main:design')).toBe('인쇄소에 전화')
  // The draft has to be saved again, since the take above removed it.
  saveOtaDraft('main:design', '내일 다시')
  claimOtaDrafts('harin')
  expect(takeOtaDraft('main:design')).toBeNull()
})
