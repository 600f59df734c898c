import type { Subscribe } from '../../events'

/** One signal between the devices of a call or a screen share; its `type` begins with "call:" or "screen:". */
export interface Signal {
  type: string
  to_user_tag?: string
  to_device_id?: string
  [field: string]: unknown
}

/** A signal as it arrives, with who sent it. */
export interface ReceivedSignal extends Signal {
  from_user_tag: string
  from_device_id: string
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
export type VoiceMediaConfig = unknown
export type CallRecording = unknown
export type CallTranscript = unknown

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
  createTranscript(recording: object): Promise<{ id: string }>
  getTranscript(id: string): Promise<CallTranscript | null | undefined>
  putTranscript(id: string, patch: { message_ref: string }): Promise<unknown>
  listMyRecordings(options: { limit: number }): Promise<CallRecording[]>
  retryTranscript(id: string): Promise<unknown>
  deleteRecording(id: string): Promise<unknown>
}

interface BroadcastAnswer<Data> {
  ok: boolean
  data?: Data
  error?: string
}

export interface ScreenShareBridge {
  sendSignal(signal: Signal): Promise<{ ok: boolean }>
  onSignal: Subscribe<ReceivedSignal>
  /** An invitation that came before the viewer's window was there; given out once. */
  takePendingInvite(callId: string): Promise<(ReceivedSignal & { sdp_offer?: string; target_kind?: string }) | null>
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
  getBroadcastViewers(id: string): Promise<BroadcastAnswer<{ viewers: unknown }>>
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
