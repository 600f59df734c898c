/*
 * Checks which requests the message members send and what they make of the answers. A stubbed
 * fetch logs each request as method and address, then replies with whatever the current answer
 * function returns as JSON. The logs and that function are shared by the tests and set anew before
 * each one, so a test that needs other data replaces answer before its call.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { messageMembers } from './messages'

vi.mock('~/platform/session/session', () => ({ initSession: async () => {}, getClientToken: () => 't', getIdentity: () => null }))

const at = Date.parse('2026-03-12T01:00:00Z')
let requests: string[]
let bodies: unknown[]
let answer: (address: URL) => unknown

beforeEach(() => {
  requests = []
  bodies = []
  answer = () => ({})
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit) => {
    const url = new URL(address)
    // Decoded for reading, so the slash in a/b and the colons of a time appear plainly here
    // although they were sent encoded.
    requests.push(`${method} ${decodeURIComponent(url.pathname.replace('/api/v1', '') + url.search)}`)
    if (body) bodies.push(JSON.parse(String(body)))
    return Response.json(answer(url))
  })
})

// A channel wins over a peer, and a null channel means the inbox. Around a moment, a limit of 5 is
// split into 3 before and 2 after.
test.each([
  [{}, ['GET /messages/inbox?limit=200']],
  [{ channel: null, dmPeer: 'kim', limit: 20 }, ['GET /messages/inbox?peer=kim&limit=20']],
  [{ channel: 'a/b', dmPeer: 'kim', beforeMs: at }, ['GET /channels/a/b/messages?before=2026-03-12T01:00:00.000Z&limit=200']],
  [{ channel: 'dev', afterMs: at, limit: 5 }, ['GET /channels/dev/messages?after=2026-03-12T01:00:00.000Z&limit=5']],
  [
    { channel: 'dev', aroundMs: at, limit: 5 },
    [
      'GET /channels/dev/messages?before=2026-03-12T01:00:00.001Z&limit=3',
      'GET /channels/dev/messages?after=2026-03-12T01:00:00.000Z&limit=2',
    ],
  ],
  [{ threadOf: 'm1', id: 'm1' }, ['GET /messages/m1/replies?limit=200']],
  [{ id: 'm1' }, []],
  [{ channel: 'dev', unreadOnly: true }, []],
])('fetchMessages %j', async (query, expected) => {
  expect(await messageMembers.fetchMessages(query)).toEqual([])
  expect(requests).toEqual(expected)
})

test('a page around a moment holds each message once, newest first', async () => {
  const record = (id: string) => ({ id, body: id, created_at: new Date(at).toISOString() })
  // With a limit of 4 each side asks for two, and b comes back on both.
  answer = ({ searchParams }) => ({ messages: (searchParams.has('after') ? ['c', 'b'] : ['b', 'a']).map(record) })
  const messages = await messageMembers.fetchMessages({ channel: 'dev', aroundMs: at, limit: 4 })
  expect(messages.map(({ id, received_at }) => [id, received_at])).toEqual([
    ['c', at],
    ['b', at],
    ['a', at],
  ])
})

test.each([
  [{}, []],
  [{ channel: null }, ['POST /messages/mark-read']],
  [{ channel: 'dev' }, ['PATCH /channels/dev/subscribe']],
  [{ channel: 'dev', id: 'm1' }, ['PATCH /channels/dev/subscribe', 'POST /messages/mark-read']],
])('markRead %j never fails', async (target, expected) => {
  // Thrown after the stub has logged the request, so the attempts stay visible although each of
  // them fails.
  answer = () => {
    throw new TypeError('offline')
  }
  expect(await messageMembers.markRead(target)).toEqual({ ok: true })
  expect(requests).toEqual(expected)
})

test('a task key carries the handoff of the server, readable in any language', async () => {
  answer = () => ({ channel: '기획', message_id: 'm1', token: 'once', exp: 1, ttl_seconds: 600 })
  const { task_key, ttl_seconds } = await messageMembers.mintBacklogTaskKey('기획', 'm1')
  expect(ttl_seconds).toBe(600)
  expect(task_key).toMatch(/^tbk1\.[\w-]+$/)
  // Skips the five characters of the prefix; the Korean channel name survives only if the text was
  // encoded as UTF-8 bytes.
  expect(JSON.parse(Buffer.from(task_key.slice(5), 'base64url').toString())).toMatchObject({ v: 1, c: '기획', m: 'm1', t: 'once', exp: 1 })
})
