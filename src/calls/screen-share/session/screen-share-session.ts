/*
 * Takes one screen link from its invitation to its end. For a sender, the connection's first offer
 * goes out as the invitation, and the answer leads to 'connecting' and, once ICE connects, to
 * 'active'. A viewer answers the offer it was constructed with. Signals are heard from the
 * constructor on, and candidates wait in a queue until a remote description is applied. Whatever
 * ends the session goes through endWith, which takes effect once and releases the subscription,
 * timer, connection and tracks.
 */
import { Emitter } from '~/calls/engine/emitter'
import { getIceServers } from '~/calls/engine/ice-servers'
import type { LinkStats } from '~/calls/engine/link-stats'
import { PeerConnection } from '~/calls/engine/peer-connection'
import { signalBus } from '~/calls/engine/signal-bus'
import { candidateOf, descriptionOf } from '~/calls/engine/signal-fields'
import { stopTracks } from '~/calls/engine/stop-tracks'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import { textOf } from '~/platform/bridge/json-fields'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import { showPicture } from './picture'

/**
 * A sender passes through 'inviting', a viewer goes straight to 'connecting'. Nothing follows
 * 'ended'.
 */
type ScreenShareStatus = 'idle' | 'inviting' | 'connecting' | 'active' | 'ended'

interface ScreenShareSessionOptions {
  /** The share's id; sessions with several viewers have it in common. */
  call_id: string
  /** The sender shares its screen and makes every offer, the viewer answers. */
  role: 'sender' | 'viewer'
  /**
   * `send` spreads this into each outgoing signal, so it is also the address that the host
   * receives.
   */
  target: { to_device_id: string } | { to_user_tag: string }
  /** "display" is a meeting room's screen, "broadcast" a conversation whose members come to watch, "peer" anybody else. */
  target_kind: string
  /** The sender's picture. It belongs to the session, which stops it at its end. */
  localStream?: MediaStream
  /** The viewer's invitation. */
  initial_offer?: RTCSessionDescriptionInit
  /** For a viewer who also wants to hear. */
  withAudio?: boolean
  videoMaxBitrateKbps?: number
}

interface ScreenShareSessionEvents {
  /**
   * Sent on a change only. At the end it comes just before `ended`.
   */
  state: [status: ScreenShareStatus]
  /** Once. `debug` says for the log what exactly happened. */
  ended: [end: { reason: string; debug: string }]
  /** The link is lost, or back. */
  reconnecting: [isReconnecting: boolean]
  'ice-state': [state: RTCIceConnectionState]
  stats: [stats: LinkStats]
  'remote-stream': [stream: MediaStream]
  'local-stream': [stream: MediaStream]
  /**
   * For listeners on this side; no signal tells the viewer.
   */
  paused: [isPaused: boolean]
}

/**
 * Counted from the start of the connection's work, so making the offer uses up part of it.
 * Repeating the invitation does not extend it.
 */
export const screenInviteTimeoutMs = 30_000

/** One link from the device that shares its screen to one that shows it. */
export class ScreenShareSession extends Emitter<ScreenShareSessionEvents> {
  private readonly opts: ScreenShareSessionOptions
  private pc: PeerConnection | null = null
  private status: ScreenShareStatus = 'idle'
  /**
   * The stream in use now, which replaceVideoTrack may have swapped; endWith stops this one.
   */
  private localStream: MediaStream | undefined
  private inviteTimer: ReturnType<typeof setTimeout> | undefined
  private signalingUnsub: Unsubscribe | null
  /** What came before there was a remote description to add it to. */
  private pendingRemoteIce: RTCIceCandidateInit[] = []
  private remoteSdpApplied = false
  /**
   * Set by the first answer from the target, whether it accepts or refuses; later ones are
   * dropped.
   */
  private answered = false
  /**
   * Kept for repeating the invitation. Once set, it also tells sendOffer that further offers are
   * renegotiations.
   */
  private lastInviteOffer: RTCSessionDescriptionInit | null = null
  private latestStats: LinkStats = {}

  constructor(options: ScreenShareSessionOptions) {
    super()
    this.opts = options
    this.localStream = options.localStream
    // Subscribes before anything is started, so early candidates are queued and not lost. Even a
    // session that never starts has to be ended to undo this.
    this.signalingUnsub = signalBus.subscribe(options.call_id, (signal) => void this.onSignal(signal))
  }

  getStatus(): ScreenShareStatus {
    return this.status
  }

  getLatestStats(): LinkStats {
    return this.latestStats
  }

  async startAsSender(): Promise<void> {
    if (!this.localStream) return this.endWith('failed', 'no-local-stream')
    // Set before the first wait, so that a stop during it withdraws the invitation.
    this.setStatus('inviting')
    try {
      const iceServers = await getIceServers()
      // The session may have ended during the wait. A connection made now would never be closed,
      // as endWith has already run.
      if (this.hasEnded()) return
      // Awaited only after the timer is set, so the timeout also covers a start that hangs.
      const starting = this.makePc(iceServers, true).startAsCaller(this.localStream)
      this.inviteTimer = setTimeout(() => this.giveUpInviting(), screenInviteTimeoutMs)
      await starting
    } catch (failure) {
      this.endWith('failed', `start-as-sender: ${errorMessage(failure)}`)
    }
  }

