import { createPacedTask } from '~/foundation/async/pacing/paced-task'
import { isInConversation } from '~/foundation/conversations/conversation-keys'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import type { Conversation } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'

const cursorPushDelayMs = 800

function setRead(applies: (message: MessageRecord) => boolean): void {
  const { messages, setMessages } = useAppStore.getState()
  const turnsRead = (message: MessageRecord) => !message.read && applies(message)
  if (messages.some(turnsRead)) setMessages(messages.map((message) => (turnsRead(message) ? { ...message, read: true } : message)))
}

/** A server that counts microseconds would otherwise take the message of this time for a later one. */
const cursorAt = (time: number) => new Date(time).toISOString().replace('Z', '999Z')

/** Marks everything held of the conversation read, thread replies included. Rejects when a channel could not be marked. */
export async function markConversationRead(conversation: Conversation): Promise<void> {
  const { settings, messages, activityByChannel, refreshCounts, refreshDirectConversations } = useAppStore.getState()
  const here = messages.filter((message) => isInConversation(conversation.key, message, settings?.user_tag))
  // What arrives meanwhile has not been seen yet.
  const ids = new Set(here.map(({ id }) => id))
  if (conversation.slug !== null) {
    const sent = here.filter(({ pending, error }) => !pending && !error)
    const newest = Math.max(entryOf(activityByChannel, conversation.slug) ?? 0, ...sent.map(({ received_at }) => received_at))
    await api.updateSubscription?.(conversation.slug, { last_read_at: cursorAt(newest) })
  } else {
    for (const { id } of here.filter((message) => !message.read && !message.reply_to_id)) {
      await api.markRead({ id }).catch(() => undefined)
    }
  }
  setRead(({ id }) => ids.has(id))
  await refreshCounts()
  if (conversation.slug === null) void refreshDirectConversations()
}

/**
 * How far the user has read a channel: to the newest message that was read, since what came after it may lie out of sight,
 * and never back behind what another device has read. A reply is read in its thread, maybe before what the channel got meanwhile.
 */
function readUpTo(slug: string, me: string): string | null {
  const { messages, readStateByChannel } = useAppStore.getState()
  const here = messages.filter((message) => message.channel_slug === slug && !message.pending && !message.error)
  if (!here.some(({ read }) => read)) return null
  const known = entryOf(readStateByChannel, slug)?.cursors[me] ?? 0
  const times = (applies: (message: MessageRecord) => boolean) => here.filter(applies).map(({ received_at }) => received_at)
  const seen = Math.max(known, ...times(({ read, reply_to_id }) => read && !reply_to_id))
  const unseen = Math.min(...times(({ read, reply_to_id, received_at }) => !read && !reply_to_id && received_at > seen))
  return cursorAt(Math.max(seen, ...times(({ read, received_at }) => read && received_at < unseen)))
}

/** Follows what the user sees: rows turn read, and the channel's read cursor moves once reading pauses. */
export function createReadTracker() {
  const seen = new Set<string>()
  let push: ReturnType<typeof setTimeout> | undefined

  /** Only one push waits at a time, whichever channel it is for. */
  function scheduleReadCursorPush(slug: string): void {
    const me = useAppStore.getState().settings?.user_tag
    if (!me) return
    clearTimeout(push)
    push = setTimeout(() => {
      const last_read_at = readUpTo(slug, me)
      if (!last_read_at) return
      useAppStore.getState().applyChannelRead(slug, me, last_read_at)
      api.updateSubscription?.(slug, { last_read_at }).catch(() => undefined)
    }, cursorPushDelayMs)
  }

  const marking = createPacedTask(async () => {
    const { messages, refreshCounts, refreshDirectConversations } = useAppStore.getState()
    const read = messages.filter((message) => seen.has(message.id))
    seen.clear()
    const ids = new Set(read.map((message) => message.id))
    setRead((message) => ids.has(message.id))
    await refreshCounts()
    const slug = read.find((message) => message.channel_slug)?.channel_slug
    if (slug) scheduleReadCursorPush(slug)
    else if (read.length) void refreshDirectConversations()
  })

  return {
    scheduleReadCursorPush,
    /** Called for each message that a row has marked read on the server. */
    noteRead(messageId: string): void {
      seen.add(messageId)
      marking.schedule()
    },
    stop(): void {
      marking.cancel()
      clearTimeout(push)
    },
  }
}
