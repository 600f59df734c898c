/*
 * Runs the whole player against a faked `fetch` and a faked clock, and the queue of play events on
 * its own. Each test sets `answers` to what the server says, moves time on with `pass`, and then
 * looks at the visible image or at the events in `posted`. Images load or fail only when a test
 * fires that event. Steps of 30 seconds bring the player to its next request for the playlist, so
 * the amounts of time within a test depend on one another.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { SignagePlayEvent } from '../digital-signage/records'
import { createPlayEventQueue } from './play-events'
import { SignagePlayer } from './SignagePlayer'
import { signagePlaylistCacheKey } from './timings'

/**
 * The address is relative to the server, so the player has to add the host and the token.
 */
const item = (asset_id: string, dwell_sec = 10) => ({ asset_id, type: 'image', url: `/uploads/${asset_id}`, dwell_sec, duration_sec: null })
const playlist = (revision: string, ...items: object[]) => ({ revision, playlist_id: 'p', display: { name: '로비' }, items })

/** What the server says to each kind of request. */
let answers: { playlist: () => Response | Promise<Response>; events: () => Response | Promise<Response> }
/**
 * One inner list for each request, so that batches can be told apart.
 */
let posted: SignagePlayEvent[][]

beforeEach(() => {
  vi.useFakeTimers()
  standInApi()
  localStorage.clear()
  posted = []
  answers = { playlist: () => Response.json(playlist('1', item('a'), item('b'))), events: () => new Response() }
  // Looks up `answers` at each call, so a test can change what the server says while the player
  // runs.
  vi.stubGlobal('fetch', async (address: string, { body }: { body?: string } = {}) => {
    if (address.endsWith('/playlist')) return answers.playlist()
    // Heartbeats end here with an empty answer and are not recorded.
    if (!address.endsWith('/play-events')) return new Response()
    posted.push(JSON.parse(body ?? '').events)
    return answers.events()
  })
})
afterEach(() => {
  // Unmounts while the fake clock is still in place, since the timers to be cleared belong to it.
  cleanup()
  vi.useRealTimers()
})

/**
 * The asynchronous form also lets promises settle between timers, and `act` applies the resulting
 * state before the test goes on.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * The image that is loaded ahead carries the class `hidden` and does not count.
 */
const shown = () => document.querySelector('img:not(.hidden)')
const shownAsset = () => shown()?.getAttribute('src')
const addressOf = (asset: string) => `http://server/uploads/${asset}?token=a%20token`
async function play() {
  const player = render(<SignagePlayer base="http://server" token="a token" />)
  // No time passes, but the first answer arrives and is rendered.
  await pass(0)
  return player
}

test('an answer without a list of items leaves what plays, and what is kept without one counts as nothing', async () => {
  localStorage.setItem(signagePlaylistCacheKey('a token'), '{"revision":"0"}')
  await play()
  expect(shownAsset()).toBe(addressOf('a'))
  answers.playlist = () => Response.json({ revision: '2' })
  await pass(30_000)
  expect(screen.getByText('오프라인 — 캐시 재생 중')).toBeTruthy()
  expect(shown()).not.toBeNull()
  answers.playlist = () => Response.json(playlist('1', item('c')))
  await pass(30_000)
  expect(screen.queryByText('오프라인 — 캐시 재생 중')).toBeNull()
  // Revision "1" is playing already, so its different items are not taken over.
  expect(shownAsset()).not.toBe(addressOf('c'))
})

test.each([
  ['@other.host/x', 'http://server/@other.host/x?token=a%20token'],
  ['https://cdn.example/a.png', 'https://cdn.example/a.png'],
])('media at "%s" never take the token to another host', async (url, address) => {
  answers.playlist = () => Response.json(playlist('1', { ...item('a'), url }))
  await play()
  expect(shownAsset()).toBe(address)
})

test('without a server the last playlist goes on, from the start', async () => {
  const { unmount } = await play()
  unmount()
  answers.playlist = () => Promise.reject(new TypeError('Failed to fetch'))
  await play()
  expect(shownAsset()).toBe(addressOf('a'))
  expect(screen.getByText('오프라인 — 캐시 재생 중')).toBeTruthy()
})

