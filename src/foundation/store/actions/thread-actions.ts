import { afterReplyChange, type ReplyFields } from '~/foundation/conversations/message-changes'
import type { MessageRecord } from '~/platform/bridge/records'
import type { AppState, Slice, ThreadActions } from '../state'
import { changeInList } from './message-list'

/** So many threads are read at once, the latest replies first. */
export const threadInboxLimit = 500

type ThreadCounts = Pick<AppState, 'threadUnreadByParent' | 'threadMutedByParent' | 'threadTotalUnread'>

const isFinal = (reply: MessageRecord) => !reply.pending && !reply.id.startsWith('tmp_')

const sameSend = (a: MessageRecord, b: MessageRecord) =>
  a.sender?.id === b.sender?.id && a.body === b.body && a.reply_to_id === b.reply_to_id

/** What a thread adds to the total: nothing while it is muted. */
const countedIn = ({ threadUnreadByParent, threadMutedByParent }: ThreadCounts, parentId: string) =>
  threadMutedByParent[parentId] ? 0 : (threadUnreadByParent[parentId] ?? 0)

/** The change of one thread, with the total as it is then. */
function withTotal(state: ThreadCounts, parentId: string, change: Partial<ThreadCounts>): Partial<ThreadCounts> {
  const moved = countedIn({ ...state, ...change }, parentId) - countedIn(state, parentId)
  return { ...change, threadTotalUnread: Math.max(0, state.threadTotalUnread + moved) }
}

export const threadActions: Slice<ThreadActions> = (set) => ({
  openThread: (parentId) => set({ threadOpen: parentId }),
  closeThread: () => set({ threadOpen: null }),

  setThreadReplies: (parentId, replies) => set((state) => ({ threadReplies: { ...state.threadReplies, [parentId]: replies } })),

  appendThreadReply: (parentId, reply) =>
    set((state) => {
      const others = (state.threadReplies[parentId] ?? []).filter(
        (row) => row.id !== reply.id && !(isFinal(reply) && row.pending && sameSend(row, reply)),
      )
      const replies = [...others, reply]
      // Until it has the server's time, a reply of mine stands last.
      if (isFinal(reply)) replies.sort((a, b) => a.received_at - b.received_at)
      return { threadReplies: { ...state.threadReplies, [parentId]: replies } }
    }),

  updateParentReplyMeta: (parentId, change) =>
    set((state) => ({
      ...changeInList(state, parentId, (message) => afterReplyChange(message, change)),
      threadInbox: state.threadInbox.map((row) => (row.parent_id === parentId ? afterReplyChange(row, change) : row)),
    })),

  setChannelReplyMeta: (items) =>
    set((state) => {
      const byId = new Map(items.map((item) => [item.id, item]))
      let changed = false
      function withMeta<Row extends ReplyFields>(row: Row, id: string, oldCount: number | undefined): Row {
        const item = byId.get(id)
        if (!item || (oldCount === item.reply_count && row.last_reply_at === item.last_reply_at)) return row
        changed = true
        const by = item.last_reply_by
        return {
          ...row,
          reply_count: item.reply_count,
          last_reply_at: item.last_reply_at,
          last_reply_by: by && { id: by.id, display_name: by.display_name, at: by.at ?? item.last_reply_at ?? '' },
        }
      }
      const messages = state.messages.map((message) => withMeta(message, message.id, message.reply_count ?? 0))
      const threadInbox = state.threadInbox.map((row) => withMeta(row, row.parent_id, row.reply_count))
      return changed ? { messages, threadInbox } : state
    }),

  setThreadUnread: (parentId, count) =>
    set((state) => ({
      ...withTotal(state, parentId, { threadUnreadByParent: { ...state.threadUnreadByParent, [parentId]: count } }),
      threadInbox: state.threadInbox.map((row) => (row.parent_id === parentId ? { ...row, unread_count: count } : row)),
    })),

  setThreadTotalUnread: (count) => set({ threadTotalUnread: Math.max(0, count) }),

  setThreadInbox: (rows) =>
    set((state) => ({
      threadInbox: rows,
      threadUnreadByParent: { ...state.threadUnreadByParent, ...Object.fromEntries(rows.map((row) => [row.parent_id, row.unread_count])) },
      threadMutedByParent: { ...state.threadMutedByParent, ...Object.fromEntries(rows.map((row) => [row.parent_id, row.muted === true])) },
    })),

  setThreadMuted: (parentId, muted) =>
    set((state) => ({
      ...withTotal(state, parentId, { threadMutedByParent: { ...state.threadMutedByParent, [parentId]: muted } }),
      threadInbox: state.threadInbox.map((row) => (row.parent_id === parentId ? { ...row, muted } : row)),
    })),
})
