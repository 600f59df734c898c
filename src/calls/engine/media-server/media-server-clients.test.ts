import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInCapture, standInMedia } from '../testing/stand-in-media'
import { receivedVideoStats, sampleReceivedVideo } from './video-stats'
import { WhepReceiver } from './whep-receiver'
import { WhipPublisher } from './whip-publisher'

let connections: ReturnType<typeof standInMedia>
beforeEach(() => {
  vi.useFakeTimers()
  connections = standInMedia()
})
afterEach(() => void vi.useRealTimers())

/**
 * Even an advance of 0 ms runs the promise steps that are due, which takes a client as far as it
 * gets without time passing.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const callbacks = () => ({ onConnected: vi.fn(), onError: vi.fn() })

test('a client that is ended while it connects takes no answer and says nothing', async () => {
  let answer = (_answer: { sdp: string; location: string }) => {}
  // The exchange stays open until the test calls `answer`, so `destroy` falls in the middle of
  // `start`.
  const exchange = () => new Promise<{ sdp: string; location: string }>((resolve) => (answer = resolve))
  const { onConnected, onError } = callbacks()
  const receiver = new WhepReceiver({ url: 'here', exchange, onStream: vi.fn(), onConnected, onError })
  await settle()
  await receiver.destroy()
  answer({ sdp: 'answer', location: '' })
  await settle()
  // The handler is still attached, but `followState` reports nothing once the client is destroyed.
  connections[0]?.become('failed')
  expect([connections[0]?.taken, onConnected.mock.calls, onError.mock.calls, vi.getTimerCount()]).toEqual([[], [], [], 0])
})

// The failures come from three places: `exchange` rejects, `start` itself refuses an empty SDP,
// and applying the answer throws. All end in the same catch, so the owner hears of each once.
test.each([
  ['the server refuses', async () => Promise.reject(new Error('403')), '403'],
  ['the answer is empty', async () => ({ sdp: '', location: '' }), 'WHIP answer SDP 없음'],
  ['the answer is broken', async () => ({ sdp: 'broken', location: '' }), 'unreadable'],
])('when %s, the owner hears why', async (_, exchange, reason) => {
  const { onError } = callbacks()
  new WhipPublisher({ stream: standInCapture().stream, url: 'here', exchange, onError })
  await settle()
  expect(onError.mock.calls).toEqual([[expect.objectContaining({ message: reason })]])
})

test('a level never enlarges the picture, nor starves it', async () => {
  const exchange = async () => ({ sdp: 'answer', location: '' })
  const publisher = new WhipPublisher({ stream: standInCapture().stream, url: 'here', exchange })
  await settle()
  const applied = vi.fn(async () => undefined)
  Object.assign(connections[0]?.sent[0] ?? {}, { setParameters: applied })
  await publisher.applyAdaptiveLevel({ scaleResolutionDownBy: 0.5, maxFramerate: 12, maxBitrateKbps: 50, label: '' })
  // A scale of 0.5 would double the picture and is raised to 1. 50 kbps are 50,000 bits per
  // second, below the floor of 100,000. The frame rate passes unchanged.
  expect(applied).toHaveBeenCalledWith({ encodings: [{ scaleResolutionDownBy: 1, maxFramerate: 12, maxBitrate: 100_000 }] })
})

test('measurements are rates since the last one', () => {
  // 125 bytes per millisecond make 1000 kbps. The audio entry comes last, so its single byte would
  // replace the video's count if it were not filtered out.
  const sample = (at: number, framesDecoded: number, framesDropped: number, totalDecodeTime: number) =>
    sampleReceivedVideo(
      [
        { type: 'inbound-rtp', kind: 'video', bytesReceived: at * 125, framesDecoded, framesDropped, totalDecodeTime, frameWidth: 1920 },
        { type: 'inbound-rtp', kind: 'audio', bytesReceived: 1 },
      ],
      at,
    )
  // Over 2 seconds, 116 more decoded frames are 58 per second, 4 of 120 frames were dropped, and
  // 0.58 seconds of decoding over 116 frames are 5 ms each. No height was given, so it stays 0.
  expect(receivedVideoStats(sample(1000, 100, 5, 1), sample(3000, 216, 9, 1.58))).toEqual({
    kbps: 1000,
    fps: 58,
    w: 1920,
    h: 0,
    dropRate: 4 / 120,
    decodeMs: expect.closeTo(5),
    freezes: 0,
  })
})
