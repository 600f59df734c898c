// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import type { WorldClockEntry } from './clock-list'
import {
  configureWorldClockServer,
  refreshWorldClocks,
  removeWorldClocks,
  saveWorldClocks,
  setWorldClockUser,
  useWorldClocks,
} from './store'

/**
 * Label and id are the same, so that a list can be compared by its ids alone.
 */
const clock = (id: string): WorldClockEntry => ({ id, label: id, timeZone: 'Europe/Paris', emoji: '' })

/** Those that wait for their answer, oldest first. */
let requests: { uploaded: unknown; resolve(response: Response): void }[] = []

/**
 * Even 0 ms lets waiting promise callbacks run, which is how a queued upload gets as far as its
 * fetch.
 */
const settle = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))

/** Answers the oldest request, and gives the list that it uploaded. */
async function answer(clocks: unknown[] = [], status = 200): Promise<unknown> {
  // A queued upload asks only in a later promise callback; without this wait there might be no
  // request to take yet.
  await settle()
  const request = requests.shift()
  if (!request) throw new Error('Nothing was asked.')
  request.resolve(Object.assign(new Response(null, { status }), { json: async () => ({ clocks }) }))
  await settle()
  return request.uploaded
}

/** An upload reads the server's list first; gives what is uploaded then. */
async function answerUpload(clocks: unknown[], status?: number): Promise<unknown> {
  // A read has no body, so undefined shows that the list was fetched before anything was sent. The
  // status goes to the second answer only.
  expect(await answer(clocks)).toBeUndefined()
  return answer([], status)
}

/**
 * Both add and remove start from what is on screen at that moment, so two calls in a row build on
 * each other.
 */
function signIn() {
  setWorldClockUser('ara')
  const { result } = renderHook(useWorldClocks)
  return {
    ids: () => result.current.map(({ id }) => id),
    add: (id: string) => act(() => saveWorldClocks([...result.current, clock(id)])),
    remove: (removed: string) => act(() => saveWorldClocks(result.current.filter(({ id }) => id !== removed))),
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  requests = []
  vi.stubGlobal('fetch', (address: string, { body, signal }: RequestInit) => {
    expect(address).toBe('https://server/api/v1/world-clocks')
    return new Promise((resolve, reject) => {
      requests.push({ uploaded: body && JSON.parse(String(body)).clocks, resolve })
      // Rejects on abort as the real fetch does; otherwise an upload that hangs would block the
      // queue for good.
      signal?.addEventListener('abort', reject)
    })
  })
  // The slash at the end has to go, or the address expected above would have two.
  configureWorldClockServer('https://server/', 'T')
})

afterEach(async () => {
  // The store's queue outlives a test. Uploads run in turn and are given up after 30 seconds each,
  // so this drains up to four that hang.
  await settle(120_000)
  // The next test signs in with the same tag, which the store would ignore if that user were still
  // set.
  act(() => setWorldClockUser(null))
  clearToasts()
  vi.useRealTimers()
})

test('what is no clock is not shown, and goes back as it came, as do unknown fields', async () => {
  const board = signIn()
  const foreign = [null, { ...clock('a'), label: 7, note: '3층' }, { id: 'x' }]
  await answer(foreign)
  expect(board.ids()).toEqual(['a'])
  board.add('b')
  // The two clocks come first, then null is put back at index 0 and the entry without a zone at
  // index 2: null, a, x, b.
  expect(await answerUpload(foreign)).toEqual([...foreign, clock('b')])
})

test('an empty list on the server brings the default clocks back, and uploads nothing', async () => {
  localStorage.setItem('parlora.world-clocks.shared.v1', JSON.stringify([clock('copy')]))
  const board = signIn()
  expect(board.ids()).toEqual(['copy'])
  await answer([])
  // The defaults are shown and kept on this device, but no request follows.
  expect([board.ids(), requests]).toEqual([['kr', 'us-ga', 'pl'], []])
})

