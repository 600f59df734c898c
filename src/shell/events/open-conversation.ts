import { directInboxKey, isDmKey, isInConversation } from '~/foundation/conversations/conversation-keys'
import { isOnScreen } from '~/foundation/conversations/shown-conversation'
import { useAppStore } from '~/foundation/store/app-store'
import type { MessageRecord } from '~/platform/bridge/records'

/** Notices dropped at once when the user returns to the page. */
const noticeLimit = 200
/** As many messages as a window keeps. */
const missedLimit = 2000

/** What is on screen needs no notice. */
export function dismissSeenNotices(messages: MessageRecord[]): void {
  const seen = messages.filter(isOnScreen).slice(0, noticeLimit)
  if (seen.length) api.dismissToasts?.(seen.map((message) => message.id))
}

/**
 * What the message list becomes after a reconnection: the server's page, then the rows of the open conversation that are
 * older than it, so that a user reading further back, or in a quiet direct conversation, keeps what is on screen.
 */
export function withOlderRows(page: MessageRecord[], rows: MessageRecord[], conversation: string, me: string | undefined): MessageRecord[] {
  if (!page.length) return page
  const oldest = Math.min(...page.map((message) => message.received_at))
  const older = rows.filter((row) => row.received_at < oldest && !row.pending && !row.error && isInConversation(conversation, row, me))
  return [...page, ...older]
}

/** The newest messages, back to those the window already had: after a long absence that takes more than one page. */
async function fetchMissed(channel: string | null, newestKnown: number): Promise<MessageRecord[]> {
  const missed = await api.fetchMessages({ channel })
  while (missed.length && missed.length < missedLimit) {
    const oldest = Math.min(...missed.map((message) => message.received_at))
    if (oldest <= newestKnown) break
    const known = new Set(missed.map((message) => message.id))
    const page = (await api.fetchMessages({ channel, beforeMs: oldest })).filter((message) => !known.has(message.id))
    if (!page.length) break
    missed.push(...page)
  }
  return missed
}

async function reloadMessages(conversation: string, channel: string | null, dismissNotices: boolean): Promise<void> {
  const { messages, settings } = useAppStore.getState()
  const me = settings?.user_tag
  const known = messages.filter((row) => !row.pending && !row.error && isInConversation(conversation, row, me))
  const newestKnown = known.reduce((newest, row) => Math.max(newest, row.received_at), 0)
  const page = await fetchMissed(channel, newestKnown || Number.POSITIVE_INFINITY)

  const now = useAppStore.getState()
  if (now.currentChannel !== conversation) return
  now.replaceMessagesFromSnapshot(withOlderRows(page, now.messages, conversation, me))
  if (dismissNotices && page.length) api.dismissToasts?.(page.map((message) => message.id))
}

async function reloadReplyCounts(slug: string): Promise<void> {
  const counts = await api.syncChannelReplyMeta?.(slug)
  if (Array.isArray(counts) && counts.length) useAppStore.getState().setChannelReplyMeta(counts)
}

/** Brings the open conversation up to date after the connection was away. */
export async function reloadOpenConversation({ dismissNotices }: { dismissNotices: boolean }): Promise<void> {
  const conversation = useAppStore.getState().currentChannel
  if (!conversation) return
  const channel = conversation === directInboxKey || isDmKey(conversation) ? null : conversation
  // What fails here is fetched again when the conversation is next opened.
  await Promise.allSettled([reloadMessages(conversation, channel, dismissNotices), channel && reloadReplyCounts(channel)])
}
