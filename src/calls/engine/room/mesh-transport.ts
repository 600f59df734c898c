/*
 * Keeps one MeshPeer for each linked device, under its peerKey, and passes that peer's events on
 * with the key added. A peer comes about in two ways: addPeer makes one as caller, and an incoming
 * "call:invite" makes one as callee. Answers, candidates and renegotiations go to a peer that
 * exists already and are dropped otherwise. start must come first, since without a microphone
 * stream no peer is made.
 */
import { errorMessage } from '~/platform/bridge/errors'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import { Emitter } from '../emitter'
import { candidateOf, descriptionOf } from '../signal-fields'
import type { CallTransport, PeerSignal, TransportContext, TransportEvents } from './call-transport'
import { MeshPeer } from './mesh-peer'
import { type CallParticipant, peerKey } from './participants'

/** Links this device to each other device of the room. Of each two, the one with the lower key calls. */
export class MeshTransport extends Emitter<TransportEvents> implements CallTransport {
  private readonly context: TransportContext
  private readonly iceServers: RTCIceServer[]
  private readonly peers = new Map<string, MeshPeer>()
  private localStream: MediaStream | null = null

  constructor(context: TransportContext, iceServers: RTCIceServer[]) {
    super()
    this.context = context
    this.iceServers = iceServers
  }

  start(microphone: MediaStream): void {
    this.localStream = microphone
  }

  addPeer(entry: CallParticipant): void {
    const key = peerKey(entry)
    // Keys are compared as strings: "a#1" calls "b#1", while "b#1" does nothing here and waits for
    // the invite. "u10#1" also comes before "u2#1".
    if (!this.peers.has(key) && this.context.selfKey < key) this.createPeer(entry, true)
  }

  removePeer(key: string): void {
    const peer = this.peers.get(key)
    // The room may name a key that has no peer yet, such as a device whose invite hasn't come;
    // nothing is told then.
    if (!peer) return
    peer.close()
    this.peers.delete(key)
    this.emit('peer-removed', { key })
  }

  async handleSignal({ type, fromTag, fromDev, msg }: PeerSignal): Promise<void> {
    const key = peerKey({ user_tag: fromTag, device_id: fromDev })
    if (type === 'call:invite') return this.takeOffer(key, { user_tag: fromTag, device_id: fromDev }, msg)
    const peer = this.peers.get(key)
    if (!peer) return
    if (type === 'call:answer') await takeAnswer(peer, msg)
    if (type === 'call:ice') await peer.onIce(candidateOf(msg.candidate))
    if (type === 'call:renegotiate') await renegotiate(peer, msg)
  }

  setMicMuted(muted: boolean): void {
    for (const peer of this.peers.values()) peer.setMicMuted(muted)
  }

  async replaceMic(microphone: MediaStream): Promise<void> {
    // Set before the loop, so a peer made while another is still switching starts with the new
    // microphone.
    this.localStream = microphone
    // A peer that can't take it is on its way out; the others are to get it all the same.
    for (const peer of this.peers.values()) await peer.replaceMic(microphone).catch(() => undefined)
  }

  close(): void {
    for (const peer of this.peers.values()) peer.close()
    this.peers.clear()
    this.removeAllListeners()
  }

  private async takeOffer(key: string, from: Pick<CallParticipant, 'user_tag' | 'device_id'>, msg: ReceivedSignal): Promise<void> {
    const offer = descriptionOf(msg.sdp_offer)
    const entry = { ...from, display_name: msg.from_display_name ?? '', joined_at: '' }
    // An offer for a known key goes to the peer already there, so a repeated invite makes no
    // second link. An unreadable offer or a missing microphone leaves no peer and no answer.
    const peer = offer && (this.peers.get(key) ?? this.createPeer(entry, false))
    if (!peer) return
    try {
      const answer = { accepted: true, sdp_answer: await peer.onOffer(offer) }
      // The answer is made once, and each try sends that same one.
      peer.insist('call:answer', () => answer)
    } catch (failure) {
      console.warn('[mesh] onOffer failed', key, errorMessage(failure))
    }
  }

  private createPeer(entry: CallParticipant, isCaller: boolean): MeshPeer | undefined {
    if (!this.localStream) return undefined
    const { iceServers, localStream } = this
    const peer = new MeshPeer({ entry, isCaller, iceServers, localStream, room_id: this.context.room_id })
    const { key } = peer
    peer
      .on('stream', (stream) => this.emit('peer-stream', { key, entry, stream }))
      .on('state', (state) => this.emit('peer-state', { key, state }))
      .on('stats', (stats) => this.emit('peer-stats', { key, stats }))
    this.peers.set(key, peer)
    this.emit('peer-added', { key, entry })
    return peer
  }
}

async function takeAnswer(peer: MeshPeer, msg: ReceivedSignal): Promise<void> {
  const answer = descriptionOf(msg.sdp_answer)
  if (!answer) return
  try {
    await peer.onAnswer(answer)
  } catch (failure) {
    console.warn('[mesh] onAnswer', errorMessage(failure))
  }
}

async function renegotiate(peer: MeshPeer, msg: ReceivedSignal): Promise<void> {
  try {
    // The answer travels under the same type as the offer; the other side applies it and returns
    // nothing, so no reply follows a reply.
    const answer = await peer.onRenegotiate({ sdp: descriptionOf(msg.sdp), request: msg.request === true })
    if (answer) peer.send('call:renegotiate', { sdp: answer })
  } catch (failure) {
    console.warn('[mesh] onRenegotiate', peer.key, errorMessage(failure))
  }
}