test.each(['a save', 'an upload', 'a change of user'])('an answer that was overtaken by %s is dropped', async (overtaker) => {
  const board = signIn()
  await answer([clock('a')])
  // This has to start before the refresh, which notes at its own start whether uploads are open.
  // The other two cases come after it.
  if (overtaker === 'an upload') board.add('b')
  await settle()
  void refreshWorldClocks()
  if (overtaker === 'a save') board.add('b')
  if (overtaker === 'a change of user') act(() => setWorldClockUser(null))
  const shown = board.ids()

  if (overtaker === 'an upload') await answerUpload([clock('a')])
  await answer([clock('stale')])
  expect(board.ids()).toEqual(shown)
})

test('uploads go one after the other; what hangs or is refused is told, stays on screen and goes along with the next', async () => {
  const board = signIn()
  await answer([clock('a')])
  board.add('b')
  board.add('c')
  await answer([clock('a')])
  await settle(29_999)
  // The first upload holds only its own change, though c is already saved. Taking the request out
  // unanswered leaves it hanging until the limit.
  expect(requests.splice(0).map(({ uploaded }) => uploaded)).toEqual([['a', 'b'].map(clock)])
  await settle(1)
  expect(getToasts()).toMatchObject([{ level: 'error', count: 1 }])
  // The change that timed out is still unsent, so b goes along with c.
  expect(await answerUpload([clock('a')], 500)).toEqual(['a', 'b', 'c'].map(clock))
  expect(getToasts()).toMatchObject([{ level: 'error', count: 2 }])
  expect(board.ids()).toEqual(['a', 'b', 'c'])
  board.remove('a')
  expect(await answerUpload([clock('a')])).toEqual(['b', 'c'].map(clock))
})

test.each([
  ['before the first answer', 503],
  ['later', 200],
])('a save %s leaves what colleagues have registered since, and a removed region can be brought back', async (_, status) => {
  // With 503 the defaults stay on screen, with 200 the same three ids come from the server. Either
  // way kr and us-ga, which are gone from the server by the time of the save, don't return with
  // it.
  const board = signIn()
  await answer(['kr', 'us-ga', 'pl'].map(clock), status)
  board.add('mine')
  expect(await answerUpload(['theirs', 'pl'].map(clock))).toEqual(['theirs', 'pl', 'mine'].map(clock))
  expect(board.ids()).toEqual(['theirs', 'pl', 'mine'])

  act(() => removeWorldClocks(['pl'], '폴란드'))
  expect(await answerUpload(['theirs', 'pl', 'mine'].map(clock))).toEqual(['theirs', 'mine'].map(clock))
  act(() => getToasts()[0]?.action?.onClick())
  // Undo merges into the current list: pl returns to its place after theirs, and new stays.
  expect(await answerUpload(['theirs', 'mine', 'new'].map(clock))).toEqual(['theirs', 'pl', 'mine', 'new'].map(clock))
})

test("a server without a list leaves this device's alone, and gets it whole with the first save", async () => {
  localStorage.setItem('parlora.world-clocks.shared.v1', JSON.stringify([clock('copy')]))
  const board = signIn()
  await answer([], 404)
  expect(board.ids()).toEqual(['copy'])
  board.add('mine')
  await answer([], 404)
  // A 404 means no list yet, unlike an empty one, so the upload is the whole list as saved and not
  // a change to the defaults.
  expect(await answer()).toEqual(['copy', 'mine'].map(clock))
})

test('a save uploads nothing while the list cannot be fetched', async () => {
  const board = signIn()
  await answer([], 503)
  board.add('mine')
  await answer([], 503)
  // The failed refresh was silent; the one toast is for the save, which stops after its read.
  expect([requests, getToasts().length, board.ids()]).toEqual([[], 1, ['kr', 'us-ga', 'pl', 'mine']])
})

test('without a server a save is kept on this device, silently', async () => {
  configureWorldClockServer()
  signIn().add('mine')
  await settle()
  // Signing in again reads the device's copy only if the user has changed in between.
  act(() => setWorldClockUser(null))
  expect([signIn().ids().at(-1), requests, getToasts()]).toEqual(['mine', [], []])
})
