import { errorMessage } from '~/platform/bridge/errors'
import { continuesPicture, joinUnits, type UnitName, UnitSplitter, unitSyntaxOf } from './annexb'

type Bytes = Uint8Array<ArrayBuffer>

export interface StreamStats {
  kbps: number
  fps: number
  /** Frames since the start. */
  decoded: number
}

/** A lost connection comes back by itself; a stream that has ended does not. */
export type StreamStatus = 'connecting' | 'live' | 'ended'

interface StreamPlayerOptions {
  canvas: HTMLCanvasElement
  wsUrl: string
  /** "h264"; anything else is H.265. */
  codec: string
  onFirstFrame?(): void
  /** Called with each change; it begins with "connecting". */
  onStatus?(status: StreamStatus): void
  /** Once a second. */
  onStats?(stats: StreamStats): void
  onError?(failure: Error): void
}

/** With this code the host ends a stream for good; its reason says why. */
const streamEndedCode = 4000
const reconnectMs = 1000
const statsMs = 1000
/** The stream brings no times of its own. */
const frameMicroseconds = 40_000
/** So many pictures, a second of them, may wait for the decoder. With more the viewer would fall ever further behind. */
const mostWaiting = 25

declare global {
  /** The last player created, for a look from the developer console. */
  var __player: WebCodecsStreamPlayer | undefined
}

const hex = (byte = 0) => byte.toString(16).padStart(2, '0')

/** Plays a camera's H.264 or H.265 stream from a WebSocket onto a canvas, each picture as soon as it is there. */
export class WebCodecsStreamPlayer {
  private readonly options: StreamPlayerOptions
  private readonly syntax: ReturnType<typeof unitSyntaxOf>
  private readonly splitter = new UnitSplitter()
  private readonly drawing: CanvasRenderingContext2D | null
  private decoder: VideoDecoder | null = null
  private socket: WebSocket | null = null
  private readonly parameterSets: { sps?: Bytes; pps?: Bytes; vps?: Bytes } = {}
  private configured = false
  /** Chromium refuses the preference where there is no such decoder, so it goes with the first failure. */
  private prefersHardware = true
  private destroyed = false
  private status: StreamStatus = 'connecting'
  private paused = false
  /** The decoder could not keep up: nothing reaches it until a key picture finds it ready again. */
  private skipping = false
  /** How many pictures the decoder had before it when the last one came. */
  private waiting = 0

  /** The units of the picture that is being collected. */
  private group: Bytes[] = []
  private groupHasKey = false
  private groupHasSlice = false

  private timestamp = 0
  private bytesIn = 0
  private bytesInTotal = 0
  private framesOut = 0
  private decodedTotal = 0
  private firstFrameAt: number | null = null
  private statsTimer: ReturnType<typeof setInterval> | undefined
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private codecString: string | null = null
  private lastError: string | null = null
  private readonly nalCounts: Record<UnitName, number> = { sps: 0, pps: 0, vps: 0, idr: 0, slice: 0, other: 0 }
  private feedCount = 0
  private emitCount = 0
  private emitKeyCount = 0

  constructor(options: StreamPlayerOptions) {
    this.options = options
    this.syntax = unitSyntaxOf(options.codec)
    this.drawing = options.canvas.getContext('2d')
    if (!('VideoDecoder' in globalThis)) {
      this.fail('WebCodecs API 미지원 환경')
      return
    }
    this.start()
    globalThis.__player = this
  }

  /** A paused canvas keeps its picture; playing goes on with the live one. */
  setPaused(paused: boolean): void {
    this.paused = paused
  }

  isPaused(): boolean {
    return this.paused
  }

  debug() {
    return {
      ws_state: this.socket?.readyState ?? -1,
      ws_open: this.socket?.readyState === WebSocket.OPEN,
      bytes_in_total: this.bytesInTotal,
      feeds: this.feedCount,
      nals_seen: { ...this.nalCounts },
      emits: this.emitCount,
      emits_key: this.emitKeyCount,
      decoded_frames: this.decodedTotal,
      first_frame_at: this.firstFrameAt,
      configured: this.configured,
      codec_string: this.codecString,
      decoder_state: this.decoder?.state ?? 'none',
      decoder_queue: this.decoder?.decodeQueueSize ?? 0,
      last_error: this.lastError,
      buffer_size: this.splitter.size,
      group_size: this.group.length,
    }
  }

  /** No callback fires afterwards. */
  destroy(): void {
    this.destroyed = true
    clearInterval(this.statsTimer)
    clearTimeout(this.reconnectTimer)
    this.socket?.close()
    this.closeDecoder()
    if (globalThis.__player === this) globalThis.__player = undefined
  }

  private start(): void {
    this.makeDecoder()
    this.connectSocket()
    this.statsTimer = setInterval(() => this.tellStats(), statsMs)
  }

  private fail(text: string, told = text): void {
    this.lastError = text
    this.options.onError?.(new Error(told))
  }

  private changeStatus(status: StreamStatus): void {
    if (this.status === status) return
    this.status = status
    this.options.onStatus?.(status)
  }

  private closeDecoder(): void {
    if (this.decoder && this.decoder.state !== 'closed') this.decoder.close()
  }

  private makeDecoder(): void {
    this.closeDecoder()
    this.decoder = new VideoDecoder({
      output: (frame) => this.onDecodedFrame(frame),
      error: (failure) => this.onDecoderError(failure),
    })
  }

