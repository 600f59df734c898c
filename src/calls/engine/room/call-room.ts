import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import { textOf } from '~/platform/bridge/json-fields'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import { Emitter } from '../emitter'
import { getIceServers } from '../ice-servers'
import { callSignalBus } from '../signal-bus'
import { stopTracks } from '../stop-tracks'
import { openMicrophone } from './audio-devices'
import type { CallTransport, PeerEvents, TransportContext } from './call-transport'
import { fetchMediaConfig } from './media-config'
import { MeshTransport } from './mesh-transport'
import { type CallParticipant, peerKey, readRoster } from './participants'
import { type Invitee, type PendingInvite, PendingInvites } from './pending-invites'
import { insistOnSignal, sendCallSignal } from './send-call-signal'
import { SfuTransport } from './sfu-transport'

export interface CallRoomOptions {
  room_id: string
  self: TransportContext['self']
  /** Opened the room to invite others. */
  is_host: boolean
  /** Of a host, rung as soon as the room stands. */
  invitees: Invitee[]
  channel_slug?: string
}

interface CallRoomEvents extends PeerEvents {
  'local-stream': [microphone: MediaStream]
  /** Everybody in the room, this device included. */
  roster: [participants: CallParticipant[]]
  'invite-state': [pending: PendingInvite[]]
  recording: [recording: { active: boolean; by: string | null }]
  /** The call could not start: "mic/ice: " and why. */
  error: [text: string]
  /** The others don't hear this device, in words for the user; null once they do again. The call goes on. */
  'media-error': [text: string | null]
  ended: [Record<string, never>]
}

const joinIntervalMs = 15_000
const directSignals = ['call:invite', 'call:answer', 'call:ice', 'call:renegotiate']

/** This device's part in one call. It hears the room's signals from the start and stays until `leave`. */
export class CallRoom extends Emitter<CallRoomEvents> {
  private readonly options: CallRoomOptions
  private readonly selfKey: string
  private transport: CallTransport | null = null
  /** The peers that the transport has. */
  private readonly remoteKeys = new Set<string>()
  private roster: CallParticipant[] = []
  private localStream: MediaStream | null = null
  private micMuted = false
  private readonly ending = new AbortController()
  /** The names of all who record, the first to begin first; by device, as far as it said. */
  private readonly recorders = new Map<string, string>()
  /** Whether this device records. */
  private isRecording = false
  /** Since when the roster has this device. */
  private joinedAt = ''
  /** Whether the server renews that with each join, so that it tells nothing. */
  private isJoinedAtRenewed = false
  /** Whether the connection was lost since the last roster. */
  private wasCutOff = false
  private readonly pending = new PendingInvites((pending) => this.emit('invite-state', pending))
  private joinTimer?: ReturnType<typeof setInterval>
  private readonly subscriptions: Unsubscribe[]

  constructor(options: CallRoomOptions) {
    super()
    this.options = options
    this.selfKey = peerKey(options.self)
    this.subscriptions = [callSignalBus.subscribeAll((signal) => this.hear(signal))]
  }

  getLocalStream(): MediaStream | null {
    return this.localStream
  }

  getRoster(): CallParticipant[] {
    return this.roster
  }

  /** Of several, whoever began last. */
  getRecordingBy(): string | null {
    return [...this.recorders.values()].at(-1) ?? null
  }

  getPending(): PendingInvite[] {
    return this.pending.list()
  }

  isHost(): boolean {
    return this.options.is_host
  }

  /** Opens the microphone and joins. What goes wrong is told by the event "error". */
  async start(): Promise<void> {
    const { is_host, invitees } = this.options
    // The host is asked for the way while the microphone opens.
    const coming = this.makeTransport()
    try {
      const microphone = await openMicrophone()
      // Meanwhile the user may have hung up, or chosen another.
      if (this.ended || this.localStream) stopTracks(microphone)
      else this.takeMicrophone(microphone)
      if (this.ended) return
      const transport = await coming
      if (this.ended) return
      this.join(transport)
    } catch (failure) {
      if (!this.ended) this.emit('error', `mic/ice: ${errorMessage(failure)}`)
      return
    }
    if (is_host && invitees.length > 0) this.invite(invitees)
  }

