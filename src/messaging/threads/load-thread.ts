import { useEffect, useEffectEvent } from 'react'
import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { useLoad } from '~/foundation/async/use-load'
import { currentMessages, currentPage } from '~/foundation/conversations/current-page'
import { threadInboxLimit } from '~/foundation/store/actions/thread-actions'
import { useAppStore } from '~/foundation/store/app-store'
import { friendlyErrorText } from '~/messaging/text/friendly-error-text'
import type { ThreadReplyRecord } from '~/platform/bridge/namespaces/threads'
import type { MessageRecord } from '~/platform/bridge/records'

/** A thread begins with its newest replies; the earlier ones come as its reader goes up to them. */
export const replyLimit = 100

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

/**
 * What the server listed, then what it could not know yet: my replies on their way, and those that arrived meanwhile. Earlier
 * pages stay above a full one that goes on from them.
 */
function withOtherReplies(listed: MessageRecord[], before: MessageRecord[], now: MessageRecord[]): MessageRecord[] {
  const listedIds = idsOf(listed)
  const heldIds = idsOf(before)
  const joint =
    listed.length < replyLimit
      ? 0
      : Math.max(
          0,
          now.findIndex(({ id }) => id === listed[0]?.id),
        )
  const later = now.slice(joint).filter(({ id, pending }) => !listedIds.has(id) && (pending || !heldIds.has(id)))
  return [...now.slice(0, joint), ...listed, ...later]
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

  store().setThreadReplies(parentId, withOtherReplies(thread.page, before, repliesNow()))
  void followThread(parentId, run)
}

/** Loads the page of replies above those that are held; answers whether there may be more. */
export async function loadEarlierReplies(parentId: string): Promise<boolean> {
  const repliesNow = () => useAppStore.getState().threadReplies[parentId] ?? []
  const [oldest] = repliesNow()
  if (!oldest) return false
  const before = new Date(oldest.received_at).toISOString()
  const page = await currentMessages(async () => {
    const { replies } = await api.threads.replies(parentId, { limit: replyLimit, before })
    return replies.map(toThreadReply)
  })
  const held = repliesNow()
  // Another load may have begun the list anew.
  if (held[0]?.id !== oldest.id) return true
  useAppStore.getState().setThreadReplies(parentId, [...page, ...held])
  return page.length === replyLimit
}

/** The whole thread. Rejects when some of it could not be read. */
export async function loadAllReplies(parentId: string): Promise<MessageRecord[]> {
  const repliesNow = () => useAppStore.getState().threadReplies[parentId] ?? []
  while (repliesNow().length >= replyLimit && (await loadEarlierReplies(parentId)));
  return repliesNow()
}

/** To be called when the end of the thread has been seen. A failure can wait for the next time. */
export async function markThreadRead(parentId: string): Promise<void> {
  // The server tells nothing to those who read along without following the thread.
  const seen = useAppStore.getState().threadReplies[parentId] ?? []
  if (seen.length > 0) api.dismissToasts?.(seen.map(({ id }) => id))
  const answer = await api.threads.markRead?.(parentId).catch(() => undefined)
  if (answer) useAppStore.getState().setThreadUnread(parentId, answer.unread_count ?? 0)
}

/** How far the others have read shows on the replies. It can wait for the next opening. */
async function followThread(parentId: string, run: AbortSignal): Promise<void> {
  const { setThreadReadState, setThreadInbox } = useAppStore.getState()
  const isMuteKnown = () => useAppStore.getState().threadMutedByParent[parentId] !== undefined
  const attempt = async <Answer>(request: Promise<Answer> | undefined, take: (answer: Answer) => void) => {
    const answer = await request?.catch(() => undefined)
    if (answer && !run.aborted) take(answer)
  }
  await attempt(api.fetchThreadReadState?.(parentId), ({ members }) => members && setThreadReadState(parentId, members))
  // Only the inbox tells whether a thread is muted, unless the user has switched that meanwhile.
  if (!isMuteKnown()) await attempt(api.threads.inbox?.(threadInboxLimit), ({ threads }) => isMuteKnown() || setThreadInbox(threads))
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