  /** For a viewer who asks again and may have missed the invitation. */
  async reannounceInvite(): Promise<boolean> {
    // Once the invitation is answered or over there is nothing to repeat. Otherwise the same offer
    // goes out again unchanged.
    if (this.status !== 'inviting' || !this.lastInviteOffer) return false
    return this.sendInvite(this.lastInviteOffer)
  }

  async acceptInvite(): Promise<void> {
    const { initial_offer, withAudio } = this.opts
    if (!initial_offer) return this.endWith('failed', 'no-initial-offer')
    this.setStatus('connecting')
    try {
      const iceServers = await getIceServers()
      if (this.hasEnded()) return
      const pc = this.makePc(iceServers, false)
      await pc.startAsViewer({ audio: withAudio })
      const sdp_answer = await pc.applyOfferAndAnswer(initial_offer)
      // The offer is now the remote description, without which a connection accepts no candidates,
      // so the queued ones can be added.
      await this.flushPendingIce()
      // An acceptance must not go out after the end.
      if (this.hasEnded()) return
      if (!(await this.send('screen:answer', { accepted: true, sdp_answer }))) this.endWith('failed', 'ws-not-open')
    } catch (failure) {
      this.endWith('failed', `accept-invite: ${errorMessage(failure)}`)
    }
  }

  async rejectInvite(reason = 'rejected'): Promise<void> {
    // A failed send only yields false, so the session ends here even if the sender never hears of
    // the refusal.
    await this.send('screen:answer', { accepted: false, reason })
    this.endWith(reason, 'viewer-rejected')
  }

  /** Tells the other side. */
  stop(reason = 'normal'): void {
    // An open invitation is withdrawn and ends as 'cancelled', whatever `reason` says. In other
    // states the reason goes to the other side and into the `ended` event.
    if (this.status === 'inviting') {
      void this.send('screen:cancel')
      this.endWith('cancelled', 'sender-cancelled')
    } else {
      void this.send('screen:end', { reason })
      this.endWith(reason, 'self-stop')
    }
  }

  /** For an owner that puts another session in the place of this one. */
  disposeLocal(): void {
    // Sends no signal, but closes the link and stops the local stream like any other end.
    this.endWith('normal', 'local-dispose')
  }

  /** The viewer notices nothing but another picture. */
  async replaceVideoTrack(stream: MediaStream): Promise<void> {
    const before = this.localStream
    // Stored before the wait, so that an end during the swap stops the new stream.
    this.localStream = stream
    // Without a connection the old tracks are stopped here, because endWith will know only the new
    // stream.
    if (this.pc) await this.pc.replaceVideoTrack(stream)
    else stopTracks(before)
  }

  /** The link stays; the viewer sees black. */
  setPaused(paused: boolean): void {
    showPicture(this.localStream, !paused)
    this.emit('paused', paused)
  }

  private makePc(iceServers: RTCIceServer[], isCaller: boolean): PeerConnection {
    const pc = new PeerConnection({ iceServers, isCaller, videoMaxBitrateKbps: this.opts.videoMaxBitrateKbps })
    this.pc = pc
    pc.on('local-ice', (candidate) => void this.send('screen:ice', { candidate }))
    pc.on('local-sdp', (offer) => void this.sendOffer(offer))
    // Asks the other side for a restart; its `renegotiate` passes the request to its own
    // connection.
    pc.on('restart-needed', () => void this.send('screen:renegotiate', { request: true }))
    pc.on('ice-restart', () => this.emit('reconnecting', true))
    pc.on('ice-state', (state) => this.followIceState(state))
    pc.on('failed-permanent', (reason) => this.endWith('failed', `ice-permanent: ${reason}`))
    pc.on('stats', (stats) => {
      this.latestStats = stats
      this.emit('stats', stats)
    })
    pc.on('remote-stream', (stream) => this.emit('remote-stream', stream))
    pc.on('local-stream', (stream) => this.emit('local-stream', stream))
    return pc
  }

  /** The first offer is the invitation; the later ones restart the link. */
  private async sendOffer(offer: RTCSessionDescriptionInit): Promise<void> {
    if (this.lastInviteOffer) {
      await this.send('screen:renegotiate', { sdp: offer })
      return
    }
    // Set before sending, so an offer made while the invitation is on its way is not taken for a
    // second invitation.
    this.lastInviteOffer = offer
    if (!(await this.sendInvite(offer))) this.endWith('failed', 'ws-not-open')
  }

  private sendInvite(sdp_offer: RTCSessionDescriptionInit): Promise<boolean> {
    return this.send('screen:invite', { target_kind: this.opts.target_kind, media: { video: true, audio: false }, sdp_offer })
  }