  /** Rings those who are not here yet. */
  invite(invitees: Invitee[]): void {
    const { room_id, self, channel_slug } = this.options
    const others = this.roster.filter(({ user_tag }) => user_tag !== self.user_tag)
    const participants = [self, ...others].map(({ user_tag, display_name, device_id }) => ({ user_tag, display_name, device_id }))
    for (const invitee of invitees) {
      if (participants.some(({ user_tag }) => user_tag === invitee.user_tag)) continue
      const { user_tag } = invitee
      this.pending.call(invitee)
      const ring = {
        type: 'call:room-invite',
        room_id,
        to_user_tag: user_tag,
        host_user_tag: self.user_tag,
        from_display_name: self.display_name,
        ...(channel_slug && { channel_slug }),
        participants,
      }
      // A ring whose answer was lost may have been heard: whoever has declined or come is not rung again.
      const ringNow = () => (this.pending.isCalled(user_tag) ? ring : undefined)
      insistOnSignal(ringNow, this.ending.signal, () => this.pending.mark(user_tag, 'timeout'))
    }
    this.emit('invite-state', this.getPending())
  }

  /** Also holds for a microphone that is still being opened, and for every later one. */
  setMicMuted(muted: boolean): void {
    this.micMuted = muted
    this.applyMute()
    this.transport?.setMicMuted(muted)
  }

  async replaceMic(microphone: MediaStream): Promise<void> {
    if (this.ended) return stopTracks(microphone)
    stopTracks(this.localStream)
    this.takeMicrophone(microphone)
    this.emit('local-stream', microphone)
    await this.transport?.replaceMic(microphone)
  }

  announceRecording(active: boolean): void {
    const { room_id, self } = this.options
    this.isRecording = active
    sendCallSignal({ type: 'call:recording', room_id, from_display_name: self.display_name, active })
  }

  leave(): void {
    if (this.ended) return
    this.ending.abort()
    sendCallSignal({ type: 'call:leave', room_id: this.options.room_id })
    clearInterval(this.joinTimer)
    this.pending.clear()
    this.transport?.close()
    this.transport = null
    this.remoteKeys.clear()
    stopTracks(this.localStream)
    this.localStream = null
    for (const unsubscribe of this.subscriptions) unsubscribe()
    this.emit('ended', {})
  }

  private get ended(): boolean {
    return this.ending.signal.aborted
  }

  private takeMicrophone(microphone: MediaStream): void {
    this.localStream = microphone
    this.applyMute()
  }

  private applyMute(): void {
    for (const track of this.localStream?.getAudioTracks() ?? []) track.enabled = !this.micMuted
  }

  private async makeTransport(): Promise<CallTransport> {
    const { room_id, self } = this.options
    const context = { room_id, self, selfKey: this.selfKey }
    const config = await fetchMediaConfig(room_id, self.device_id, this.ending.signal)
    return config.sfu ? new SfuTransport(context, config) : new MeshTransport(context, await getIceServers())
  }

  /** The transport is ready before anybody can learn of this device and call it. */
  private join(transport: CallTransport): void {
    if (!this.localStream) return
    this.transport = transport
    this.forward(transport)
    this.sendJoin()
    this.joinTimer = setInterval(() => this.sendJoin(), joinIntervalMs)
    this.subscriptions.push(
      // Whoever came while the connection was lost is not to wait for the next one.
      catchUpAfterReconnect(async () => this.sendJoin()),
      api.onConnectionState((state) => {
        if (state !== 'connected') this.wasCutOff = true
      }),
    )
    transport.start(this.localStream)
    this.emit('local-stream', this.localStream)
  }

