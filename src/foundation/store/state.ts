import type { ParentReplyChange } from '~/foundation/conversations/message-changes'
import type { ReplyMeta, SubscriptionRow } from '~/platform/bridge/core'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { ThreadInboxItem } from '~/platform/bridge/namespaces/threads'
import type {
  AnnotationShape,
  AppSettings,
  ChannelRecord,
  ConnectionState,
  MessageRecord,
  Reaction,
  ReadMember,
  TaskStats,
  UserProfile,
} from '~/platform/bridge/records'
import type { GetState, SetState } from './selector-store'

export const mainViews = [
  'channel',
  'plugin',
  'browse',
  'archived-channels',
  'thread-inbox',
  'status-board',
  'projects',
  'proposals',
  'pending-projects',
  'calendar',
  'dm',
] as const

/** What the main area shows. With "channel" and the conversation "__direct__" that is the notification centre. */
export type MainView = (typeof mainViews)[number]

export interface ReadCursors {
  /** User tag to the time read up to, in epoch milliseconds; 0 = nothing read. */
  cursors: Record<string, number>
  /** User tag to the time of joining; 0 = not recorded. */
  since: Record<string, number>
  /** Everybody who counts is known, and not only those whose reading was announced. */
  isLoaded?: boolean
}

/** One row of the direct-conversation list. */
export interface DirectConversation {
  peer_tag: string
  display_name: string
  last_message: MessageRecord
  last_at: number
  unread: number
  total: number
}

export interface ScreenRect {
  left: number
  top: number
  width: number
  height: number
}

export interface ImageViewerRequest {
  kind: 'annotate' | 'download'
  notification_id: string
  attachment_index: number
}

interface PluginInitArg {
  plugin_id: string
  arg: unknown
}

export interface ScrollMatch {
  msgType?: string
  hasAttachment?: boolean
}

export type Counts = Record<string, number>

export interface AppData {
  settings: AppSettings | null
  channels: ChannelRecord[]
  subscriptions: SubscriptionRow[]
  /** Messages of the open conversation and whatever arrived meanwhile, newest first, at most 2000. */
  messages: MessageRecord[]
  /** A channel slug, "dm:" and a user tag, or "__direct__". */
  currentChannel: string | null
  currentPlugin: string | null
  view: MainView
  browseInitialQuery: string | null
  connection: ConnectionState
  unreadByChannel: Counts
  totalByChannel: Counts
  mentionByChannel: Counts
  /** Last activity by channel in epoch milliseconds; only moves forward. */
  activityByChannel: Counts
  /** The counts that came with the last channel list. */
  serverUnreadSeed: Counts
  serverTotalSeed: Counts
  serverMentionSeed: Counts
  /** Conversations opened in this window. */
  hydratedChannels: ReadonlySet<string>
  profiles: Record<string, UserProfile>
  userCard: { tag: string; anchor: ScreenRect } | null
  dmPanelPeer: string | null
  /** The signed-in user's own names for other people. */
  aliases: Record<string, string>
  aliasOwner: string | null
  messageMemos: Record<string, string>
  messageMemoOwner: string | null
  directConversations: DirectConversation[]
  /** True for a list that could not be read so far, false once it was read: only then does an empty one say anything. */
  missingLists: { channels?: boolean; direct?: boolean }
  imageViewerRequest: ImageViewerRequest | null
  /** Messages that arrived in the last moments, for highlighting. */
  recentlyArrived: ReadonlySet<string>
  tasksStats: TaskStats
  tasksUnreadCount: number
  mailUnreadCount: number
  calendarTodayCount: number
  notificationFeedUnread: number
  /** One-shot scroll targets; the view that acts on one clears it. */
  pendingScrollMessageId: string | null
  /** The message itself, where whoever asks for it holds it: a browser can't look one up by its id. */
  pendingScrollMessage: MessageRecord | null
  pendingScrollMatch: ScrollMatch | null
  pendingScrollReplyId: string | null
  pluginInitArg: PluginInitArg | null
  readStateByChannel: Record<string, ReadCursors>
  readStateByThread: Record<string, ReadCursors>
  dmReadByPeer: Counts
  threadOpen: string | null
  /** Replies by parent id, oldest first. */
  threadReplies: Record<string, MessageRecord[]>
  threadUnreadByParent: Counts
  threadTotalUnread: number
  /** Threads whose notices the user has switched off, as far as this window knows. */
  threadMutedByParent: Record<string, boolean>
  threadInbox: ThreadInboxItem[]
  zoomFactor: number
}

