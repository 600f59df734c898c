import type { LinkStats } from '~/calls/engine/link-stats'
import { signalBus } from '~/calls/engine/signal-bus'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import { showPicture } from './picture'
import { ScreenShareSession } from './screen-share-session'

interface ScreenViewersOptions {
  call_id: string
  /** Stays the caller's; each viewer gets a copy. */
  capture: MediaStream
  videoMaxBitrateKbps: number
  /** For a device that asks again: its invitation once more, as long as it is open, or another session in the place of the old. */
  onRepeatedJoin: 'reannounce' | 'renew'
  /** How many see the picture now. */
  onCount(viewers: number): void
  onStats?(stats: LinkStats): void
}

/** Shows one captured screen to every device that asks to join: a session for each, begun and ended on its own. */
export class ScreenViewers {
  private readonly options: ScreenViewersOptions
  private readonly sessions = new Map<string, ScreenShareSession>()
  private readonly unsubscribe: Unsubscribe
  private capture: MediaStream
  private isPaused = false

  constructor(options: ScreenViewersOptions) {
    this.options = options
    this.capture = options.capture
    this.unsubscribe = signalBus.subscribe(options.call_id, (signal) => this.onSignal(signal))
  }

  setPaused(paused: boolean): void {
    this.isPaused = paused
    for (const session of this.sessions.values()) session.setPaused(paused)
  }

  async replaceCapture(capture: MediaStream): Promise<void> {
    this.capture = capture
    await Promise.all([...this.sessions.values()].map((session) => session.replaceVideoTrack(this.copyPicture())))
  }

  stop(): void {
    this.unsubscribe()
    for (const session of [...this.sessions.values()]) session.stop()
  }

  private onSignal({ type, from_device_id }: ReceivedSignal): void {
    if (type !== 'screen:join' || !from_device_id) return
    const session = this.sessions.get(from_device_id)
    // Nobody asks while they watch: this one has left, and the word of it was lost.
    const hasLeft = session?.getStatus() === 'active'
    if (session && !hasLeft && this.options.onRepeatedJoin === 'reannounce') {
      void session.reannounceInvite()
      return
    }
    session?.disposeLocal()
    this.invite(from_device_id)
  }

  private invite(device: string): void {
    const { call_id, videoMaxBitrateKbps, onStats } = this.options
    const session = new ScreenShareSession({
      call_id,
      role: 'sender',
      target: { to_device_id: device },
      target_kind: 'broadcast',
      localStream: this.copyPicture(),
      videoMaxBitrateKbps,
    })
    this.sessions.set(device, session)
    session.on('state', () => this.count())
    session.on('ended', () => {
      if (this.sessions.get(device) === session) this.sessions.delete(device)
      this.count()
    })
    session.on('stats', (stats) => onStats?.(stats))
    void session.startAsSender()
  }

  /** A paused share is also black for whoever comes now. */
  private copyPicture(): MediaStream {
    const copy = this.capture.clone()
    showPicture(copy, !this.isPaused)
    return copy
  }

  private count(): void {
    this.options.onCount([...this.sessions.values()].filter((session) => session.getStatus() === 'active').length)
  }
}
