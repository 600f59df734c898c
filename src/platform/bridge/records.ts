/** Records that cross the bridge: messages, channels, people and settings. Field names are those of the wire. */

export interface MessageSender {
  type: 'user' | 'service'
  /** User tag of a person, id of a service; empty when the server gave none. */
  id: string
  display_name?: string | null
}

export interface Reaction {
  emoji: string
  count: number
  user_tags: string[]
}

/** Who wrote the newest reply of a thread, as messages and inbox rows keep it. */
export interface LastReplyBy {
  id: string
  display_name?: string | null
  at: string
}

export interface Point {
  x: number
  y: number
}

/** A mark drawn on a picture; coordinates are pixels of the stored picture. The `pos` of a text is the left end of its baseline. */
export type AnnotationShape =
  | { type: 'arrow'; start: Point; end: Point; color: string; width: number }
  | { type: 'rect'; start: Point; end: Point; color: string; width: number }
  | { type: 'text'; pos: Point; text: string; color: string; fontSize: number }
  | { type: 'pen'; points: Point[]; color: string; width: number }

export interface AttachmentRecord {
  /** A server path, as a rule below "/uploads/", or an absolute address. */
  url: string
  name: string
  mime: string
  size: number
  width?: number
  height?: number
  thumbUrl?: string
  thumbWidth?: number
  thumbHeight?: number
  /** A tiny blurred preview as a data address, shown until the picture has loaded. */
  blurDataUri?: string
  annotations?: AnnotationShape[]
}

export type Priority = 'low' | 'normal' | 'high'

/** One chat message as every conversation view holds it. */
export interface MessageRecord {
  /** The server's notification id, or a temporary id beginning "tmp_" while the message is being sent. */
  id: string
  /** The temporary id the row was sent under; lists key their rows by it, so a row keeps its place when `id` changes. */
  client_key?: string
  /** Null for a direct message. */
  channel_slug: string | null
  /** On the row of a password's card in a channel, while that is sent, those it was shared with: another attempt goes to them too. */
  target_users?: string[]
  sender: MessageSender | null
  title: string | null
  body: string
  priority: Priority
  /** "standard" or that of a card (`card-records.ts`); a type this client does not know is shown as plain text. */
  msg_type: string
  /** The card of a special message type stands under a key of its own. */
  payload: Record<string, unknown> | null
  attachments: AttachmentRecord[]
  /** Epoch milliseconds. */
  received_at: number
  read: boolean
  muted?: boolean
  pending?: boolean
  /** The host keeps the message in its offline queue; its echo settles the row. */
  queued?: boolean
  /** Why sending failed, as the user reads it. */
  error?: string | null
  reply_to_id?: string | null
  reply_count?: number
  last_reply_at?: string | null
  last_reply_by?: LastReplyBy | null
  edited_at?: string | null
  deleted_at?: string | null
  pinned_at?: string | null
  pinned_by?: string | null
  reactions?: Reaction[]
}

export interface ChannelSubscription {
  subscribed: boolean
  pinned?: boolean
  pinned_at?: string | null
  sort_order?: number
  muted?: boolean
  section_id?: string | null
  /** Messages below it are filtered out for this user; "low" when absent. */
  min_priority?: Priority
}

export interface ChannelRecord {
  _id?: string
  slug: string
  name: string
  description?: string
  /** Absent or "channel" for a plain channel; the others belong to a project or a sales proposal. */
  kind?: string | null
  visibility: 'public' | 'private'
  history_visibility?: 'full' | 'since_join'
  tags?: string[]
  archived?: boolean
  archived_at?: string | null
  archived_by?: string | null
  created_by?: string | null
  default_subscribe?: boolean
  default_priority?: Priority
  unread_count?: number
  message_count?: number
  mention_count?: number
  last_activity_at?: string | null
  subscription?: ChannelSubscription | null
}

export interface UserProfile {
  user_tag: string
  display_name: string | null
  email: string | null
  /** A server path beginning with "/", or an absolute, data or blob address. */
  avatar_url: string | null
  departed?: boolean
  last_seen_at?: string | null
}

export interface PresenceState {
  online: boolean
  last_seen_at: string | null
}

/** How far one member has read a channel or thread, and since when they belong to it. */
export interface ReadMember {
  user_tag: string
  last_read_at?: string | null
  subscribed_at?: string | null
}

export interface AppSettings {
  server_url: string
  /** Empty while no device is registered. */
  client_token: string
  client_token_expires_at: string | null
  device_id: string | null
  device_key: string | null
  /** Empty while nobody is signed in. */
  user_tag: string
  user_sub: string | null
  display_name: string | null
  /** The name before the user's own override. */
  base_display_name: string | null
  custom_display_name: string | null
  email: string | null
  avatar_url: string | null
  user_kind: 'internal' | 'external'
  device_name: string
  auto_launch: boolean
  mute_all: boolean
  notification_sound: boolean
  /** Whether a run of messages of one sender shows its profile once or on every message. */
  message_grouping: 'grouped' | 'per-message'
  calendar_quick_parser_enabled: boolean
  calendar_ai_parser_enabled: boolean
  calendar_ai_parser_memory_acknowledged: boolean
  display_mode: 'personal' | 'display' | 'signage'
  display_channel: string | null
  room_label: string | null
  signage_label: string | null
  signage_location: string | null
  signage_orientation: 'landscape' | 'portrait'
  /** The application's version and operating system, where the host adds them. */
  version?: string
  platform?: string
}

export interface TaskStats {
  assigned_active: number
  requester_active: number
  overdue: number
}

export type ConnectionState = 'disconnected' | 'connecting' | 'connected'
