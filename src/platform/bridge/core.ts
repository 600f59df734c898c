import type { SubscribeTo } from './events'
import type {
  AnnotationShape,
  AppSettings,
  AttachmentRecord,
  ChannelRecord,
  ConnectionState,
  LastReplyBy,
  MessageRecord,
  Priority,
  ReadMember,
  UserProfile,
} from './records'

/** Which messages to fetch: a page of a channel, of the direct conversations, or of a thread. */
export interface MessageQuery {
  /** A slug; null or absent asks for direct messages. */
  channel?: string | null
  /** Narrows direct messages to one peer. */
  dmPeer?: string
  selfTag?: string
  threadOf?: string
  limit?: number
  aroundMs?: number
  beforeMs?: number
  afterMs?: number
  /** Only a host with a local cache answers these three; the browser answers an empty list. */
  id?: string
  unreadOnly?: boolean
  ascending?: boolean
}

/** The card data of special message types stand under the type's key. */
export interface SendMessageRequest {
  channel?: string
  /** Recipients of a direct message, or of a shared password beside `channel`. */
  to?: string[]
  body: string
  attachments?: AttachmentRecord[]
  title?: string
  priority?: Priority
  reply_to_id?: string
  msg_type?: string
  forward?: unknown
  secret?: unknown
  camera?: unknown
  mail_card?: unknown
  vault_file?: unknown
  screen_share?: unknown
  android_mirror?: unknown
  inventory?: unknown
}

/** An answer with neither an id nor `queued` leaves it open whether the message arrived. */
export interface SendMessageResult {
  notification_id?: string
  /** The host has no connection and keeps the message until it returns. */
  queued?: boolean
  queued_count?: number
}

export interface ReplyMeta {
  id: string
  reply_count: number
  last_reply_at: string | null
  last_reply_by: (Omit<LastReplyBy, 'at'> & { at?: string }) | null
}

export interface HydrationResult {
  inserted: number
  updated: number
  total_fetched: number
  has_more: boolean
  oldest_at: string | null
}

export interface NotificationFeedPage {
  messages: MessageRecord[]
  has_more: boolean
  oldest_at: string | null
  last_read_at: string | null
  unread: number
}

export interface SidebarSection {
  section_id: string
  name: string
  emoji?: string | null
  collapsed?: boolean
  sort_order?: number
}

export interface SubscriptionRow {
  channel_slug: string
}

export interface AuthConfig {
  sso_enabled?: boolean
  authorization_endpoint?: string
  token_endpoint?: string
  end_session_endpoint?: string
  client_id?: string
}

export interface AppInfo {
  /** "web", or the desktop's "darwin", "win32" or "linux". */
  platform: string
  version: string
  hostname: string
  user_data_path: string
  arch?: string
  /** Versions of the desktop host's own parts. */
  framework_version?: string
  browser_version?: string
  runtime_version?: string
}

export interface FoundUser extends UserProfile {
  platform?: string | null
}

export interface ChannelMember {
  user_tag: string
  display_name?: string | null
  email?: string | null
  platform?: string | null
  user_kind?: 'internal' | 'external'
  muted?: boolean
  online?: boolean
}

interface ChannelInvite {
  email: string
}

export interface ChannelAuditEntry {
  action: string
  actor_tag: string | null
  actor_display_name?: string | null
  actor_is_admin?: boolean
  target_tag?: string | null
  target_display_name?: string | null
  detail_before?: string | null
  detail_after?: string | null
  created_at: string
}

export interface DeviceEntry {
  _id: string
  device_name: string
  platform: string
  app_version?: string
  last_seen_at?: string | null
}

export interface MessageRevisions {
  current: { body: string; edited_at: string | null }
  revisions: { body: string; replaced_at: string | null }[]
}

export interface CreateChannelRequest {
  slug: string
  name: string
  description?: string
  visibility: 'public' | 'private'
  default_priority?: Priority
  member_user_tags?: string[]
}

export interface ReorderRequest {
  pinned_slugs: string[]
  sections: { section_id: string | null; slugs: string[] }[]
}

