/*
 * Opens a receiving link to the media server as soon as it is constructed and gathers the arriving
 * tracks in one stream for the owner. The base class runs the handshake and calls back here to set
 * up the connection and, if `onStats` is given, to compare each report with the one before. After
 * `destroy` the receiver cannot be started again.
 */
import type { Fields } from '~/platform/bridge/json-fields'
import { MediaServerClient, type MediaServerOptions } from './media-server-client'
import { type ReceivedVideoStats, receivedVideoStats, sampleReceivedVideo, type VideoSample } from './video-stats'

interface WhepReceiverOptions extends MediaServerOptions {
  /** Called with the same stream for each track that arrives. */
  onStream: (stream: MediaStream) => void
  /** Once a second. */
  onStats?: (stats: ReceivedVideoStats) => void
}

/** Receives what somebody publishes on the media server. */
export class WhepReceiver extends MediaServerClient {
  private readonly options: WhepReceiverOptions
  private lastSample: VideoSample | null = null

  constructor(options: WhepReceiverOptions) {
    super('WHEP', options)
    this.options = options
    // Has to come last: `begin` reaches `prepare` before it returns, and from the base constructor
    // it would run before the fields of this class are set.
    this.begin()
  }

  /** How much of the picture is held back to even out the network. */
  setPlayoutBuffer(ms: number): void {
    for (const receiver of this.pc?.getReceivers() ?? []) {
      if (receiver.track.kind !== 'video') continue
      // The two properties differ in unit: 200 ms is 200 for the first and 0.2 for the second.
      if ('jitterBufferTarget' in receiver) receiver.jitterBufferTarget = ms
      else Object.assign(receiver, { playoutDelayHint: ms / 1000 })
    }
  }

  async destroy(): Promise<void> {
    // Marked before the connection closes, so that a handshake still under way stops quietly and
    // late tracks are ignored.
    this.markDestroyed()
    this.tearDown((pc) => pc.getReceivers().map(({ track }) => track))
  }

  protected override prepare(pc: RTCPeerConnection): void {
    const stream = new MediaStream()
    // The offer describes what the transceivers ask for, so they must be there before the base
    // class creates it.
    pc.addTransceiver('video', { direction: 'recvonly' })
    pc.addTransceiver('audio', { direction: 'recvonly' })
    pc.ontrack = ({ track }) => {
      if (this.destroyed) return
      stream.addTrack(track)
      this.options.onStream(stream)
    }
  }

  protected override get isMeasured(): boolean {
    return Boolean(this.options.onStats)
  }

  protected override measure(entries: Fields[], now: number): void {
    const sample = sampleReceivedVideo(entries, now)
    // The first report is only the baseline; figures start with the second.
    if (this.lastSample) this.options.onStats?.(receivedVideoStats(this.lastSample, sample))
    this.lastSample = sample
  }
}
