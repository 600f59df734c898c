/*
 * Connects a video element to a WHEP endpoint and reports how the stream is doing. Construction
 * starts the work at once: an offer to receive video and audio is made, exchanged for an answer,
 * and applied, after which a timer compares samples of the connection's counters. The destroyed
 * flag is shared by the steps and callbacks, so a client that is destroyed while connecting stops
 * at its next check and stays silent. Each client makes one connection; another attempt needs a
 * new client.
 */
import { pause } from '~/foundation/async/pacing/pause'
import { errorMessage } from '~/platform/bridge/errors'
import { hasPluginServices } from '~/platform/bridge/host-part'
import { numberOf } from '~/platform/bridge/json-fields'
import { cameraService } from '../../../cameras/camera-service'

export interface WhepStats {
  kbps: number
  fps: number
  w: number
  h: number
}

interface WhepClientOptions {
  video: HTMLVideoElement
  /** The camera's WHEP endpoint. */
  url: string
  onConnected?(): void
  /** The connection is gone, and may come back by itself. */
  onInterrupted?(): void
  onError?(failure: Error): void
  onStats?(stats: WhepStats): void
}

/**
 * Bytes and frames are running totals, which mean something only as a difference between two
 * samples; the picture size is used as it stands.
 */
interface Sample extends Omit<WhepStats, 'kbps' | 'fps'> {
  at: number
  bytes: number
  frames: number
}

const longestGatheringMs = 2000
const statsMs = 1000

/** Receives a camera over WebRTC, as a stream gateway serves it. It does not reconnect. */
export class CameraWhepClient {
  private readonly options: WhepClientOptions
  private pc: RTCPeerConnection | null = null
  private statsTimer: ReturnType<typeof setInterval> | undefined
  private lastSample: Sample | undefined
  private destroyed = false

  constructor(options: WhepClientOptions) {
    this.options = options
    if ('RTCPeerConnection' in globalThis) void this.start()
    else options.onError?.(new Error('WebRTC 미지원 환경'))
  }

  destroy(): void {
    // Set first, so that whatever the closing sets off, such as a pending step that now fails,
    // reaches no callback.
    this.destroyed = true
    clearInterval(this.statsTimer)
    for (const { track } of this.pc?.getReceivers() ?? []) track.stop()
    this.pc?.close()
    this.pc = null
    this.options.video.srcObject = null
  }

  private fail(failure: unknown): void {
    if (!this.destroyed) this.options.onError?.(failure instanceof Error ? failure : new Error(errorMessage(failure)))
  }

  private async start(): Promise<void> {
    try {
      const pc = new RTCPeerConnection({ iceServers: [], bundlePolicy: 'max-bundle' })
      this.pc = pc
      // Before the offer, which describes the transceivers added here.
      this.receive(pc)
      const offer = await pc.createOffer()
      await pc.setLocalDescription(offer)
      await this.waitIceGathering(pc)
      if (this.destroyed) return
      // Read again after gathering, because the local description then contains the candidates
      // found, which the first offer lacks.
      const sdp = await exchange(this.options.url, pc.localDescription?.sdp ?? offer.sdp ?? '')
      if (this.destroyed) return
      if (!sdp) throw new Error('WHEP answer SDP 없음')
      await pc.setRemoteDescription({ type: 'answer', sdp })
      if (!this.destroyed) this.startStats(pc)
    } catch (failure) {
      this.fail(failure)
    }
  }

  private receive(pc: RTCPeerConnection): void {
    const { video, onConnected, onInterrupted } = this.options
    // One stream collects both tracks, so sound and picture play in the same element.
    const stream = new MediaStream()
    pc.addTransceiver('video', { direction: 'recvonly' })
    pc.addTransceiver('audio', { direction: 'recvonly' })
    pc.addEventListener('track', ({ track }) => {
      if (this.destroyed) return
      stream.addTrack(track)
      video.srcObject = stream
      // It is muted, so a refusal only means that another track came in between.
      video.play().catch(() => undefined)
    })
    pc.addEventListener('connectionstatechange', () => {
      if (this.destroyed) return
      if (pc.connectionState === 'connected') onConnected?.()
      // This state can return to connected without a new exchange, so it is no failure.
      if (pc.connectionState === 'disconnected') onInterrupted?.()
      if (pc.connectionState === 'failed') this.fail(new Error('WebRTC 연결 실패'))
    })
  }

  private async waitIceGathering(pc: RTCPeerConnection): Promise<void> {
    // When gathering is already over, no further event would come to end the wait.
    if (pc.iceGatheringState === 'complete') return
    const complete = new Promise<void>((resolve) => {
      pc.addEventListener('icegatheringstatechange', () => pc.iceGatheringState === 'complete' && resolve())
    })
    // Slow gathering does not hold up the connection: after two seconds the offer goes out with
    // the candidates found so far.
    await Promise.race([complete, pause(longestGatheringMs)])
  }

  private startStats(pc: RTCPeerConnection): void {
    this.statsTimer = setInterval(async () => {
      // A failed reading is passed over and the last sample kept, so the next figures cover a
      // longer span.
      const sample = await readSample(pc).catch(() => undefined)
      if (!sample || this.destroyed) return
      if (this.lastSample) this.options.onStats?.(statsBetween(this.lastSample, sample))
      this.lastSample = sample
    }, statsMs)
  }
}

/** Through the host, which reaches cameras that the page can't. */
async function exchange(url: string, offer: string): Promise<string | undefined> {
  if (hasPluginServices()) return cameraService.exchangeWhep(url, offer)
  const answer = await fetch(url, { method: 'POST', headers: { 'content-type': 'application/sdp' }, body: offer })
  if (!answer.ok) throw new Error(`WHEP 교환 실패: HTTP ${answer.status}`)
  return answer.text()
}

async function readSample(pc: RTCPeerConnection): Promise<Sample> {
  const reports: Record<string, unknown>[] = []
  for (const report of (await pc.getStats()).values()) reports.push(report)
  const video = reports.find(({ type, kind }) => type === 'inbound-rtp' && kind === 'video')
  // Zero until there is a report on incoming video, or when it lacks the field.
  const figure = (name: string) => numberOf(video?.[name]) ?? 0
  return {
    at: performance.now(),
    bytes: figure('bytesReceived'),
    frames: figure('framesDecoded'),
    w: figure('frameWidth'),
    h: figure('frameHeight'),
  }
}

/**
 * With 250,000 more bytes and 50 more frames after 2 seconds this gives 1000 kbps and 25 fps.
 * Counters that fall back give 0 instead of a negative figure.
 */
function statsBetween(last: Sample, { at, bytes, frames, w, h }: Sample): WhepStats {
  // Two samples at the same instant count as a second apart, which avoids a division by zero.
  const seconds = (at - last.at) / 1000 || 1
  return {
    kbps: Math.max(0, Math.round(((bytes - last.bytes) * 8) / 1000 / seconds)),
    fps: Math.max(0, Math.round((frames - last.frames) / seconds)),
    w,
    h,
  }
}