export interface MessageActions {
  setMessages(list: MessageRecord[]): void
  /** Replaces the list by a server page (newest first) but keeps local rows the page cannot know yet. */
  replaceMessagesFromSnapshot(page: MessageRecord[]): void
  /** Puts the message first, in place of any row with its id; does not sort. */
  upsertMessage(message: MessageRecord): void
  /** Takes in messages that just arrived, oldest first, and marks them for highlighting unless they are many, all in one change. */
  receiveMessages(arrived: MessageRecord[]): void
  removeMessage(id: string): void
  /** Gives a sent row its server id. */
  swapMessageId(temporaryId: string, serverId: string): void
  updateAttachmentAnnotations(messageId: string, attachmentIndex: number, annotations: AnnotationShape[]): void
  markMessageDeleted(id: string, deletedAt: string): void
  /** Takes a deletion back. */
  restoreMessage(message: MessageRecord): void
  markScreenShareEnded(id: string, endedAt: string): void
  setMessagePinState(id: string, pinnedAt: string | null, pinnedBy: string | null): void
  applyMessageEdit(id: string, body: string, editedAt: string | null): void
  applyMessageReactions(id: string, reactions: Reaction[]): void
  applyMailCardSummary(cardId: string, summary: string | null, summaryStatus: string): void
  markArrived(id: string): void
}

export interface ThreadActions {
  openThread(parentId: string): void
  closeThread(): void
  setThreadReplies(parentId: string, replies: MessageRecord[]): void
  appendThreadReply(parentId: string, reply: MessageRecord): void
  updateParentReplyMeta(parentId: string, change: ParentReplyChange): void
  setChannelReplyMeta(items: ReplyMeta[]): void
  setThreadUnread(parentId: string, count: number): void
  setThreadTotalUnread(count: number): void
  setThreadInbox(rows: ThreadInboxItem[]): void
  setThreadMuted(parentId: string, muted: boolean): void
}

export interface ReadCursorActions {
  setChannelReadState(slug: string, members: ReadMember[]): void
  /** Moves one reader's cursor forward only. */
  applyChannelRead(slug: string, userTag: string, lastReadAt: string): void
  /** Whoever joins counts for what comes after the newest message that is known. */
  addChannelReader(slug: string, userTag: string): void
  removeChannelReader(slug: string, userTag: string): void
  setThreadReadState(parentId: string, members: ReadMember[]): void
  applyThreadRead(parentId: string, userTag: string, lastReadAt: string): void
  /** Whoever replies has read up to there. From the first reply on, the writer of the thread's message counts, too. */
  noteThreadReply(parentId: string, reply: MessageRecord): void
  applyDmRead(peer: string, lastReadAt: string | null | undefined): void
}

export interface NavigationActions {
  /** Makes the conversation current and shows it. */
  setCurrentChannel(key: string | null): void
  /** Makes the conversation current inside the view that is open. */
  openChannelInPlace(key: string): void
  setCurrentPlugin(id: string | null): void
  setView(view: MainView): void
  openBrowseWithQuery(query: string): void
  consumeBrowseInitialQuery(): string | null
  setPluginInitArg(arg: PluginInitArg | null): void
  /** Takes the waiting argument, if it waits for this plugin. */
  consumePluginInitArg(pluginId: string): unknown
  setPendingScrollMessageId(id: string | null, message?: MessageRecord): void
  setPendingScrollMatch(match: ScrollMatch | null): void
  setPendingScrollReplyId(id: string | null): void
  setImageViewerRequest(request: ImageViewerRequest | null): void
  openUserCard(tag: string, anchor: ScreenRect): void
  closeUserCard(): void
  openDmPanel(peer: string): void
  closeDmPanel(): void
}

export interface RecordActions {
  setSettings(settings: AppSettings | null): void
  setSubscriptions(rows: SubscriptionRow[]): void
  setConnection(state: ConnectionState): void
  setZoomFactor(factor: number): void
  mergeProfiles(profiles: UserProfile[]): void
}

export interface CounterActions {
  setChannels(list: ChannelRecord[]): void
  setUnreadByChannel(counts: Counts): void
  setTotalByChannel(counts: Counts): void
  hydrateChannelCounts(key: string): void
  /** One run at a time; a call during a run is served by one further run. */
  refreshCounts(): Promise<void>
}

export interface BadgeActions {
  setTasksStats(stats: TaskStats): void
  refreshTasksUnreadCount(): Promise<void>
  setMailUnreadCount(count: number): void
  refreshMailUnreadCount(): Promise<void>
  refreshCalendarTodayCount(): Promise<void>
  setNotificationFeedUnread(count: number): void
  /** At most one request per 1200 ms, however often it is called. */
  refreshNotificationFeedUnread(): void
  reconcileNotificationBadges(): Promise<void>
  /** Rejects with the first failure, after doing everything it could. */
  markAllNotificationsRead(): Promise<void>
}

export interface DirectConversationActions {
  /** Keeps the list in step with what the bridge announces, until the returned function is called. */
  followDirectConversations(): Unsubscribe
  /** The user has read a direct message here, which counts before the server announces it. */
  noteDirectRead(id: string): void
  /** Reads the newest direct messages. Whoever isn't among them stays listed as known. */
  refreshDirectConversations(): Promise<void>
  /** After something was read: asks for those conversations with unread messages that the newest page no longer knows. */
  recountOlderConversations(): Promise<void>
  syncDmConversations(): Promise<void>
}

export interface AppState
  extends AppData,
    MessageActions,
    ThreadActions,
    ReadCursorActions,
    NavigationActions,
    RecordActions,
    CounterActions,
    BadgeActions,
    DirectConversationActions {}

/** One subject's actions, made with the container's two operations. */
export type Slice<Actions> = (set: SetState<AppState>, get: GetState<AppState>) => Actions
