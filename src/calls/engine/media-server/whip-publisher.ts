import type { Fields } from '~/platform/bridge/json-fields'
import { MediaServerClient, type MediaServerOptions } from './media-server-client'
import { type SentVideoStats, sampleSentVideo, sentVideoStats, type VideoSample } from './video-stats'

interface WhipPublisherOptions extends MediaServerOptions {
  stream: MediaStream
  /** For the video; "detail" keeps a shared screen sharp. */
  contentHint?: string
  /** Tells the server that the publication is over; it notices by itself, only later. */
  deleteResource?: (resourceUrl: string) => Promise<unknown>
  /** Once a second. */
  onStats?: (stats: SentVideoStats) => void
  /** Otherwise the tracks go on after `destroy`, and their owner stops them. */
  ownsLocalTracks?: boolean
}

/** One setting of the video encoder. */
export interface AdaptiveLevel {
  /** 1 is the full size. */
  scaleResolutionDownBy: number
  maxFramerate: number
  maxBitrateKbps: number
  /** For the sharer to read. */
  label: string
}

const leastBitrate = 100_000

/** Sends a stream to the media server. */
export class WhipPublisher extends MediaServerClient {
  private readonly options: WhipPublisherOptions
  private lastSample: VideoSample | null = null

  constructor(options: WhipPublisherOptions) {
    super('WHIP', options)
    this.options = options
    this.begin()
  }

  async applyAdaptiveLevel({ scaleResolutionDownBy, maxFramerate, maxBitrateKbps }: AdaptiveLevel): Promise<void> {
    const sender = this.senders().find(({ track }) => track?.kind === 'video')
    if (!sender) return
    const parameters = sender.getParameters()
    if (!parameters.encodings?.length) parameters.encodings = [{}]
    Object.assign(parameters.encodings[0] ?? {}, {
      scaleResolutionDownBy: Math.max(1, scaleResolutionDownBy),
      maxFramerate,
      maxBitrate: Math.max(leastBitrate, maxBitrateKbps * 1000),
    })
    // The encoder then stays as it is, which is no worse than before.
    await sender.setParameters(parameters).catch(() => undefined)
  }

  replaceVideoTrack(track: MediaStreamTrack): Promise<void> {
    return this.replaceTrack('video', track)
  }

  replaceAudioTrack(track: MediaStreamTrack): Promise<void> {
    return this.replaceTrack('audio', track)
  }

  /** Sound is paused too. */
  setPaused(paused: boolean): void {
    for (const { track } of this.senders()) if (track) track.enabled = !paused
  }

  async destroy(): Promise<void> {
    const { deleteResource, ownsLocalTracks = true } = this.options
    this.markDestroyed()
    if (this.resourceUrl && deleteResource) await deleteResource(this.resourceUrl).catch(() => undefined)
    this.tearDown((pc) => (ownsLocalTracks ? pc.getSenders().map(({ track }) => track) : []))
  }

  protected override prepare(pc: RTCPeerConnection): void {
    const { stream, contentHint = 'detail' } = this.options
    for (const track of stream.getTracks()) {
      if (track.kind === 'video') track.contentHint = contentHint
      pc.addTrack(track, stream)
    }
    for (const transceiver of pc.getTransceivers()) if (transceiver.sender.track) transceiver.direction = 'sendonly'
  }

  protected override get isMeasured(): boolean {
    return Boolean(this.options.onStats)
  }

  protected override measure(entries: Fields[], now: number): void {
    const sample = sampleSentVideo(entries, now)
    if (this.lastSample) this.options.onStats?.(sentVideoStats(this.lastSample, sample))
    this.lastSample = sample
  }

  private senders(): RTCRtpSender[] {
    return this.pc?.getSenders() ?? []
  }

  private async replaceTrack(kind: 'audio' | 'video', track: MediaStreamTrack): Promise<void> {
    const senders = this.senders()
    const sender = senders.find((one) => one.track?.kind === kind) ?? (track.kind === kind ? senders.find((one) => !one.track) : undefined)
    await sender?.replaceTrack(track)
  }
}
