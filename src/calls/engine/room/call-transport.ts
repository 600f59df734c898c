import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import type { Emitter } from '../emitter'
import type { LinkStats } from '../link-stats'
import type { CallParticipant } from './participants'

/** Where a transport stands: which room, and as whom. */
export interface TransportContext {
  room_id: string
  self: { user_tag: string; display_name: string; device_id: string }
  selfKey: string
}

/** How far the link to a participant has come. */
export type PeerState = RTCIceConnectionState | 'connecting'

export interface PeerEvents {
  'peer-added': [peer: { key: string; entry: CallParticipant }]
  'peer-stream': [peer: { key: string; entry: CallParticipant; stream: MediaStream }]
  'peer-state': [peer: { key: string; state: PeerState }]
  'peer-stats': [peer: { key: string; stats: LinkStats }]
  'peer-removed': [peer: { key: string }]
}

export interface TransportEvents extends PeerEvents {
  /** This device's voice does not get out, in words for the user; null once it does again. */
  error: [text: string | null]
}

/** A signal from one device to another. */
export interface PeerSignal {
  type: string
  fromTag: string
  fromDev: string
  msg: ReceivedSignal
}

/** Carries the voices of a room, whichever way. The microphone stays the room's, which also stops it. */
export interface CallTransport extends Emitter<TransportEvents> {
  start(microphone: MediaStream): void
  addPeer(entry: CallParticipant): void
  removePeer(key: string): void
  handleSignal(signal: PeerSignal): Promise<void>
  setMicMuted(muted: boolean): void
  replaceMic(microphone: MediaStream): Promise<void>
  close(): void
}
