import type { Subscribe } from '../../events'
import type { CallRecording, CallTranscript } from '../../tool-records/call-recordings'

/** One signal between the devices of a call or a screen share; its `type` begins with "call:" or "screen:". */
export interface Signal {
  type: string
  to_user_tag?: string
  to_device_id?: string
  [field: string]: unknown
}

/** A signal as it arrives, with who sent it; what the server itself reports has no sender. The other fields are the sender's word. */
export interface ReceivedSignal extends Signal {
  from_user_tag?: string
  from_device_id?: string
  from_display_name?: string | null
}

export interface SdpAnswer {
  ok: boolean
  sdp?: string
  location?: string
  error?: string
}

export interface CallWindowRequest {
  room_id: string
  role: 'host' | 'guest'
  channel_slug?: string | null
  invitees?: string[]
  /** In the order of `invitees`. */
  invitee_names?: string[]
  host_tag?: string
  host_name?: string
  participants_count?: number
}

/** How a room's media travels: over a media server, or from device to device. */
export interface VoiceMediaConfig {
  /** Over the media server. */
  sfu: boolean
  whip_base?: string
  /** The path under which this device publishes. */
  pub_path?: string
  pub_token?: string
  sub_token?: string
  ice_servers?: RTCIceServer[]
}

/** The message that tells of a recorded call. */
export interface CallMessageRef {
  channel_slug: string | null
  message_id: string
}

/** What the host is told about a recording whose speech it is to write down. */
export interface TranscriptRequest {
  /** Where the uploaded recording lies. */
  audio_url: string
  audio_mime: string
  duration_sec: number
  call_id: string
  room_id: string
  channel_slug?: string | null
  peer_tags: string[]
  peer_names: string[]
  direction: 'outgoing' | 'incoming'
}

export interface VoiceCallBridge {
  sendSignal(signal: Signal): Promise<{ ok: boolean }>
  onSignal: Subscribe<ReceivedSignal>
  getIceServers(): Promise<{ ice_servers: RTCIceServer[] }>
  getMedia(request: { room_id: string; device_id: string }): Promise<VoiceMediaConfig>
  /** Under which path of the media server a device publishes. */
  voicePath(request: { room_id: string; user_tag: string; device_id: string }): Promise<string>
  sdpExchange(request: { url: string; sdp: string }): Promise<SdpAnswer>
  openWindow(request: CallWindowRequest): Promise<unknown>
  isBusy(): Promise<{ busy: boolean }>
  setActive(active: boolean): Promise<unknown>
  /** Reaches `onHistoryChanged` of every window. */
  notifyHistoryChanged(): Promise<unknown>
  onHistoryChanged: Subscribe<unknown>
  createTranscript(recording: TranscriptRequest): Promise<{ id: string }>
  getTranscript(id: string): Promise<CallTranscript | null | undefined>
  putTranscript(id: string, patch: { message_ref: CallMessageRef }): Promise<unknown>
  listMyRecordings(options: { limit: number }): Promise<CallRecording[]>
  retryTranscript(id: string): Promise<unknown>
  deleteRecording(id: string): Promise<unknown>
}

/** An invitation to watch, kept until the viewer's window asks for it. */
interface PendingInvite extends ReceivedSignal {
  sdp_offer?: RTCSessionDescriptionInit
  target_kind?: string
}

interface BroadcastAnswer<Data> {
  ok: boolean
  data?: Data
  error?: string | null
}

export interface ScreenShareBridge {
  sendSignal(signal: Signal): Promise<{ ok: boolean }>
  onSignal: Subscribe<ReceivedSignal>
  /** An invitation that came before the viewer's window was there; given out once. */
  takePendingInvite(callId: string): Promise<PendingInvite | null>
  sdpExchange(url: string, sdp: string): Promise<SdpAnswer>
  selfInfo(): Promise<{ device_id: string; user_tag: string }>
  setActive(active: boolean): Promise<unknown>
  listDisplays(): Promise<{ displays: { device_id: string; room_label: string | null; display_name: string | null }[] }>
  createBroadcast(request: {
    channel_slug?: string
    peer_tags?: string[]
    target_display_device_ids?: string[]
    source_label: string
    sharer_name?: string
  }): Promise<BroadcastAnswer<{ broadcast_id: string; whip_url: string; ice_servers?: RTCIceServer[] }>>
  getBroadcast(
    id: string,
  ): Promise<BroadcastAnswer<{ whep_url: string; ice_servers?: RTCIceServer[]; sharer_name?: string; status: string }>>
  getBroadcastViewers(id: string): Promise<BroadcastAnswer<{ viewers: number }>>
  endBroadcast(id: string): Promise<unknown>
  /** Marks a share's message card as over. */
  endCard(messageId: string): Promise<unknown>
  openSender(target: { channel_slug?: string; peer_tag?: string; peer_name?: string }): Promise<unknown>
  openViewer(request: {
    call_id?: string
    from_name?: string
    mode?: 'join' | 'broadcast'
    sharer_device_id?: string
    broadcast_id?: string
    android_session_id?: string
    android_device_label?: string
  }): Promise<unknown>
  setSenderCompact(compact: boolean): Promise<unknown>
  closeSender(): Promise<unknown>
  closeViewer(callId: string): Promise<unknown>
}
