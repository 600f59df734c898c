import type { Fields } from '~/platform/bridge/json-fields'
import { entriesOf } from '../link-stats'
import type { SdpExchange } from './sdp-exchange'

export interface MediaServerOptions {
  url: string
  iceServers?: RTCIceServer[]
  exchange: SdpExchange
  onConnected?: () => void
  /** The link could not be made, or broke for good. There is no second try: the owner makes a new client. */
  onError?: (failure: Error) => void
}

const gatheringLimitMs = 2000
const statsIntervalMs = 1000

/** One connection to the media server, made by one offer that holds all candidates. It starts as it is created. */
export abstract class MediaServerClient {
  protected pc: RTCPeerConnection | null = null
  protected destroyed = false
  /** What the server made of the offer. */
  protected resourceUrl = ''
  private statsTimer: ReturnType<typeof setInterval> | null = null
  private readonly protocol: 'WHIP' | 'WHEP'
  private readonly link: MediaServerOptions

  constructor(protocol: 'WHIP' | 'WHEP', link: MediaServerOptions) {
    this.protocol = protocol
    this.link = link
  }

  /** Says what the connection is to send or receive. */
  protected abstract prepare(pc: RTCPeerConnection): void

  /** Whether anybody wants to hear measurements; only then are they taken. */
  protected abstract readonly isMeasured: boolean
  protected abstract measure(entries: Fields[], now: number): void

  protected begin(): void {
    if (typeof RTCPeerConnection === 'undefined') this.link.onError?.(new Error('WebRTC 미지원 환경'))
    else void this.start()
  }

  protected async start(): Promise<void> {
    const { url, iceServers = [], exchange } = this.link
    try {
      const pc = new RTCPeerConnection({ iceServers, bundlePolicy: 'max-bundle' })
      this.pc = pc
      this.prepare(pc)
      pc.onconnectionstatechange = () => this.followState(pc.connectionState)
      const offer = await pc.createOffer()
      await pc.setLocalDescription(offer)
      await this.waitIceGathering(pc)
      if (this.destroyed) return
      const { sdp, location } = await exchange(url, pc.localDescription?.sdp ?? offer.sdp ?? '')
      if (this.destroyed) return
      if (!sdp) throw new Error(`${this.protocol} answer SDP 없음`)
      this.resourceUrl = location
      await pc.setRemoteDescription({ type: 'answer', sdp })
      this.startStats()
    } catch (failure) {
      if (!this.destroyed) this.link.onError?.(failure instanceof Error ? failure : new Error(String(failure)))
    }
  }

  /** The server learns of no candidate that is found later, so this waits a while for them. */
  protected waitIceGathering(pc: RTCPeerConnection): Promise<void> {
    if (pc.iceGatheringState === 'complete') return Promise.resolve()
    return new Promise((resolve) => {
      const finish = () => {
        clearTimeout(timer)
        pc.removeEventListener('icegatheringstatechange', check)
        resolve()
      }
      const check = () => {
        if (pc.iceGatheringState === 'complete') finish()
      }
      const timer = setTimeout(finish, gatheringLimitMs)
      pc.addEventListener('icegatheringstatechange', check)
    })
  }

  protected startStats(): void {
    if (this.destroyed || !this.isMeasured) return
    this.statsTimer = setInterval(() => void this.collectStats(), statsIntervalMs)
  }

  /** Nothing is reported after this. */
  protected tearDown(tracksOf: (pc: RTCPeerConnection) => (MediaStreamTrack | null)[]): void {
    const { pc } = this
    this.pc = null
    if (!pc) return
    for (const track of tracksOf(pc)) track?.stop()
    pc.close()
  }

  protected markDestroyed(): void {
    this.destroyed = true
    if (this.statsTimer) clearInterval(this.statsTimer)
    this.statsTimer = null
  }

  private followState(state: RTCPeerConnectionState): void {
    if (this.destroyed) return
    if (state === 'connected') this.link.onConnected?.()
    if (state === 'failed') this.link.onError?.(new Error(`${this.protocol} 연결 실패`))
  }

  private async collectStats(): Promise<void> {
    const report = await this.pc?.getStats().catch(() => undefined)
    if (report && !this.destroyed) this.measure(entriesOf(report), performance.now())
  }
}
