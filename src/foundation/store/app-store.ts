import { directConversationActions } from './actions/direct-conversations'
import { messageActions } from './actions/message-actions'
import { navigationActions, recordActions } from './actions/navigation-actions'
import { threadActions } from './actions/thread-actions'
import { createSelectorStore } from './selector-store'
import type { AppData, AppState } from './state'
import { badgeActions } from './unread/badges'
import { counterActions } from './unread/counters'
import { readCursorActions } from './unread/read-cursors'

const initialData: AppData = {
  settings: null,
  channels: [],
  subscriptions: [],
  messages: [],
  currentChannel: null,
  currentPlugin: null,
  view: 'channel',
  browseInitialQuery: null,
  connection: 'disconnected',
  unreadByChannel: {},
  totalByChannel: {},
  mentionByChannel: {},
  activityByChannel: {},
  serverUnreadSeed: {},
  serverTotalSeed: {},
  serverMentionSeed: {},
  hydratedChannels: new Set(),
  profiles: {},
  userCard: null,
  dmPanelPeer: null,
  aliases: {},
  aliasOwner: null,
  messageMemos: {},
  messageMemoOwner: null,
  directConversations: [],
  missingLists: {},
  imageViewerRequest: null,
  recentlyArrived: new Set(),
  tasksStats: { assigned_active: 0, requester_active: 0, overdue: 0 },
  tasksUnreadCount: 0,
  mailUnreadCount: 0,
  calendarTodayCount: 0,
  notificationFeedUnread: 0,
  pendingScrollMessageId: null,
  pendingScrollMessage: null,
  pendingScrollMatch: null,
  pendingScrollReplyId: null,
  pluginInitArg: null,
  readStateByChannel: {},
  readStateByThread: {},
  dmReadByPeer: {},
  threadOpen: null,
  threadReplies: {},
  threadUnreadByParent: {},
  threadTotalUnread: 0,
  threadMutedByParent: {},
  threadInbox: [],
  zoomFactor: 1,
}

/** What more than one view of this window needs. Views read it through selectors and change it only through its actions. */
export const useAppStore = createSelectorStore<AppState>((set, get) => ({
  ...initialData,
  ...messageActions(set, get),
  ...threadActions(set, get),
  ...readCursorActions(set, get),
  ...navigationActions(set, get),
  ...recordActions(set, get),
  ...counterActions(set, get),
  ...badgeActions(set, get),
  ...directConversationActions(set, get),
}))