  private followIceState(state: RTCIceConnectionState): void {
    if (state === 'connected' || state === 'completed') {
      this.emit('reconnecting', false)
      this.setStatus('active')
    }
    // The status stays 'active' during a loss, so a returning link needs no new status. Before the
    // first connection, trouble does not count as reconnecting.
    if (this.status === 'active' && (state === 'disconnected' || state === 'failed')) this.emit('reconnecting', true)
    this.emit('ice-state', state)
  }

  /** Each of a sharer's sessions hears the signals of all its viewers. */
  private isFromTarget({ from_device_id }: ReceivedSignal): boolean {
    const { target } = this.opts
    // A target given by user tag names no device, so nothing is filtered then. With device 'a' as
    // target, a signal from 'b' is dropped, while one from 'a' or without a sender passes.
    return !('to_device_id' in target) || !from_device_id || from_device_id === target.to_device_id
  }

  private async onSignal(signal: ReceivedSignal): Promise<void> {
    if (!this.isFromTarget(signal)) return
    switch (signal.type) {
      case 'screen:answer':
        return this.takeAnswer(signal)
      case 'screen:ice':
        return this.takeCandidate(candidateOf(signal.candidate))
      case 'screen:renegotiate':
        return this.renegotiate(signal)
      case 'screen:end':
        return this.endWith(textOf(signal.reason) ?? 'normal', 'remote-ended')
      case 'screen:cancel':
        return this.endWith('cancelled', 'remote-cancelled')
      case 'screen:offline':
        return this.endWith('offline', 'target-offline')
    }
  }

  private async takeAnswer({ accepted, reason, sdp_answer }: ReceivedSignal): Promise<void> {
    if (this.answered) return
    // Set before any wait, so a second answer cannot slip in while the first is being applied.
    this.answered = true
    clearTimeout(this.inviteTimer)
    // Only an explicit false refuses. An answer without the field goes on and has to bring a
    // readable description.
    if (accepted === false) return this.endWith(textOf(reason) ?? 'rejected', 'remote-rejected')
    this.setStatus('connecting')
    try {
      const answer = descriptionOf(sdp_answer)
      // Thrown so that a missing answer ends the session through the same path as one that cannot
      // be applied.
      if (!answer || !this.pc) throw new Error('no-answer')
      await this.pc.applyAnswer(answer)
      await this.flushPendingIce()
    } catch (failure) {
      this.endWith('failed', `apply-answer: ${errorMessage(failure)}`)
    }
  }

  private async takeCandidate(candidate: RTCIceCandidateInit | null): Promise<void> {
    if (!candidate) return
    if (this.pc && this.remoteSdpApplied) await this.pc.addRemoteIce(candidate)
    else this.pendingRemoteIce.push(candidate)
  }

  private async flushPendingIce(): Promise<void> {
    // Set before the loop, so a candidate that arrives during it goes straight to the connection
    // and not into the queue, where it would stay. `splice(0)` empties the queue as it reads it,
    // so none is added twice.
    this.remoteSdpApplied = true
    for (const candidate of this.pendingRemoteIce.splice(0)) await this.pc?.addRemoteIce(candidate)
  }

  private async renegotiate({ request, sdp }: ReceivedSignal): Promise<void> {
    const { pc } = this
    const description = descriptionOf(sdp)
    try {
      // A request asks this side for a restart, an offer is answered with the same signal type,
      // and any other description is taken as the answer to an offer of ours. A failure is only
      // logged and does not end the session here.
      if (request) await pc?.onRemoteRestartRequest()
      else if (description?.type === 'offer' && pc)
        await this.send('screen:renegotiate', { sdp: await pc.applyOfferAndAnswer(description) })
      else if (description) await pc?.applyAnswer(description)
    } catch (failure) {
      console.warn('[screen-share] renegotiate failed', errorMessage(failure))
    }
  }

  private giveUpInviting(): void {
    if (this.status !== 'inviting') return
    void this.send('screen:cancel')
    this.endWith('timeout', 'invite-timeout')
  }

  /** Whether the host took the signal. */
  private async send(type: string, fields: object = {}): Promise<boolean> {
    const { call_id, target } = this.opts
    // A failed send becomes false, so callers that do not wait leave no unhandled rejection, and
    // those that do can end the session.
    return signalBus.send({ type, call_id, ...target, ...fields }).catch(() => false)
  }

  private hasEnded(): boolean {
    return this.status === 'ended'
  }

  private setStatus(status: ScreenShareStatus): void {
    // A late ICE state or answer cannot revive an ended session.
    if (this.status === status || this.status === 'ended') return
    this.status = status
    this.emit('state', status)
  }

  private endWith(reason: string, debug: string): void {
    // The first end wins and its reason is the one reported; a failure that follows a stop changes
    // nothing.
    if (this.status === 'ended') return
    clearTimeout(this.inviteTimer)
    this.signalingUnsub?.()
    this.signalingUnsub = null
    this.pc?.close()
    this.pc = null
    // Also of a session that ends before it has a connection.
    stopTracks(this.localStream)
    // Comes after the clean-up, so listeners of both events find the connection closed and the
    // tracks stopped.
    this.setStatus('ended')
    this.emit('ended', { reason, debug })
  }
}
