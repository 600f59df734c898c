/** What special messages carry in `payload`, each below the key named here. A card leaves out the lines of missing fields. */

/** Key "doc_request". */
export interface DocRequestPayload {
  request_id: string
  title?: string
  mode?: 'assigned' | 'open'
  status?: 'open' | 'closed'
  due_at?: string | null
  requester_tag?: string
  assignee_count?: number
}

/** Key "ack_request". */
export interface AckRequestPayload {
  request_id: string
  title?: string
  status?: 'open' | 'closed'
  due_at?: string | null
  required_count?: number
}

/** Key "mail_card". */
export interface MailCardPayload {
  card_id: string
  subject?: string
  from_name?: string
  from_addr?: string
  date?: string
  preview?: string
  has_attach?: boolean
  attach_count?: number
  summary?: string
  /** Absent while nobody has asked for a summary. */
  summary_status?: 'pending' | 'completed' | 'failed'
}

/** Key "vault_file": a file of the library. The message points at it and carries neither bytes nor address. */
export interface VaultFilePayload {
  file_id: string
  name?: string
  mime?: string
  size?: number
  version_no?: number
}

/** Key "inventory". */
export interface InventoryPayload {
  item_id?: string
  /** "file", "recording", "image", "link", "note", "receipt", "contact", or another text. */
  kind?: string
  title?: string
  owner_user_tag?: string
  thumb_url?: string
}

/** Key "forward"; the forwarder's comment is the message's own body, the files are its own attachments. */
export interface ForwardPayload {
  original_sender_tag?: string | null
  original_sender_name?: string | null
  source?: 'channel' | 'dm'
  /** Name of the channel it came from. */
  source_label?: string | null
  original_title?: string | null
  original_body?: string
  reply_count?: number
  last_reply_at?: string | null
  last_reply_by_tag?: string | null
  last_reply_by_name?: string | null
}

/** Key "report". */
export interface ReportPayload {
  title?: string
  summary?: string
  kpis: { label: string; value: string }[]
  slug?: string
  share_token?: string
  portal_base?: string
  /** The component's revision as the sender knew it. */
  rev?: unknown
}

/** Key "screen_share". */
export interface ScreenSharePayload {
  call_id?: string
  sharer_tag?: string
  sharer_name?: string
  sharer_device_id?: string
  source_label?: string
  status?: 'live' | 'ended'
  /** Absent for a share that viewers join directly. */
  mode?: 'broadcast'
  broadcast_id?: string
}

/** Key "android_mirror". */
export interface AndroidMirrorPayload {
  session_id?: string
  /** "live" while the test can be joined. */
  status?: string
  device_label?: string
  control_allowed?: boolean
  screen_call_id?: string
  screen_sharer_device_id?: string
  host_name?: string
  host_user_tag?: string
}

/** Key "secret": a password of the vault; the password itself is never part of it. */
export interface SecretCard {
  entry_id: string
  entry_title?: string
  username?: string
  level?: 'use' | 'edit'
  expires_at?: null
}

/** Key "camera". */
export interface CameraPayload {
  name?: string
  label?: string
  vendor?: string
  location?: string
  /** Address of a picture, or a data address. */
  thumbnail?: string
  /** "whep" and "mse" play directly; anything else is an RTSP stream. */
  protocol?: string
  url?: string
  transport?: string
  codec_hint?: string
}
