// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { WebCodecsStreamPlayer } from './stream-player'

/** The decoders and sockets that the player has made, newest last. */
const decoders: FakeDecoder[] = []
const sockets: FakeSocket[] = []

/**
 * Records what the player configures and decodes, but produces nothing by itself: a test calls the
 * handlers to deliver a frame or a failure, and sets the queue size by hand.
 */
class FakeDecoder {
  state = 'unconfigured'
  decodeQueueSize = 0
  configs: VideoDecoderConfig[] = []
  chunks: { type: string; data: number[]; timestamp: number }[] = []
  readonly handlers: { output(frame: unknown): void; error(failure: Error): void }
  constructor(handlers: FakeDecoder['handlers']) {
    this.handlers = handlers
    decoders.push(this)
  }
  configure(config: VideoDecoderConfig) {
    this.state = 'configured'
    this.configs.push(config)
  }
  decode(chunk: FakeDecoder['chunks'][number]) {
    this.chunks.push(chunk)
  }
  close() {
    this.state = 'closed'
  }
}

/**
 * Open from the start, so a decoded frame can make the player live without an open event. Tests
 * send bytes with receive and break the connection with end.
 */
class FakeSocket extends EventTarget {
  static OPEN = 1
  binaryType = ''
  readyState = 1
  constructor() {
    super()
    sockets.push(this)
  }
  close() {}
  receive(...bytes: number[]) {
    this.dispatchEvent(new MessageEvent('message', { data: new Uint8Array(bytes).buffer }))
  }
  end(code: number, reason = '') {
    // The player reads this when a late frame arrives, and must not find the socket open then.
    this.readyState = 3
    this.dispatchEvent(Object.assign(new Event('close'), { code, reason }))
  }
}

const onError = vi.fn<(failure: Error) => void>()
const onStats = vi.fn()
const onFirstFrame = vi.fn()
const onStatus = vi.fn()
const errors = () => onError.mock.calls.map(([{ message }]) => message)

function play(codec = 'h264') {
  const canvas = document.createElement('canvas')
  const drawImage = vi.fn()
  vi.spyOn(canvas, 'getContext').mockReturnValue({ drawImage } as never)
  const player = new WebCodecsStreamPlayer({ canvas, wsUrl: 'ws://host/live', codec, onError, onStats, onFirstFrame, onStatus })
  return { player, drawImage }
}
/**
 * The newest one, because the player replaces its socket after a loss and its decoder after a
 * failure.
 */
const socket = () => sockets.at(-1) as FakeSocket
const decoder = () => decoders.at(-1) as FakeDecoder
const frame = () => ({ displayWidth: 4, displayHeight: 2, close: vi.fn() })

const code = [0, 0, 1]
/**
 * 0x67 & 0x1f is 7, a parameter set; the three bytes after it become the "640028" of the codec
 * string.
 */
const sps = [...code, 0x67, 0x64, 0x00, 0x28]
const pps = [...code, 0x68, 0xee]
const idr = [...code, 0x65, 0x88, 1]
/**
 * 0x41 & 0x1f is 1, a slice. The top bit of 0x9a is set, so it begins a new picture, as 0x88 does
 * for the key picture.
 */
const slice = [...code, 0x41, 0x9a, 2]
/** Each unit of a chunk by its first byte. */
const headers = (data: number[]) => data.flatMap((byte, at) => (data.slice(at - 4, at).join() === '0,0,0,1' ? [byte.toString(16)] : []))
const chunks = () => decoder().chunks.map(({ type, data }) => `${type} ${headers([...data]).join(' ')}`)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('VideoDecoder', FakeDecoder)
  vi.stubGlobal('WebSocket', FakeSocket)
  vi.stubGlobal(
    'EncodedVideoChunk',
    class {
      constructor(init: object) {
        Object.assign(this, init)
      }
    },
  )
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
})
// The mocks and lists are shared by the tests, which count calls and sockets from zero.
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
  decoders.length = 0
  sockets.length = 0
})

test('a stream that is entered in its middle is decoded from its next parameter sets on', () => {
  play()
  // The two 9s come before any start code and are dropped. The first two slices have no key
  // picture before them and go too. The lone 0 makes the next start code four bytes long, and the
  // closing 0x09 unit completes the last slice.
  socket().receive(9, 9, ...slice, ...slice, 0, ...sps, ...pps, ...idr, ...slice, ...code, 0x09)
  expect(decoder().configs).toEqual([{ codec: 'avc1.640028', optimizeForLatency: true, hardwareAcceleration: 'prefer-hardware' }])
  expect(chunks()).toEqual(['key 67 68 65', 'delta 41'])
  // Only pictures that reach the decoder advance the clock, by 40 ms each.
  expect(decoder().chunks.map(({ timestamp }) => timestamp)).toEqual([40_000, 80_000])
})

test('a picture is sent with all its slices, wherever the messages end, and only once it is complete', () => {
  play()
  // The top bit of 0x12 is clear, which marks a slice of the picture already begun.
  const further = (header: number) => [...code, header, 0x12, 3]
  const stream = [...sps, ...pps, ...idr, ...further(0x65), ...further(0x65), ...slice, ...further(0x41)]
  for (const byte of stream) socket().receive(byte)
  expect(chunks()).toEqual(['key 67 68 65 65 65'])
  // The header alone leaves open whether this slice begins a picture, so the one before it is held
  // back until 0x9a answers that.
  socket().receive(...code, 0x41)
  expect(chunks()).toHaveLength(1)
  socket().receive(0x9a)
  expect(chunks()).toEqual(['key 67 68 65 65 65', 'delta 41 41'])
})