  private sendJoin(): void {
    const { room_id, self } = this.options
    // Nobody can be rung from outside of the room.
    insistOnSignal(() => ({ type: 'call:join', room_id, display_name: self.display_name }), this.ending.signal)
    // The others may have missed it, or have taken this device for gone.
    if (this.isRecording) this.announceRecording(true)
  }

  private forward(transport: CallTransport): void {
    transport
      .on('peer-added', (peer) => {
        // Whoever called before a roster named them leaves with the roster too.
        this.remoteKeys.add(peer.key)
        this.emit('peer-added', peer)
      })
      .on('peer-stream', (peer) => this.emit('peer-stream', peer))
      .on('peer-state', (peer) => this.emit('peer-state', peer))
      .on('peer-stats', (peer) => this.emit('peer-stats', peer))
      .on('peer-removed', (peer) => this.emit('peer-removed', peer))
      .on('error', (text) => this.emit('media-error', text))
  }

  private hear(signal: ReceivedSignal): void {
    const { type, from_user_tag, from_device_id, to_device_id } = signal
    if (this.ended || (textOf(signal.room_id) ?? signal.call_id) !== this.options.room_id) return
    if (type === 'call:roster') this.applyRoster(readRoster(signal.participants))
    if (type === 'call:recording') this.hearRecording(signal)
    if (type === 'call:room-invite-timeout') this.pending.mark(textOf(signal.invitee_tag), 'timeout')
    if (type === 'call:room-decline') this.pending.mark(from_user_tag, 'declined')
    if (!directSignals.includes(type) || !from_user_tag || !from_device_id) return
    if (to_device_id && to_device_id !== this.options.self.device_id) return
    void this.transport?.handleSignal({ type, fromTag: from_user_tag, fromDev: from_device_id, msg: signal })
  }

  private hearRecording({ active, from_display_name, from_user_tag, from_device_id }: ReceivedSignal): void {
    const key = from_user_tag && from_device_id ? peerKey({ user_tag: from_user_tag, device_id: from_device_id }) : ''
    if (active === true) this.recorders.set(key, from_display_name || from_user_tag || '상대')
    else this.recorders.delete(key)
    this.tellRecording()
  }

  private tellRecording(): void {
    const by = this.getRecordingBy()
    this.emit('recording', { active: by !== null, by })
  }

  private applyRoster(roster: CallParticipant[]): void {
    this.roster = roster
    this.emit('roster', roster)
    this.pending.drop(roster.map(({ user_tag }) => user_tag))
    // A window that is closed ends its recording without a word.
    const gone = [...this.recorders.keys()].filter((key) => key && !roster.some((entry) => peerKey(entry) === key))
    for (const key of gone) this.recorders.delete(key)
    if (gone.length > 0) this.tellRecording()
    const { transport } = this
    if (!transport) return
    const present = new Map(roster.map((entry) => [peerKey(entry), entry]))
    const self = present.get(this.selfKey)
    present.delete(this.selfKey)
    const hasReturned = self && this.noticeReturn(self)
    for (const key of [...this.remoteKeys]) {
      // The others call anew by themselves.
      const isToCall = hasReturned && this.selfKey < key
      if (isToCall || !present.has(key)) this.removePeer(transport, key)
    }
    for (const [key, entry] of present) {
      if (this.remoteKeys.has(key)) continue
      this.remoteKeys.add(key)
      transport.addPeer(entry)
    }
  }

  /** Whether this device had been taken for gone, after a long silence. The others have given it up then, and its links are dead. */
  private noticeReturn({ joined_at }: CallParticipant): boolean {
    const isNew = this.joinedAt !== '' && joined_at !== this.joinedAt
    if (isNew && !this.wasCutOff) this.isJoinedAtRenewed = true
    this.joinedAt = joined_at
    this.wasCutOff = false
    return isNew && !this.isJoinedAtRenewed
  }

  private removePeer(transport: CallTransport, key: string): void {
    this.remoteKeys.delete(key)
    transport.removePeer(key)
  }
}