test('when nothing loads the player waits between tries, until something does or a new playlist cuts in', async () => {
  await play()
  const fail = () => act(() => void fireEvent.error(shown() ?? document.body))
  // The first failure of two items moves on at once. The second makes as many failures as there
  // are items, and the player waits.
  await fail()
  expect(shownAsset()).toBe(addressOf('b'))
  await fail()
  await pass(9_000)
  expect(shownAsset()).toBe(addressOf('b'))
  await pass(1_000)
  expect(shownAsset()).toBe(addressOf('a'))
  await fail()
  expect(shownAsset()).toBe(addressOf('a'))
  await pass(15_000)
  expect(shownAsset()).toBe(addressOf('b'))
  await fail()
  answers.playlist = () => Response.json(playlist('2', item('c'), item('d'), item('e')))
  // 9, 1, 15 and 5 seconds make 30, when the new list arrives. The player is at place 1, which is
  // "d" in that list.
  await pass(5_000)
  expect(shownAsset()).toBe(addressOf('d'))
  // A load sets the failures back to zero, so the failure after it moves on without a wait.
  act(() => void fireEvent.load(shown() ?? document.body))
  await fail()
  expect(shownAsset()).toBe(addressOf('e'))
})

test('a new playlist leaves what is on screen when that is still in its place, else cuts in without reporting it', async () => {
  answers.playlist = () => Response.json(playlist('1', item('a', 600), item('b')))
  const { unmount } = await play()
  const before = shown()
  answers.playlist = () => Response.json(playlist('2', item('a', 500), item('c')))
  await pass(30_000)
  // Compares the element itself: the same address in a new element would mean that the showing had
  // started again.
  expect(shown()).toBe(before)
  answers.playlist = () => Response.json(playlist('3', item('d', 500)))
  await pass(30_000)
  expect(shownAsset()).toBe(addressOf('d'))
  unmount()
  // Neither the item that was cut off nor the one on screen at the unmount leaves an event.
  expect(posted).toEqual([])
  expect(vi.getTimerCount()).toBe(0)
})

test('a new time counts from the start of what is on screen, and what has not loaded by its end was not shown', async () => {
  answers.playlist = () => Response.json(playlist('1', item('a', 600), item('b')))
  const { unmount } = await play()
  act(() => void fireEvent.load(shown() ?? document.body))
  answers.playlist = () => Response.json(playlist('2', item('a', 45), item('b')))
  // The new time arrives after 30 seconds. Counted from the start it ends at 45; counted from its
  // arrival it would end at 75.
  await pass(44_000)
  expect(shownAsset()).toBe(addressOf('a'))
  await pass(1_000)
  expect(shownAsset()).toBe(addressOf('b'))
  await pass(10_000)
  unmount()
  // "b" had its ten seconds but never loaded, so it is reported with 0.
  expect(posted.flat().map(({ duration_shown_sec }) => duration_shown_sec)).toEqual([45, 0])
})

test.each([
  [200, 0],
  [400, 0],
  [401, 20],
  [429, 20],
  [503, 20],
])('after an answer of %i, %i of 20 events wait for the next try', async (status, waiting) => {
  const sent: number[] = []
  const postPlayEvents = async (events: readonly SignagePlayEvent[]) => {
    sent.push(events.length)
    return new Response(null, { status })
  }
  const queue = createPlayEventQueue({ postPlayEvents })
  // Twenty make a full batch, so the last one starts the sending without a call of `flush`.
  for (let n = 0; n < 20; n++) queue.add({ asset_id: `${n}`, playlist_id: null, played_at: '', duration_shown_sec: 1 })
  await pass(0)
  await queue.flush()
  // The second sending takes place only if the first left something waiting.
  expect(sent).toEqual(waiting ? [20, waiting] : [20])
})

test('of what could not be sent the newest 200 are kept, in their order, and wait for the next sending', async () => {
  const batches: string[][] = []
  const postPlayEvents = async (events: readonly SignagePlayEvent[]) => {
    batches.push(events.map(({ asset_id }) => asset_id))
    throw new TypeError('Failed to fetch')
  }
  const queue = createPlayEventQueue({ postPlayEvents })
  for (let n = 1; n <= 250; n++) {
    queue.add({ asset_id: `${n}`, playlist_id: null, played_at: '', duration_shown_sec: 1 })
    // Lets the failed sending put its batch back before the next event is added.
    await pass(0)
  }
  // 250 events hold twelve full twenties. What was put back does not count towards a batch, or
  // there would be more sendings.
  expect(batches).toHaveLength(12)
  await queue.flush()
  const last = batches.at(-1)
  // 250 less the 200 that are kept leaves out 1 to 50.
  expect([last?.length, last?.[0], last?.at(-1)]).toEqual([200, '51', '250'])
})