export interface UploadProgress {
  sent: number
  total: number
}

export interface DownloadProgress {
  received: number
  total: number
  done: boolean
}

/** Only the browser and the phone take a file as `data`, which they send from its disk. */
export type UploadInput = Blob | { data: Uint8Array<ArrayBuffer> | ArrayBuffer | File; name?: string; mime?: string; category?: string }

/** One picture of several that belong together. */
export interface GalleryItem {
  src: string
  thumb?: string
  width?: number
  height?: number
  name?: string
  attachment_index?: number
  annotations?: AnnotationShape[]
}

export interface ImageWindowRequest {
  notification_id: string | null
  attachment_index: number
  title: string
  src: string
  width?: number
  height?: number
  can_annotate: boolean
  annotations?: AnnotationShape[]
  gallery?: GalleryItem[]
  /** The one to show first. */
  gallery_index?: number
  /** For a picture that is no message's attachment: where drawings on it are kept. */
  annotate_scope?: string
  annotate_ref_id?: string
  annotate_target?: string
}

export interface DocumentRequest {
  /** The upload's path below "/uploads/". */
  key: string
  name: string
  mime: string
  size: number
}

interface Done {
  ok: boolean
  error?: string
}

/**
 * The messenger itself: settings, channels, messages, people, files. What is optional an older desktop application may lack;
 * call it with `?.`.
 */
export interface CoreBridge {
  /** Set on the bridge that this system installs itself, in a browser or the phone shell. */
  __web?: boolean
  __desktop?: boolean

  zoom: { getFactor(): number; setFactor(factor: number): void }
  getAppInfo(): Promise<AppInfo>
  getSettings(): Promise<AppSettings>
  saveSettings(patch: Partial<AppSettings>): Promise<AppSettings>

  fetchAuthConfig(serverUrl: string): Promise<AuthConfig>
  /** In a browser it never settles: the page leaves for the identity provider. */
  ssoLoginAndRegister(serverUrl: string): Promise<void>
  logout(): Promise<AppSettings>
  getConnectionState(): Promise<ConnectionState>
  reconnect(): Promise<Done>
  dismissToasts?(messageIds: string[]): void
  dismissAllToasts?(): void
  notifyNotificationsRead?(): void

  /** `unreadByChannel` and the like go by the last list that was asked for. Screens ask `loadChannels`, which shows the numbers of both. */
  fetchChannels(): Promise<ChannelRecord[]>
  fetchChannelMembers(slug: string): Promise<ChannelMember[]>
  fetchChannelReadState?(slug: string): Promise<{ members: ReadMember[] }>
  createChannel(request: CreateChannelRequest): Promise<unknown>
  subscribeChannel(slug: string): Promise<unknown>
  unsubscribeChannel(slug: string): Promise<unknown>
  addChannelMember(slug: string, userTag: string): Promise<unknown>
  removeChannelMember(slug: string, userTag: string): Promise<unknown>
  setChannelTags(slug: string, tags: string[]): Promise<{ channel?: Partial<ChannelRecord> } | undefined>
  fetchChannelMemberAudit(slug: string): Promise<ChannelAuditEntry[]>
  archiveChannel(slug: string): Promise<unknown>
  unarchiveChannel(slug: string): Promise<unknown>
  setChannelVisibility(slug: string, visibility: 'public' | 'private'): Promise<unknown>
  setChannelHistoryVisibility(slug: string, value: 'full' | 'since_join'): Promise<unknown>
  renameChannel(slug: string, name: string): Promise<unknown>
  updateSubscription?(slug: string, patch: { last_read_at?: string; muted?: boolean; min_priority?: Priority }): Promise<unknown>
  pinChannel(slug: string, pinned: boolean): Promise<unknown>
  fetchSubscriptions(): Promise<SubscriptionRow[]>
  reorderChannels(order: ReorderRequest): Promise<unknown>
  unreadByChannel(): Promise<Record<string, number>>
  totalByChannel(): Promise<Record<string, number>>
  mentionByChannel?(): Promise<Record<string, number>>
  /** Epoch milliseconds by slug. */
  lastActivityByChannel?(): Promise<Record<string, number>>

