import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PeerConnection } from './peer-connection'
import { preferOpus } from './prefer-opus'
import { standInMedia, standInMicrophone } from './testing/stand-in-media'

let connections: ReturnType<typeof standInMedia>
let heard: unknown[]

beforeEach(() => {
  vi.useFakeTimers()
  connections = standInMedia()
  heard = []
})
afterEach(() => void vi.useRealTimers())

/**
 * Takes the first connection in the list, so a test that makes a second link must empty the list
 * before it calls this again.
 */
function connect(isCaller: boolean) {
  const link = new PeerConnection({ iceServers: [], isCaller })
    .on('ice-restart', ({ attempt }) => heard.push(attempt))
    .on('restart-needed', (reason) => heard.push(reason))
    .on('local-sdp', ({ sdp }) => heard.push(sdp))
    .on('failed-permanent', () => heard.push('given up'))
  const [remote] = connections
  if (!remote) throw new Error('No connection was made.')
  const become = async (...states: string[]) => {
    for (const state of states) {
      remote.become(state)
      // Moving the clock by zero lets the promises behind an offer finish before the next state
      // comes; otherwise attempts and offers would mix in heard.
      await vi.advanceTimersByTimeAsync(0)
    }
  }
  return { link, remote, become }
}

test('a lost link is restarted three times, counted anew once it has stood', async () => {
  const { become } = connect(true)
  await become('failed', 'failed', 'connected', 'failed', 'failed', 'failed', 'failed')
  // 'connected' sets the count back, so the second loss begins at 1 again. Its fourth 'failed'
  // finds three attempts used and gives up.
  expect(heard).toEqual([1, 'offer', 2, 'offer', 1, 'offer', 2, 'offer', 3, 'offer', 'given up'])
})

test('a link that stays lost without a further event is given up as well', async () => {
  const { become } = connect(false)
  await become('failed')
  // The event itself makes attempt 1; the repeating timer makes 2 at 5 s and 3 at 10 s, and gives
  // up at 15 s. Giving up must also end that timer.
  await vi.advanceTimersByTimeAsync(3 * PeerConnection.DISCONNECTED_GRACE_MS)
  expect(heard).toEqual([1, 'failed', 2, 'failed', 3, 'failed', 'given up'])
  expect(vi.getTimerCount()).toBe(0)
})

test('who does not call asks for the restart; a caller without an answer sends its open offer again, and gives up in time', async () => {
  const callee = connect(false)
  await callee.become('failed')
  await callee.link.onRemoteRestartRequest()
  expect(heard).toEqual([1, 'failed'])

  connections.length = 0
  heard = []
  const caller = connect(true)
  await caller.become('failed')
  caller.remote.signalingState = 'have-local-offer'
  caller.remote.localDescription = { type: 'offer', sdp: 'with candidates' }
  await caller.link.onRemoteRestartRequest()
  // The request was attempt 2. The first 'failed' here is attempt 3 and the next one gives up, so
  // an offer without an answer doesn't keep the count from running out.
  await caller.become('failed', 'failed')
  expect(heard).toEqual([1, 'offer', 2, 'with candidates', 3, 'with candidates', 'given up'])
})

test('a restart that the other side asked for while the link stood takes nothing from its next loss', async () => {
  const { link, become } = connect(true)
  await become('connected')
  await link.onRemoteRestartRequest()
  // The link stood all along, so no state event sets the count back; the answer has to do it.
  await link.applyAnswer({ type: 'answer', sdp: 'answer' })
  await become('failed', 'failed', 'failed', 'failed')
  expect(heard).toEqual([1, 'offer', 1, 'offer', 2, 'offer', 3, 'offer', 'given up'])
})

test('a short interruption is waited out', async () => {
  const { become } = connect(false)
  await become('disconnected')
  // One millisecond before the wait is over, so 'connected' must cancel the timer.
  await vi.advanceTimersByTimeAsync(PeerConnection.DISCONNECTED_GRACE_MS - 1)
  await become('connected')
  await vi.advanceTimersByTimeAsync(PeerConnection.DISCONNECTED_GRACE_MS)
  expect(heard).toEqual([])
  await become('disconnected')
  await vi.advanceTimersByTimeAsync(PeerConnection.DISCONNECTED_GRACE_MS)
  expect(heard).toEqual([1, 'disconnected-grace-expired'])
})

test.each([
  ['stops what it sent, when that is its own', true, 'ended'],
  ['leaves the microphone to its owner', false, 'live'],
])('%s', async (_, ownsLocalTracks, readyState) => {
  const link = new PeerConnection({ iceServers: [], isCaller: false, ownsLocalTracks })
  const [first, second] = [standInMicrophone(), standInMicrophone()]
  await link.startAsCallee(first.stream)
  await link.replaceMic(second.stream)
  expect(connections[0]?.sent[0]?.track).toBe(second.track)
  link.close()
  // replaceMic decides the fate of the first track and close that of the second. The timer count
  // shows that close also ended the statistics polling.
  expect([first.track.readyState, second.track.readyState, vi.getTimerCount()]).toEqual([readyState, readyState, 0])
})

test.each([
  ['Opus comes first', 'm=audio 9 X 0 111 8\r\na=rtpmap:111 OPUS/48000/2', 'm=audio 9 X 111 0 8\r\na=rtpmap:111 OPUS/48000/2'],
  ['without Opus', 'm=audio 9 X 0 8\r\na=rtpmap:0 PCMU/8000'],
  ['without sound', 'm=video 9 X 96\r\na=rtpmap:111 opus/48000/2'],
])('the formats of a description: %s', (_, sdp, expected = sdp) => {
  expect(preferOpus(sdp)).toBe(expected)
})
