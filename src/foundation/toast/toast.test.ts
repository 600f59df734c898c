/*
 * Checks the toast list under fake timers: how equal notices merge, when each closes, and how a
 * dismissed card keeps its place on screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type ShownToast, withLeaving } from './leaving-toasts'
import { clearToasts, dismissToast, getToasts, toast, updateToast } from './toast'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  // The list lives in the module and outlasts a test; a card left over would be counted up by the
  // next equal notice.
  clearToasts()
  vi.useRealTimers()
})

const messages = () => getToasts().map((item) => item.message)

test('an equal notice counts up in its place and starts its time again', () => {
  const first = toast('저장했습니다')
  toast('저장했습니다', 'success')
  toast('저장했습니다', 'info', { title: '자료실' })
  vi.advanceTimersByTime(3000)
  expect(toast('저장했습니다')).toBe(first)
  expect(getToasts().map((item) => item.count)).toEqual([2, 1, 1])

  // Now at 6999 ms. The other two closed at 4000, while the first, repeated at 3000, has until
  // 7000.
  vi.advanceTimersByTime(3999)
  expect(getToasts().map((item) => item.id)).toEqual([first])
  vi.advanceTimersByTime(1)
  expect(getToasts()).toEqual([])
})

// A null in the last column means never, tried for an hour. As an option, a duration of 0 keeps
// the card, while null leaves the level's usual time.
test.each([
  ['info', {}, 4000],
  ['success', { action: { label: '보기', onClick() {} } }, 7000],
  ['error', {}, null],
  ['error', { duration: 1000 }, 1000],
  ['info', { duration: 0 }, null],
  ['warn', { duration: null }, 4000],
] as const)('%s with %o closes after %s ms', (level, options, closesAfter) => {
  toast('알림', level, options)
  vi.advanceTimersByTime((closesAfter ?? 3_600_000) - 1)
  expect(getToasts()).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect(getToasts()).toHaveLength(closesAfter === null ? 1 : 0)
})

test('a repeated error stays, also when the first one had a time', () => {
  toast('연결할 수 없습니다', 'error', { duration: 1000 })
  // The repeat gives no duration, so the error's own rule replaces the 1000 ms.
  toast('연결할 수 없습니다', 'error')
  vi.advanceTimersByTime(60_000)
  expect(getToasts()).toHaveLength(1)
})

test('progress rewrites the card, but the first text still finds it', () => {
  const id = toast('0%', 'info', { duration: 0 })
  updateToast(id, { message: '50%' })
  expect(toast('0%', 'info', { duration: 0 })).toBe(id)
  // The rewritten text is not what a card is found by, so this opens a second one.
  toast('50%', 'info', { duration: 0 })
  expect(messages()).toEqual(['50%', '50%'])
})

test('a dismissed card leaves from its own place while others arrive', () => {
  const [a, b] = [toast('a'), toast('b')]
  const before: ShownToast[] = withLeaving([], getToasts())
  dismissToast(a)
  const c = toast('c')
  expect(withLeaving(before, getToasts()).map(({ item, leaving }) => [item.id, leaving])).toEqual([
    [a, true],
    [b, false],
    [c, false],
  ])
})