  sections: {
    list(): Promise<SidebarSection[]>
    create(section: { name: string; emoji?: string | null }): Promise<unknown>
    update(id: string, patch: Partial<Omit<SidebarSection, 'section_id'>>): Promise<unknown>
    delete(id: string): Promise<unknown>
  }
  prefs?: {
    get(prefix?: string): Promise<Record<string, unknown>>
    set(entries: Record<string, unknown>): Promise<Record<string, unknown>>
    onUpdated?: SubscribeTo<'prefs:updated'>
  }
  routing: {
    getAnalysisPref(): Promise<boolean>
    setAnalysisPref(enabled: boolean): Promise<boolean>
  }

  fetchMessages(query: MessageQuery): Promise<MessageRecord[]>
  sendMessage(request: SendMessageRequest): Promise<SendMessageResult>
  deleteMessage(id: string): Promise<unknown>
  editMessage(id: string, text: string): Promise<{ body?: string; edited_at?: string; unchanged?: boolean }>
  fetchMessageRevisions(id: string): Promise<MessageRevisions>
  pinMessage(id: string): Promise<unknown>
  unpinMessage(id: string): Promise<unknown>
  fetchPinnedMessages(conversationKey: string): Promise<{ messages: MessageRecord[] }>
  reactToMessage(id: string, emoji: string): Promise<{ reactions?: MessageRecord['reactions'] }>
  /** Searches what the host keeps itself; the browser keeps nothing and answers an empty list. */
  searchMessages(search: { query: string; channel?: string; limit?: number }): Promise<MessageRecord[]>
  /** Never fails; what could not be marked stays unread. */
  markRead(target: { channel?: string | null; id?: string }): Promise<Done>
  saveAttachmentAnnotations(request: {
    notification_id: string
    attachment_index: number
    annotations: AnnotationShape[]
  }): Promise<unknown>
  fetchThreadReadState?(parentId: string): Promise<{ members?: ReadMember[] }>
  fetchDmReadState?(peerTag: string): Promise<{ last_read_at?: string | null }>
  mintBacklogTaskKey(slug: string, messageId: string): Promise<{ task_key: string; exp: unknown; ttl_seconds: number }>

  fetchNotificationFeed(page?: { before?: string; limit?: number }): Promise<NotificationFeedPage>
  fetchNotificationFeedUnread?(): Promise<{ unread: number; last_read_at: string | null }>
  markNotificationFeedRead?(upTo?: string): Promise<{ last_read_at: string | null }>

  searchUsers(query: string, limit?: number): Promise<FoundUser[]>
  resolveProfiles(tags: string[]): Promise<UserProfile[]>
  profile: {
    setName(name: string): Promise<Partial<Pick<AppSettings, 'display_name' | 'base_display_name' | 'custom_display_name'>>>
    setAvatar(image: { data: ArrayBuffer; name: string; mime: string }): Promise<{ avatar_url?: string | null }>
    removeAvatar(): Promise<unknown>
  }
  listMyDevices(): Promise<DeviceEntry[]>
  createInvite(slug: string, email: string): Promise<{ invite?: { email?: string; token?: string } }>
  listInvites(slug: string): Promise<ChannelInvite[]>
  revokeInvite(slug: string, email: string): Promise<number>
  getPendingInviteToken(): Promise<string | null>

  subscribePresence(tags: string[]): Promise<Done>
  unsubscribePresence(tags: string[]): Promise<Done>
  queryPresence(tags: string[]): Promise<Done>