test('a decoder that cannot keep up is spared pictures until the next key picture, so that the view stays live', () => {
  play()
  // The 0x09 unit completes the picture at once, so each call is judged by the queue size set just
  // before it.
  const show = (...units: number[]) => socket().receive(...units, ...code, 0x09)
  // Far above the limit of 25, but no frame has come out yet, so this backlog is not held against
  // the decoder.
  decoder().decodeQueueSize = 40
  show(...sps, ...pps, ...idr)
  decoder().handlers.output(frame())
  decoder().decodeQueueSize = 30
  show(...slice)
  expect(chunks(), 'It catches up by itself').toHaveLength(2)
  // 31 after 30: the queue is over the limit and no longer shrinks, so skipping begins.
  decoder().decodeQueueSize = 31
  show(...slice)
  // 25 still counts as behind, so even this key picture is skipped. The slice after it is skipped
  // with an empty queue, because it needs the key picture that was left out.
  decoder().decodeQueueSize = 25
  show(...idr)
  decoder().decodeQueueSize = 0
  show(...slice)
  expect(chunks()).toHaveLength(2)
  show(...idr)
  show(...slice)
  expect(chunks().map((chunk) => chunk.split(' ')[0])).toEqual(['key', 'delta', 'key', 'delta'])
})

test('H.265 waits for its third parameter set, and for the byte after its longer header', () => {
  play('h265')
  // The type sits above the lowest bit of the first byte: 19 << 1 is 0x26, a key picture, and 32
  // << 1 is 0x40, the third parameter set.
  const unit = (type: number, ...rest: number[]) => [...code, type << 1, 1, ...rest]
  // The first key picture is dropped, as type 32 has not come yet. The last slice ends after its
  // two header bytes, so the picture before it can't be closed until 0x80 arrives.
  socket().receive(...unit(33, 5), ...unit(34, 5), ...unit(19, 0x80), ...unit(32, 5), ...unit(19, 0x80), ...unit(19, 0x10), ...unit(1))
  expect(chunks()).toEqual([])
  socket().receive(0x80, ...code, 0x46, 1)
  expect(decoder().configs[0]?.codec).toBe('hvc1.1.6.L123.B0')
  expect(chunks()).toEqual(['key 40 26 26', 'delta 2'])
})

test('the preference for hardware goes with the first failure, which nobody hears of; the next is told', () => {
  play()
  const picture = [...sps, ...pps, ...idr]
  socket().receive(...picture, ...slice)
  decoder().handlers.error(new Error('Unsupported configuration'))
  expect(errors()).toEqual([])
  socket().receive(...picture, ...slice)
  // This is the second decoder, made after the failure, so its list holds only the configuration
  // without the preference.
  expect(decoder().configs).toEqual([{ codec: 'avc1.640028', optimizeForLatency: true }])
  decoder().handlers.error(new Error('Decoding error'))
  expect(errors()).toEqual(['디코더 오류: Decoding error'])
})

test('a paused canvas keeps its picture while the frames are still counted', () => {
  const { player, drawImage } = play()
  const first = frame()
  decoder().handlers.output(first)
  player.setPaused(true)
  const hidden = frame()
  decoder().handlers.output(hidden)
  expect(drawImage.mock.calls).toEqual([[first, 0, 0]])
  expect(hidden.close).toHaveBeenCalled()
  expect(onFirstFrame).toHaveBeenCalledOnce()
  // 64 × 4096 bytes × 8 / 1024 gives the 2048 kbps below; sevens contain no start code, so no
  // picture comes of them.
  for (let part = 0; part < 64; part++) socket().receive(...new Array(4096).fill(7))
  vi.advanceTimersByTime(1000)
  expect(onStats).toHaveBeenLastCalledWith({ kbps: 2048, fps: 2, decoded: 2 })
})

test('a lost connection comes back after a second each time; a stream that the host has ended does not', () => {
  const { player } = play()
  // The number of sockets after each return, the first having been made by play.
  for (const count of [2, 3]) {
    decoder().handlers.output(frame())
    socket().end(1006)
    decoder().handlers.output(frame())
    expect(onStatus.mock.calls.flat(), 'A picture that was still being decoded is not live').toEqual(['live', 'connecting'])
    onStatus.mockClear()
    vi.advanceTimersByTime(1000)
    expect(sockets).toHaveLength(count)
  }
  decoder().handlers.output(frame())
  socket().end(4000, '401 Unauthorized')
  decoder().handlers.output(frame())
  expect(onStatus.mock.calls.flat()).toEqual(['live', 'ended'])
  vi.advanceTimersByTime(5000)
  expect(sockets).toHaveLength(3)
  expect(errors()).toEqual(['ffmpeg 종료: 401 Unauthorized'])

  player.destroy()
  onStats.mockClear()
  vi.advanceTimersByTime(5000)
  expect(onStats).not.toHaveBeenCalled()
  // The statistics interval would still be counted here if destroy left it running.
  expect(vi.getTimerCount()).toBe(0)
})
