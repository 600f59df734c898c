import { createPacedTask } from '~/foundation/async/pacing/paced-task'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import type { Conversation } from '~/messaging/conversation/conversation'
import type { MessageRecord } from '~/platform/bridge/records'
import { cursorAt, setRead } from './read-state'

const cursorPushDelayMs = 800

/** How far the others have read the conversation. */
export async function loadReadPositions({ slug, peer }: Conversation): Promise<void> {
  const { setChannelReadState, applyDmRead } = useAppStore.getState()
  if (slug !== null) {
    const state = await api.fetchChannelReadState?.(slug)
    if (state) setChannelReadState(slug, state.members)
  } else if (peer) {
    const state = await api.fetchDmReadState?.(peer)
    if (state) applyDmRead(peer, state.last_read_at)
  }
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
export function createReadCursor() {
  const seen = new Set<string>()
  const corrected = new Set<string>()
  let push: ReturnType<typeof setTimeout> | undefined

  /** Only one push waits at a time, whichever channel it is for. */
  function schedulePush(slug: string): void {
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
    const { messages, refreshCounts } = useAppStore.getState()
    const read = messages.filter((message) => seen.has(message.id))
    seen.clear()
    const ids = new Set(read.map((message) => message.id))
    setRead((message) => ids.has(message.id))
    await refreshCounts()
    const slug = read.find((message) => message.channel_slug)?.channel_slug
    if (slug) schedulePush(slug)
  })

  return {
    /** The channel list may count messages as unread that were read elsewhere; one push of the cursor corrects it. */
    correctCount(slug: string): void {
      const { serverUnreadSeed, unreadByChannel } = useAppStore.getState()
      const isStale = (entryOf(serverUnreadSeed, slug) ?? 0) > 0 && (entryOf(unreadByChannel, slug) ?? 0) <= 0
      if (!isStale || corrected.has(slug)) return
      corrected.add(slug)
      schedulePush(slug)
    },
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