  /** The signal is for browser and phone alone: it may not pass the bridge of a desktop host. */
  uploadFile(input: UploadInput, onProgress?: (progress: UploadProgress) => void, signal?: AbortSignal): Promise<AttachmentRecord>
  openImageWindow(request: ImageWindowRequest): Promise<Done>
  openDocumentWindow(document: DocumentRequest): Promise<Done>
  openExternal(address: string): Promise<Done>
  writeTextToClipboard?(text: string): Promise<Done>
  showItemInFolder(path: string): Promise<Done>
  saveFileAs(file: { name: string; mime?: string; data: BlobPart }): Promise<{ saved: boolean; path?: string }>
  downloadFile(
    file: { url: string; name: string; mime?: string },
    onProgress?: (progress: DownloadProgress) => void,
  ): Promise<{ saved: boolean; path?: string; canceled?: boolean; error?: string }>
  fetchAttachment(reference: { url: string; mime?: string; absolute_url?: string }): Promise<{
    cached: boolean
    data_base64?: string
    mime?: string
  }>

  syncDmConversations(): Promise<{ conversations: number; inserted: number }>
  hydrateInbox(options: { limit?: number; peer?: string; before?: string }): Promise<HydrationResult>
  hydrateChannelHistory(slug: string, options: { limit?: number; before?: string }): Promise<HydrationResult>
  /** A host with a local cache answers the channel's reply counts; the browser answers nothing of use. */
  syncChannelReplyMeta?(slug: string): Promise<ReplyMeta[] | { ok: boolean }>
  outboxCount(): Promise<number>
  outboxFlush(): Promise<{ flushed: number }>

  onMessage: SubscribeTo<'message:new'>
  onConnectionState: SubscribeTo<'ws:state'>
  onWelcome: SubscribeTo<'ws:welcome'>
  onLoggedOut: SubscribeTo<'auth:logged-out'>
  onReadSync: SubscribeTo<'messages:read-sync'>
  onTransitionToMain: SubscribeTo<'auth:transition-to-main'>
  onWsReconnected?: SubscribeTo<'ws:reconnected'>
  onMessageUpdate?: SubscribeTo<'message.update'>
  onMessageDeleted?: SubscribeTo<'message:deleted'>
  onMessageEdited?: SubscribeTo<'message:edited'>
  onMessagePinned?: SubscribeTo<'message:pinned'>
  onMessageUnpinned?: SubscribeTo<'message:unpinned'>
  onMessageReacted?: SubscribeTo<'message:reacted'>
  onMailCardSummarized?: SubscribeTo<'mail-card:summarized'>
  onMessageScreenShareEnded?: SubscribeTo<'message:screen-share-ended'>
  onAttachmentAnnotationsUpdated?: SubscribeTo<'attachment:annotations-updated'>
  onThreadUnread?: SubscribeTo<'thread.unread'>
  onThreadSubscription?: SubscribeTo<'thread.subscription'>
  onThreadRead?: SubscribeTo<'thread.read'>
  onChannelRead?: SubscribeTo<'channel.read'>
  onDmRead?: SubscribeTo<'dm.read'>
  onPresenceUpdate?: SubscribeTo<'presence:update'>
  onPresenceSnapshot?: SubscribeTo<'presence:snapshot'>
  onChannelCreated?: SubscribeTo<'channel:created'>
  onChannelUpdated?: SubscribeTo<'channel:updated'>
  onChannelDeleted?: SubscribeTo<'channel:deleted'>
  onSubscriptionCreated?: SubscribeTo<'subscription:created'>
  onSubscriptionUpdated?: SubscribeTo<'subscription:updated'>
  onSubscriptionDeleted?: SubscribeTo<'subscription:deleted'>
  onSubscriptionReordered?: SubscribeTo<'subscription:reordered'>
  onSectionsUpdated?: SubscribeTo<'section:updated'>
  onProposalChanged?: SubscribeTo<'proposal:changed'>
  onTaskEvent?: SubscribeTo<'task:event'>
  onCalendarEvent?: SubscribeTo<'calendar:event'>
  onCalendarReminder?: SubscribeTo<'calendar:reminder'>
  onNotificationsReadChanged?: SubscribeTo<'notifications:read-changed'>
  onOutboxFlushed?: SubscribeTo<'messages:outbox-flushed'>
  onNavigateMessage?: SubscribeTo<'message:navigate'>
  onImageViewerAnnotate?: SubscribeTo<'image-viewer:annotate'>
  onImageViewerDownload?: SubscribeTo<'image-viewer:download'>
}
