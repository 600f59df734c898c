import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInCapture, standInMedia } from '~/calls/engine/testing/stand-in-media'
import type { ReceivedSignal, Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ScreenShareSession, screenInviteTimeoutMs } from './screen-share-session'

let sent: Signal[]
let connections: ReturnType<typeof standInMedia>
const ended = vi.fn()

beforeEach(() => {
  // Comes before any session starts, so that the invitation's timeout is a fake timer which the
  // tests can advance and count.
  vi.useFakeTimers()
  sent = []
  ended.mockClear()
  connections = standInMedia()
  standInApi({
    voiceCall: { getIceServers: async () => ({ ice_servers: [] }) },
    screenShare: { sendSignal: async (signal: Signal) => ({ ok: Boolean(sent.push(signal)) }) },
  })
})
// The timers are counted before the real ones return, because the count covers fake timers only.
afterEach(() => {
  expect(listenerCount(api.screenShare.onSignal), 'an ended session hears nothing').toBe(0)
  expect(vi.getTimerCount(), 'an ended session has no timer').toBe(0)
  vi.useRealTimers()
})

const types = () => sent.map(({ type }) => type)
/**
 * Advancing by 0 ms lets waiting promises run without bringing the invitation's timeout nearer.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)

/**
 * Fills in the call and the expected viewer, so a test names only what matters to it; fields in
 * `signal` override these.
 */
async function hear(signal: Partial<ReceivedSignal>) {
  emit(api.screenShare.onSignal, { type: '', call_id: 'c', from_device_id: 'viewer', ...signal })
  await settle()
}

/**
 * Returns with the invitation sent and its timeout still running.
 */
async function invite() {
  const { stream, track } = standInCapture()
  const options = {
    call_id: 'c',
    role: 'sender',
    target: { to_device_id: 'viewer' },
    target_kind: 'broadcast',
    localStream: stream,
  } as const
  const session = new ScreenShareSession(options)
  session.on('ended', ended)
  void session.startAsSender()
  await settle()
  return { session, track }
}

const accepted = { type: 'screen:answer', accepted: true, sdp_answer: { type: 'answer', sdp: 'answer' } }

test('candidates that overtake the answer are added after it, in their order; only the first answer counts', async () => {
  // The null candidate and the answer from another device are both ignored, so nothing is taken
  // until the viewer's own answer. The refusal that follows comes too late to count.
  const { session, track } = await invite()
  await hear({ type: 'screen:ice', candidate: { candidate: 'one' } })
  await hear({ type: 'screen:ice', candidate: null })
  await hear({ type: 'screen:ice', candidate: { candidate: 'two' } })
  await hear({ ...accepted, from_device_id: 'somebody else' })
  expect(connections[0]?.taken).toEqual([])
  await hear(accepted)
  await hear({ type: 'screen:answer', accepted: false })
  expect(connections[0]?.taken).toEqual(['answer', 'one', 'two'])

  connections[0]?.become('connected')
  expect(session.getStatus()).toBe('active')
  await hear({ type: 'screen:end' })
  expect(ended.mock.lastCall).toEqual([{ reason: 'normal', debug: 'remote-ended' }])
  expect(track.readyState).toBe('ended')
})

test('an invitation is repeated while it is open, withdrawn after half a minute, and then over', async () => {
  const { session } = await invite()
  expect(await session.reannounceInvite()).toBe(true)
  await vi.advanceTimersByTimeAsync(screenInviteTimeoutMs)
  expect(types()).toEqual(['screen:invite', 'screen:invite', 'screen:cancel'])
  expect(ended.mock.lastCall).toEqual([{ reason: 'timeout', debug: 'invite-timeout' }])
  expect(await session.reannounceInvite()).toBe(false)
})

// A reason given by the viewer is passed on, as with 'busy'. An unreadable and a missing answer
// both end as 'failed'.
test.each([
  ['refuses', { type: 'screen:answer', accepted: false, reason: 'busy' }, 'busy'],
  ['answers with something unreadable', { ...accepted, sdp_answer: { type: 'answer', sdp: 'broken' } }, 'failed'],
  ['accepts without an answer', { type: 'screen:answer', accepted: true }, 'failed'],
  ['is offline', { type: 'screen:offline' }, 'offline'],
])('a viewer who %s ends this link', async (_what, signal, reason) => {
  await invite()
  await hear(signal)
  expect(ended.mock.lastCall).toEqual([expect.objectContaining({ reason })])
})

test('a session that ends before it has a connection makes none, and stops its picture', async () => {
  const { stream, track } = standInCapture()
  const session = new ScreenShareSession({
    call_id: 'c',
    role: 'sender',
    target: { to_device_id: 'viewer' },
    target_kind: 'broadcast',
    localStream: stream,
  })
  // Not awaited, so that stop comes while the ICE servers are still being fetched. The status is
  // already 'inviting' by then, which is why a cancel goes out and not an end.
  const starting = session.startAsSender()
  session.stop()
  await starting
  expect(types()).toEqual(['screen:cancel'])
  expect(connections).toHaveLength(0)
  expect(track.readyState).toBe('ended')
})
