import type { AnnotationShape, ConnectionState, LastReplyBy, MessageRecord, PresenceState, Reaction } from './records'
import type { TaskRecord } from './tool-records/tasks'

/** A pushed server event reaches its listeners as the server sent it; `type` tells the kinds apart that share a local event. */
interface ServerFrame {
  type?: string
}

export interface ReadSyncEvent extends ServerFrame {
  notification_ids?: string[]
  notification_id?: string
  /** Null for direct messages. */
  channel?: string | null
}

interface MessageUpdateEvent extends ServerFrame {
  notification_id: string
  channel_slug?: string | null
  reply_count_delta?: number
  last_reply_at?: string | null
  last_reply_by?: LastReplyBy | null
}

interface ReadCursorEvent extends ServerFrame {
  user_tag: string
  last_read_at: string
}

export interface PresenceEntry extends Partial<PresenceState> {
  user_tag: string
}

interface SubscriptionEvent extends ServerFrame {
  channel_slug?: string
  user_tag?: string
}

interface ChannelEvent extends ServerFrame {
  slug?: string
}

interface ImageViewerEvent {
  notification_id: string
  attachment_index: number
}

/** What the user is looking at, as the assistant is told it. */
export type AiContext = { kind: string; [subject: string]: unknown } | null

/** A change of an entry that a plugin shares with the whole organisation; the one who made it is told too. */
export interface SharedEntryChange extends ServerFrame {
  plugin_id: string
  key: string
  /** "create", "delete" (its last subscriber has left), "unsubscribe", or else an update. */
  action?: string
  deleted?: boolean
  actor_user_tag?: string
  value?: unknown
  prev_value?: unknown
  created_by?: string
  last_updated_by?: string
  updated_at?: string
  subscribers?: string[]
}

/** What may happen in a window, by the name under which the transport announces it. */
export interface LocalEvents {
  'ws:state': ConnectionState
  'ws:welcome': { subscriptions: unknown[] }
  'ws:reconnected': Record<string, never>
  'auth:logged-out': Record<string, never>
  'auth:transition-to-main': undefined
  'ai:context:changed': AiContext
  'message:new': MessageRecord
  'messages:read-sync': ReadSyncEvent
  'messages:outbox-flushed': { sent: number; remaining: number }
  'notifications:read-changed': undefined
  'message.update': MessageUpdateEvent
  'message:deleted': ServerFrame & { notification_id: string; deleted_at: string; channel_slug?: string | null }
  'message:edited': ServerFrame & { notification_id: string; body: string; edited_at: string }
  'message:pinned': ServerFrame & { notification_id: string; channel_slug: string; pinned_at: string; pinned_by: string | null }
  'message:unpinned': ServerFrame & { notification_id: string; channel_slug: string }
  'message:reacted': ServerFrame & { notification_id: string; reactions: Reaction[] }
  'message:navigate': { channel_slug?: string | null; peer_tag?: string | null; message_id: string; reply_to_id?: string | null }
  'mail-card:summarized': ServerFrame & { card_id: string; summary: string | null; summary_status: string }
  'message:screen-share-ended': ServerFrame & { notification_id: string; ended_at: string }
  'attachment:annotations-updated': ServerFrame & {
    notification_id: string
    attachment_index: number
    attachment?: { annotations?: AnnotationShape[] }
  }
  'thread.unread': ServerFrame & { parent_id: string; unread_count: number }
  'thread.subscription': ServerFrame & { parent_id: string; parent_deleted?: boolean; parent_deleted_at?: string | null }
  'thread.read': ReadCursorEvent & { parent_id: string }
  'channel.read': ReadCursorEvent & { channel_slug: string }
  'dm.read': ReadCursorEvent
  'presence:update': ServerFrame & PresenceEntry
  'presence:snapshot': ServerFrame & { presence?: PresenceEntry[] }
  'channel:created': ChannelEvent
  'channel:updated': ChannelEvent
  'channel:deleted': ChannelEvent
  'subscription:created': SubscriptionEvent
  'subscription:updated': SubscriptionEvent
  'subscription:deleted': SubscriptionEvent
  'subscription:reordered': SubscriptionEvent
  'section:updated': ServerFrame
  'proposal:changed': ServerFrame & { proposal?: unknown }
  'task:event': TaskEvent
  'calendar:event': ServerFrame & { event_id?: string; event?: unknown }
  'calendar:reminder': ServerFrame & { title: string; start_at: string; minutes_before: number; location?: string | null }
  'mail:new': ServerFrame & { account_id?: string; folder?: string; silent?: boolean; new_count?: number; unseen?: number }
  'mail:contacts:changed': ServerFrame
  'mail:share-downloaded': { filename: string }
  'plugin:shared:changed': SharedEntryChange
  'prefs:updated': ServerFrame & { prefs?: Record<string, unknown> }
  'image-viewer:annotate': ImageViewerEvent
  'image-viewer:download': ImageViewerEvent
}

export type LocalEventName = keyof LocalEvents
export type Unsubscribe = () => void
/** A bridge member that calls back on each event and returns the end of the subscription. */
export type Subscribe<Payload> = (callback: (payload: Payload) => void) => Unsubscribe
export type SubscribeTo<Name extends LocalEventName> = Subscribe<LocalEvents[Name]>

/** A task was created, updated, commented or deleted; `task` is the whole record after the change. */
type TaskEvent = ServerFrame & { task_id?: string; task?: TaskRecord }
