import { useEffect, useEffectEvent } from 'react'
import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { useLoad } from '~/foundation/async/use-load'
import { currentPage } from '~/foundation/conversations/current-page'
import { useAppStore } from '~/foundation/store/app-store'
import { friendlyErrorText } from '~/messaging/text/friendly-error-text'
import type { ThreadReplyRecord } from '~/platform/bridge/namespaces/threads'
import type { MessageRecord } from '~/platform/bridge/records'

/** A thread shows what one request returns. */
const replyLimit = 100

function toThreadReply(reply: ThreadReplyRecord): MessageRecord {
  const { id, channel_slug, sender, title, body, priority, deleted_at, reply_to_id, target_users, pinned_at, pinned_by } = reply
  return {
    id,
    channel_slug,
    sender,
    title,
    body,
    priority,
    deleted_at,
    reply_to_id,
    target_users,
    pinned_at,
    pinned_by,
    attachments: reply.attachments ?? [],
    msg_type: reply.msg_type ?? 'standard',
    payload: reply.payload ?? null,
    received_at: reply.created_at ? Date.parse(reply.created_at) : Date.now(),
    read: true,
    edited_at: reply.edited_at ?? null,
    reactions: reply.reactions ?? [],
  }
}

const idsOf = (replies: MessageRecord[]) => new Set(replies.map(({ id }) => id))

/** What the server listed, then what it could not know yet: my replies on their way, and those that arrived meanwhile. */
function withNewerReplies(listed: MessageRecord[], before: MessageRecord[], now: MessageRecord[]): MessageRecord[] {
  const listedIds = idsOf(listed)
  const heldIds = idsOf(before)
  return [...listed, ...now.filter(({ id, pending }) => !listedIds.has(id) && (pending || !heldIds.has(id)))]
}

const isMissing = (failure: unknown) => /parent not found|HTTP 404/i.test(failure instanceof Error ? failure.message : '')

/** Rejects when the replies could not be read. What an aborted run still learns changes nothing. */
export async function loadThread(parentId: string, run: AbortSignal): Promise<void> {
  const store = useAppStore.getState
  const repliesNow = () => store().threadReplies[parentId] ?? []
  const before = repliesNow()
  let thread: { page: MessageRecord[]; parent_id?: string }
  try {
    thread = await currentPage(async () => {
      const { parent_id, replies } = await api.threads.replies(parentId, { limit: replyLimit })
      return { parent_id, page: replies.map(toThreadReply) }
    })
  } catch (failure) {
    if (!isMissing(failure)) throw failure
    if (!run.aborted) store().setThreadReplies(parentId, [])
    return
  }
  if (run.aborted) return
  // Asked with a reply, the server names the thread it belongs to.
  if (thread.parent_id && thread.parent_id !== parentId) return store().openThread(thread.parent_id)

  store().setThreadReplies(parentId, withNewerReplies(thread.page, before, repliesNow()))
  void followThread(parentId, run)
}

/** The thread counts as read now; how far the others have read shows on its replies. Both can wait for the next opening. */
async function followThread(parentId: string, run: AbortSignal): Promise<void> {
  const { setThreadUnread, setThreadReadState, setThreadInbox } = useAppStore.getState()
  const isMuteKnown = () => useAppStore.getState().threadMutedByParent[parentId] !== undefined
  const attempt = async <Answer>(request: Promise<Answer> | undefined, take: (answer: Answer) => void) => {
    const answer = await request?.catch(() => undefined)
    if (answer && !run.aborted) take(answer)
  }
  await attempt(api.threads.markRead?.(parentId), (answer) => setThreadUnread(parentId, answer.unread_count ?? 0))
  await attempt(api.fetchThreadReadState?.(parentId), ({ members }) => members && setThreadReadState(parentId, members))
  // Only the inbox tells whether a thread is muted, unless the user has switched that meanwhile.
  if (!isMuteKnown()) await attempt(api.threads.inbox?.(100), ({ threads }) => isMuteKnown() || setThreadInbox(threads))
}

interface ThreadLoading {
  isLoading: boolean
  error: string | null
}

/** Reads the thread anew whenever it comes into view, and after the connection was away. */
export function useThreadLoading(parentId: string, visible: boolean): ThreadLoading {
  const {
    data: wasRead,
    error = null,
    isLoading,
    reload,
  } = useLoad(visible ? parentId : null, (id, signal) => loadThread(id, signal).then(() => true), {
    keepPrevious: true,
    errorText: friendlyErrorText,
  })
  const catchUp = useEffectEvent(async (run: AbortSignal) => {
    await loadThread(parentId, run)
    // Only a load of its own takes the error of an earlier one away.
    if (error) await reload()
  })
  useEffect(() => (visible ? catchUpAfterReconnect((run) => catchUp(run)) : undefined), [visible])
  // A thread that has not come into view yet must not pass for an empty one.
  return { isLoading: isLoading || (!visible && !wasRead), error }
}