  private connectSocket(): void {
    if (this.destroyed) return
    this.socket?.close()
    const socket = new WebSocket(this.options.wsUrl)
    socket.binaryType = 'arraybuffer'
    this.socket = socket
    const isCurrent = () => !this.destroyed && this.socket === socket
    socket.addEventListener('message', ({ data }) => {
      if (isCurrent() && data instanceof ArrayBuffer) this.feed(new Uint8Array(data))
    })
    socket.addEventListener('error', () => {
      if (isCurrent()) this.fail('WebSocket 연결 오류')
    })
    socket.addEventListener('close', ({ code, reason }) => {
      if (!isCurrent()) return
      this.changeStatus(code === streamEndedCode ? 'ended' : 'connecting')
      if (code === streamEndedCode) this.fail(`ffmpeg 종료: ${reason}`)
      else this.reconnectTimer = setTimeout(() => this.connectSocket(), reconnectMs)
    })
  }

  private feed(part: Bytes): void {
    this.feedCount += 1
    this.bytesIn += part.length
    this.bytesInTotal += part.length
    for (const unit of this.splitter.push(part)) {
      this.flushBefore(unit)
      this.collect(unit)
    }
    this.flushBefore(this.splitter.begun)
  }

  /** A picture is complete when what follows its last slice is not another one of it. */
  private flushBefore(next: Bytes): void {
    if (this.groupHasSlice && continuesPicture(this.syntax, next) === false) this.flush()
  }

  private collect(unit: Bytes): void {
    const name = this.syntax.nameOf(unit[0] ?? 0)
    this.nalCounts[name] += 1
    this.group.push(unit)
    if (name === 'sps' || name === 'pps' || name === 'vps') this.parameterSets[name] = unit
    if (name === 'idr' || name === 'slice') this.groupHasSlice = true
    if (name !== 'slice' && name !== 'other') this.groupHasKey = true
  }

  private flush(): void {
    const { group, groupHasKey } = this
    this.dropGroup()
    // A new decoder begins with a key picture. Until then it need not be configured, which may fail each time.
    if (this.configured || (groupHasKey && this.canConfigure() && this.configureDecoder())) this.emit(group, groupHasKey)
  }

  private dropGroup(): void {
    this.group = []
    this.groupHasKey = false
    this.groupHasSlice = false
  }

  private canConfigure(): boolean {
    const { sps, pps, vps } = this.parameterSets
    return Boolean(sps && pps && (vps || this.options.codec === 'h264'))
  }

  private configureDecoder(): boolean {
    const { sps } = this.parameterSets
    const codec = this.options.codec === 'h264' ? `avc1.${hex(sps?.[1])}${hex(sps?.[2])}${hex(sps?.[3])}` : 'hvc1.1.6.L123.B0'
    try {
      this.decoder?.configure({
        codec,
        optimizeForLatency: true,
        ...(this.prefersHardware && { hardwareAcceleration: 'prefer-hardware' }),
      })
    } catch (failure) {
      this.fail(`configure: ${errorMessage(failure)}`, `디코더 configure 실패: ${errorMessage(failure)}`)
      return false
    }
    this.codecString = codec
    this.configured = true
    return true
  }

  private mustSkip(isKey: boolean): boolean {
    const before = this.waiting
    this.waiting = this.decoder?.decodeQueueSize ?? 0
    // What has gathered while a decoder began is soon done.
    const isBehind = this.firstFrameAt !== null && this.waiting >= mostWaiting
    return isBehind ? this.skipping || this.waiting >= before : this.skipping && !isKey
  }

  private emit(units: readonly Bytes[], isKey: boolean): void {
    this.skipping = this.mustSkip(isKey)
    if (this.skipping) return
    this.timestamp += frameMicroseconds
    this.emitCount += 1
    if (isKey) this.emitKeyCount += 1
    try {
      const chunk = new EncodedVideoChunk({ type: isKey ? 'key' : 'delta', timestamp: this.timestamp, data: joinUnits(units) })
      this.decoder?.decode(chunk)
    } catch (failure) {
      this.lastError = `decode: ${errorMessage(failure)}`
    }
  }

  private onDecodedFrame(frame: VideoFrame): void {
    const { canvas, onFirstFrame } = this.options
    if (!this.paused && !this.destroyed) {
      const { displayWidth, displayHeight } = frame
      if (canvas.width !== displayWidth) canvas.width = displayWidth
      if (canvas.height !== displayHeight) canvas.height = displayHeight
      this.drawing?.drawImage(frame, 0, 0)
    }
    frame.close()
    if (this.destroyed) return
    this.framesOut += 1
    this.decodedTotal += 1
    // The last pictures may come after the connection has gone.
    if (this.socket?.readyState === WebSocket.OPEN) this.changeStatus('live')
    if (this.firstFrameAt !== null) return
    this.firstFrameAt = performance.now()
    onFirstFrame?.()
  }

  private onDecoderError(failure: Error): void {
    if (this.destroyed) return
    console.warn('[wc] decoder.error', failure.message, { decoded: this.decodedTotal, emitted: this.emitCount })
    this.lastError = `decoder: ${failure.message}`
    this.makeDecoder()
    this.configured = false
    this.dropGroup()
    if (this.firstFrameAt !== null) return
    if (this.prefersHardware) this.prefersHardware = false
    else this.options.onError?.(new Error(`디코더 오류: ${failure.message}`))
  }

  private tellStats(): void {
    this.options.onStats?.({ kbps: Math.round((this.bytesIn * 8) / 1024), fps: this.framesOut, decoded: this.decodedTotal })
    this.bytesIn = 0
    this.framesOut = 0
  }
}
