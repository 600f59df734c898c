export interface RecordingResult {
  blob: Blob
  mime: string
  /** Whole seconds. */
  durationSec: number
  bytes: number
}

interface CallRecorderOptions {
  audioBitsPerSecond?: number
  maxBytes?: number
  /** The recording has reached its largest size and ends. */
  onLimit?: () => void
}

interface Source {
  stream: MediaStream
  /** Once it is part of the mix. */
  input?: MediaStreamAudioSourceNode
}

const mimes = ['audio/webm;codecs=opus', 'audio/webm', 'audio/ogg;codecs=opus']
const sliceMs = 1000

const pickRecordingMime = () => mimes.find(isSupported) ?? 'audio/webm'

function isSupported(mime: string): boolean {
  try {
    return MediaRecorder.isTypeSupported(mime)
  } catch {
    return false
  }
}

/** Mixes everybody's voice into one recording. It records once. */
export class CallRecorder {
  private readonly audioBitsPerSecond: number
  private readonly maxBytes: number
  private readonly onLimit: (() => void) | undefined
  private readonly mime = pickRecordingMime()
  private readonly sources = new Map<string, Source>()
  private context: AudioContext | undefined
  private destination: MediaStreamAudioDestinationNode | undefined
  private recorder: MediaRecorder | undefined
  private chunks: Blob[] = []
  private bytes = 0
  private startedAt = 0
  /** When it was asked to stop. The recorder may take a while to say that it has. */
  private stoppedAt: number | undefined
  private stopped = false
  private waiting: ((result: RecordingResult) => void)[] = []
  private lastResult: RecordingResult | undefined

  constructor({ audioBitsPerSecond = 64_000, maxBytes = 500 * 1024 * 1024, onLimit }: CallRecorderOptions = {}) {
    this.audioBitsPerSecond = audioBitsPerSecond
    this.maxBytes = maxBytes
    this.onLimit = onLimit
  }

  get isRecording(): boolean {
    return this.recorder?.state === 'recording'
  }

  start(): void {
    if (this.context || this.stopped) return
    this.context = new AudioContext()
    this.destination = this.context.createMediaStreamDestination()
    for (const source of this.sources.values()) this.connect(source)
    this.recorder = new MediaRecorder(this.destination.stream, { mimeType: this.mime, audioBitsPerSecond: this.audioBitsPerSecond })
    this.recorder.ondataavailable = ({ data }) => this.keep(data)
    this.recorder.onstop = () => this.finalise()
    this.recorder.start(sliceMs)
    this.startedAt = Date.now()
  }

  /** Another stream under the same key takes the place of the one before. */
  addStream(key: string, stream: MediaStream): void {
    if (stream.getAudioTracks().length === 0 || this.sources.get(key)?.stream === stream) return
    this.removeStream(key)
    const source: Source = { stream }
    this.sources.set(key, source)
    this.connect(source)
  }

  removeStream(key: string): void {
    this.sources.get(key)?.input?.disconnect()
    this.sources.delete(key)
  }

  /** Everybody who asks gets the same recording. */
  stop(): Promise<RecordingResult> {
    if (this.lastResult) return Promise.resolve(this.lastResult)
    const result = new Promise<RecordingResult>((resolve) => this.waiting.push(resolve))
    if (this.stopped) return result
    this.stopped = true
    this.stoppedAt = Date.now()
    // The last piece of sound comes before the recorder says that it has stopped.
    if (this.recorder && this.recorder.state !== 'inactive') this.recorder.stop()
    else this.finalise()
    return result
  }

  private connect(source: Source): void {
    if (!this.context || !this.destination) return
    try {
      source.input = this.context.createMediaStreamSource(source.stream)
      source.input.connect(this.destination)
    } catch {
      // The others are recorded all the same.
    }
  }

  private keep(data: Blob): void {
    if (data.size === 0) return
    this.chunks.push(data)
    this.bytes += data.size
    if (this.bytes < this.maxBytes || this.stopped) return
    this.onLimit?.()
    void this.stop()
  }

  /** Also runs when the browser itself ends the recording. */
  private finalise(): void {
    if (this.lastResult) return
    this.stopped = true
    const blob = new Blob(this.chunks, { type: this.mime })
    const durationSec = this.startedAt ? Math.round(((this.stoppedAt ?? Date.now()) - this.startedAt) / 1000) : 0
    this.lastResult = { blob, mime: this.mime, durationSec, bytes: blob.size }
    this.chunks = []
    for (const key of [...this.sources.keys()]) this.removeStream(key)
    this.destination?.disconnect()
    this.context?.close().catch(() => undefined)
    for (const resolve of this.waiting) resolve(this.lastResult)
    this.waiting = []
  }
}
