/*
 * Runs `useBoard` with a mocked bridge and fake timers, to check when it asks the server, what it
 * shows meanwhile and what is left after a failure. Local storage is emptied before each test, so
 * a snapshot exists only if the test stored one or loaded today's board.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useBoard } from './use-board'

/**
 * Each test starts at 10:00 in Korea on this day, which makes it today for the hook.
 */
const friday = '2026-03-06'
const get = vi.fn()
/**
 * The malformed second entry lets the tests show that reading drops it, as `tagsOf` then gives one
 * tag. By default that tag is the date asked for, which tells whose board is on view.
 */
const boardOf = (tag: string, more = {}) => ({ updates: [{ user_tag: tag }, 'malformed'], ...more })
const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))
const open = () => renderHook((date: string) => useBoard('me', date, false), { initialProps: friday })
const tagsOf = (view: ReturnType<typeof open>) => view.result.current.board?.updates.map((entry) => entry.user_tag)

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse(`${friday}T10:00:00+09:00`) })
  localStorage.clear()
  get.mockReset().mockImplementation(async ({ date }) => boardOf(date))
  standInApi({ statusBoard: { get } })
})
afterEach(() => vi.useRealTimers())

test("today's board is there at once after a past day, and stays when the server fails", async () => {
  const view = open()
  await pass()
  view.rerender('2026-03-05')
  expect(tagsOf(view)).toBeUndefined()
  await pass()
  get.mockRejectedValue(new Error('offline'))
  view.rerender(friday)
  expect(view.result.current.isRefreshing).toBe(true)
  await pass()
  // The snapshot from the first load fills the board, and the hook reports an error only when it
  // has none.
  expect(tagsOf(view)).toEqual([friday])
  expect(view.result.current).toMatchObject({ error: undefined, isRefreshing: false })
})

// The first case has a good board under another day, the second the right day with `updates` that
// is no list.
test.each([{ date: '2026-03-05', board: boardOf('old') }, { date: friday, board: { updates: 3 } }, []])(
  'a stored board of another day or shape counts as none, and the next poll ends the error: %j',
  async (stored) => {
    localStorage.setItem('parlora.status-board-snap.me', JSON.stringify(stored))
    get.mockRejectedValueOnce(new Error('offline'))
    const view = open()
    await pass()
    expect(view.result.current).toMatchObject({ board: null, error: '현황판을 불러오지 못했습니다.' })
    await pass(60_000)
    expect(tagsOf(view)).toEqual([friday])
  },
)

test('a rest day without its message is asked for once more, and so is a day that the host announces', async () => {
  get.mockResolvedValue(boardOf('ara', { rest_day: { is_rest: true } }))
  const view = open()
  await pass()
  expect(view.result.current.screen).toBe('rest')
  // This wait reaches the retry for the missing message. The next shows that it is not repeated,
  // and 34.5 seconds in all stay short of the minute's poll.
  await pass(4500)
  await pass(30_000)
  expect(get).toHaveBeenCalledTimes(2)

  // Only the event for the day on view leads to a call, the third. Two more minutes after
  // unmounting bring none.
  for (const date of ['2026-03-05', friday]) act(() => emit(api.onStatusUpdated, { date }))
  await pass(250)
  view.unmount()
  await pass(120_000)
  expect(get).toHaveBeenCalledTimes(3)
  expect(listenerCount(api.onStatusUpdated)).toBe(0)
})
