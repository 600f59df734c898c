import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { directInboxKey, isDmKey, isInConversation } from '~/foundation/conversations/conversation-keys'
import { currentMessages } from '~/foundation/conversations/current-page'
import { isOnScreen } from '~/foundation/conversations/shown-conversation'
import { useAppStore } from '~/foundation/store/app-store'
import type { Unsubscribe } from '~/platform/bridge/events'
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
function withOlderRows(page: MessageRecord[], rows: MessageRecord[], conversation: string, me: string | undefined): MessageRecord[] {
  if (!page.length) return page
  const oldest = Math.min(...page.map((message) => message.received_at))
  const older = rows.filter((row) => row.received_at < oldest && !row.pending && !row.error && isInConversation(conversation, row, me))
  return [...page, ...older]
}

/** Where messages may be missing. It is kept from one try to the next, since what arrives meanwhile lies beyond it. */
interface Gap {
  conversation: string
  since: number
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

/** The time of the newest message that the window holds of a conversation. Without any, one page is enough. */
function newestKnownIn(conversation: string): number {
  const { messages, settings } = useAppStore.getState()
  const known = messages.filter((row) => !row.pending && !row.error && isInConversation(conversation, row, settings?.user_tag))
  return known.reduce((newest, row) => Math.max(newest, row.received_at), 0) || Number.POSITIVE_INFINITY
}

async function reloadMessages({ conversation, since }: Gap, channel: string | null, dismissNotices: boolean): Promise<void> {
  const me = useAppStore.getState().settings?.user_tag
  const page = await currentMessages(() => fetchMissed(channel, since))

  const now = useAppStore.getState()
  if (now.currentChannel !== conversation) return
  now.replaceMessagesFromSnapshot(withOlderRows(page, now.messages, conversation, me))
  if (dismissNotices) dismissSeenNotices(page)
}

async function reloadReplyCounts(slug: string): Promise<void> {
  const counts = await api.syncChannelReplyMeta?.(slug)
  if (Array.isArray(counts) && counts.length) useAppStore.getState().setChannelReplyMeta(counts)
}

/** Brings the open conversation up to date whenever the connection was away. */
export function followReconnections({ dismissNotices }: { dismissNotices: boolean }): Unsubscribe {
  let gap: Gap | undefined
  return catchUpAfterReconnect(async () => {
    const conversation = useAppStore.getState().currentChannel
    if (!conversation) return
    if (gap?.conversation !== conversation) gap = { conversation, since: newestKnownIn(conversation) }
    const channel = conversation === directInboxKey || isDmKey(conversation) ? null : conversation
    await Promise.all([reloadMessages(gap, channel, dismissNotices), channel && reloadReplyCounts(channel)])
    gap = undefined
  })
}
