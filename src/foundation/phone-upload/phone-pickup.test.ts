/*
 * Drives a phone pickup with fake timers and a stubbed fetch, so that polls happen only when a
 * test moves the clock. The variables poll and create hold the server's current answers, and tests
 * replace them midway to play a new file, a lost connection or an expired session. What the pickup
 * hands over is gathered as a list of urls, which the tests compare with its state.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { announceUserChange } from '../store/user-change'
import { createPhonePickup, type PhoneFile } from './phone-pickup'

vi.mock('qrcode', () => ({ toDataURL: async (text: string) => `data:${text}` }))

const photo = { url: '/uploads/a.jpg', name: 'a.jpg', mime: 'image/jpeg', size: 9 }
const receipt = { url: '/uploads/b.jpg', name: 'b.jpg', mime: 'image/jpeg', size: 9 }

/** What the server answers to a poll, and to the opening of a session. */
let poll: () => Response | Promise<Response>
let create: () => Response
/**
 * Numbers the tokens s1, s2 and so on, which lets a test tell a renewed session from the first.
 */
let sessions = 0

beforeEach(() => {
  vi.useFakeTimers()
  sessions = 0
  // The expiry time lies long in the past, yet files are collected: the pickup ends on the
  // server's 410, not by its own clock.
  create = () => Response.json({ token: `s${++sessions}`, mobile_url: 'https://talk.example/p', expires_at: 1 })
  poll = () => Response.json({ files: [photo] })
  standInApi({ getSettings: async () => ({ server_url: 'https://talk.example', client_token: 'T' }) })
  // An address that doesn't end in /create counts as a poll.
  vi.stubGlobal('fetch', async (address: string) => (address.endsWith('/create') ? create() : poll()))
})
afterEach(() => void vi.useRealTimers())

function openPickup() {
  const pickup = createPhonePickup()
  const arrived: string[] = []
  const onFile = ({ url }: PhoneFile) => void arrived.push(url)
  const opened = pickup.open({ mode: 'image', onFile })
  return { pickup, arrived, opened }
}

/**
 * One polling interval. The async form also lets the promises of that round settle.
 */
const nextPoll = () => vi.advanceTimersByTimeAsync(3000)

it('hands each file over once, and again when a new code was made', async () => {
  const { pickup, arrived, opened } = openPickup()
  await opened
  await nextPoll()
  poll = () => Response.json({ files: [photo, receipt] })
  await nextPoll()
  expect(arrived).toEqual([photo.url, receipt.url])
  pickup.renew()
  await nextPoll()
  expect(pickup.getState()).toMatchObject({ session: { token: 's2' }, files: [photo, receipt] })
  // Two files in the first session and the same two in the second make 4, since renewing starts
  // with an empty list.
  expect(arrived).toHaveLength(4)
})

it('goes on after a failed poll, and says when the session has expired', async () => {
  const { pickup, arrived, opened } = openPickup()
  await opened
  poll = () => Promise.reject(new Error('offline'))
  await nextPoll()
  expect(pickup.getState().error).toBeNull()
  poll = () => new Response('', { status: 410 })
  await nextPoll()
  expect(pickup.getState()).toMatchObject({ error: '세션 만료 — 다시 생성하세요', session: { token: 's1' } })
  expect(pickup.isCollecting()).toBe(false)
  // The server would have a file again, but the 410 has stopped the interval, so nobody asks.
  poll = () => Response.json({ files: [photo] })
  await nextPoll()
  expect(arrived).toEqual([])
})

it('says why there is no session', async () => {
  create = () => new Response('', { status: 503 })
  const { pickup, opened } = openPickup()
  await opened
  expect(pickup.getState()).toEqual({ session: null, files: [], error: 'HTTP 503' })
})

it.each([
  ['close', [photo.url, receipt.url]],
  ['stop', [photo.url]],
] as const)('what has come since the last round, or is still on its way, after %s: %j', async (end, expected) => {
  const { pickup, arrived, opened } = openPickup()
  await opened
  await nextPoll()
  // Keeps the polls unanswered until the pickup has ended. After close there are two: the round
  // under way, whose answer is ignored, and the last request, which hands over only the receipt
  // because the photo is known.
  const answers: ((answer: Response) => void)[] = []
  poll = () => new Promise((resolve) => answers.push(resolve))
  await nextPoll()
  pickup[end]()
  // The dialog closes by its button, and then goes from the page.
  pickup.stop()
  // Gives the request that close has just made time to reach the stub, so that the loop answers it
  // too.
  await vi.advanceTimersByTimeAsync(0)
  for (const answer of answers) answer(Response.json({ files: [photo, receipt] }))
  await nextPoll()
  expect(arrived).toEqual(expected)
  expect(pickup.getState()).toMatchObject({ session: null, files: [] })
})

it('hands nothing over to the next user', async () => {
  const { pickup, arrived, opened } = openPickup()
  await opened
  // The user changes before close, so the photo that the last request brings must be dropped.
  announceUserChange()
  pickup.close()
  await nextPoll()
  expect(arrived).toEqual([])
})
