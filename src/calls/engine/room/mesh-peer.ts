/*
 * Wraps one PeerConnection and turns its events into call signals for one device, and that
 * device's signals into calls on the connection. The constructor wires the events and starts the
 * connection at once, as caller or callee. The caller's first offer goes out as "call:invite"; any
 * other local offer goes as "call:renegotiate". Remote candidates wait in a queue until onOffer or
 * onAnswer has applied the first remote description. close ends the repeated sends as well as the
 * connection.
 */
import { errorMessage } from '~/platform/bridge/errors'
import type { Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { Emitter } from '../emitter'
import type { LinkStats } from '../link-stats'
import { PeerConnection } from '../peer-connection'
import type { PeerState } from './call-transport'
import { type CallParticipant, peerKey } from './participants'
import { insistOnSignal, sendCallSignal } from './send-call-signal'

interface MeshPeerOptions {
  entry: CallParticipant
  isCaller: boolean
  iceServers: RTCIceServer[]
  localStream: MediaStream
  room_id: string
}

interface MeshPeerEvents {
  stream: [stream: MediaStream]
  state: [state: PeerState]
  stats: [stats: LinkStats]
}

/** The link to one other device of a room. */
export class MeshPeer extends Emitter<MeshPeerEvents> {
  readonly key: string
  readonly entry: CallParticipant
  readonly isCaller: boolean
  private readonly pc: PeerConnection
  private readonly room_id: string
  /**
   * Set by onOffer and onAnswer and never taken back: from then on onIce hands candidates straight
   * to the connection.
   */
  private remoteSdpApplied = false
  /** Candidates that overtook the description they belong to. */
  private pendingIce: RTCIceCandidateInit[] = []
  private initialOfferSent = false
  private readonly ending = new AbortController()

  constructor({ entry, isCaller, iceServers, localStream, room_id }: MeshPeerOptions) {
    super()
    this.key = peerKey(entry)
    this.entry = entry
    this.isCaller = isCaller
    this.room_id = room_id
    // One microphone serves every peer, so none may stop it.
    this.pc = new PeerConnection({ iceServers, isCaller, ownsLocalTracks: false })
    this.pc
      .on('local-ice', (candidate) => this.send('call:ice', { candidate }))
      .on('local-sdp', (offer) => this.sendOffer(offer))
      .on('restart-needed', () => this.send('call:renegotiate', { request: true }))
      .on('remote-stream', (stream) => this.emit('stream', stream))
      .on('ice-state', (state) => this.emit('state', state))
      .on('failed-permanent', () => this.emit('state', 'failed'))
      .on('stats', (stats) => this.emit('stats', stats))
    void this.begin(localStream)
  }

  async onOffer(offer: RTCSessionDescriptionInit): Promise<RTCSessionDescriptionInit> {
    // The flag turns only after the offer is applied, so candidates that arrive during that wait
    // are queued and then added by flushIce. The answer is returned after that.
    const answer = await this.pc.applyOfferAndAnswer(offer)
    this.remoteSdpApplied = true
    await this.flushIce()
    return answer
  }

  async onAnswer(answer: RTCSessionDescriptionInit): Promise<void> {
    await this.pc.applyAnswer(answer)
    this.remoteSdpApplied = true
    await this.flushIce()
  }

  /** Gives the answer, when the other side made an offer. */
  async onRenegotiate({ sdp, request }: { sdp?: RTCSessionDescriptionInit; request: boolean }) {
    // A request wins over a description in the same signal. Only an offer yields an answer to send
    // back; a request or an answer gives undefined, which ends the exchange.
    if (request) await this.pc.onRemoteRestartRequest()
    else if (sdp?.type === 'offer') return this.pc.applyOfferAndAnswer(sdp)
    else if (sdp) await this.pc.applyAnswer(sdp)
    return undefined
  }

  async onIce(candidate: RTCIceCandidateInit | null): Promise<void> {
    // A null candidate is passed on once a description is applied, but is not queued before that.
    if (this.remoteSdpApplied) await this.pc.addRemoteIce(candidate)
    else if (candidate) this.pendingIce.push(candidate)
  }

  setMicMuted(muted: boolean): void {
    this.pc.setMicMuted(muted)
  }

  replaceMic(stream: MediaStream): Promise<void> {
    return this.pc.replaceMic(stream)
  }

  close(): void {
    // persist checks this signal before each try, so an invite or answer still being repeated
    // stops with the peer.
    this.ending.abort()
    this.pc.close()
    this.removeAllListeners()
  }

  send(type: string, fields: object): void {
    sendCallSignal(this.signalOf(type, fields))
  }

  /** For what makes the link: `fieldsNow` gives it anew for each try, or nothing once it is needless. */
  insist(type: string, fieldsNow: () => object | undefined): void {
    // With persist, that is one try and up to three more, a second apart. Undefined fields count
    // as done, so no further try follows.
    insistOnSignal(() => {
      const fields = fieldsNow()
      return fields && this.signalOf(type, fields)
    }, this.ending.signal)
  }

  private signalOf(type: string, fields: object): Signal {
    const { user_tag, device_id } = this.entry
    return { type, call_id: this.room_id, room_id: this.room_id, to_user_tag: user_tag, to_device_id: device_id, ...fields }
  }

  private async begin(localStream: MediaStream): Promise<void> {
    try {
      await (this.isCaller ? this.pc.startAsCaller(localStream) : this.pc.startAsCallee(localStream))
    } catch (failure) {
      console.warn('[mesh] peer start failed', this.key, errorMessage(failure))
    }
  }

  private sendOffer(offer: RTCSessionDescriptionInit): void {
    if (this.isCaller && !this.initialOfferSent) {
      this.initialOfferSent = true
      // The other side knows this one only from its first offer, and has dropped the candidates that came without it.
      this.insist('call:invite', () => this.pc.openOffer && { sdp_offer: this.pc.openOffer })
    } else {
      this.send('call:renegotiate', { sdp: offer })
    }
  }

  private async flushIce(): Promise<void> {
    // The queue is emptied before the first await, so a second flush meanwhile can't add the same
    // candidates twice.
    const waiting = this.pendingIce
    this.pendingIce = []
    for (const candidate of waiting) await this.pc.addRemoteIce(candidate)
  }
}
