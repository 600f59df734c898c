import type { CoreBridge, SendMessageRequest, SendMessageResult } from '~/platform/bridge/core'
import { getWsState } from '~/platform/socket/connection-state'
import { channelMembers } from '~/platform/web-bridge/core/channels'
import { messageMembers } from '~/platform/web-bridge/core/messages'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'
import type { ChannelCounts } from '../../process/messages/message-cache'

interface Messages extends CoreBridge {
  countMessages(listed: Record<string, number>, opened: string[]): Promise<ChannelCounts>
  noteRead(target: { channel?: string | null; id?: string }): Promise<void>
  queueMessage(request: SendMessageRequest): Promise<SendMessageResult>
}

const cache = inProcess<Messages>('messages')

/** The last activity of each channel in the list that this window last read, whose counts go as far. */
let listedActivity: Record<string, number> = {}
/** Channels that this window shows with the cache's own counts. */
const openedChannels = new Set<string>()

const counts = () => cache.countMessages(listedActivity, [...openedChannels])

/** What the host knows from its own cache, and what it sends later when it can't now. */
export const members: PageMembers = () => ({
  fetchChannels: async () => {
    // The last activity lies before these where the user now gets less of a channel.
    const { activity } = await counts()
    const channels = await channelMembers.fetchChannels()
    listedActivity = Object.fromEntries(
      channels.map(({ slug, last_activity_at }) => [slug, Math.max(activity[slug] ?? 0, Date.parse(last_activity_at ?? '') || 0)]),
    )
    return channels
  },
  unreadByChannel: async () => (await counts()).unread,
  mentionByChannel: async () => (await counts()).mention,
  lastActivityByChannel: async () => (await counts()).activity,
  totalByChannel: async () => {
    const [{ total }, listed] = await Promise.all([counts(), channelMembers.totalByChannel()])
    // The cache holds only the newest part of a long channel.
    for (const slug of openedChannels) total[slug] = Math.max(total[slug] ?? 0, listed[slug] ?? 0)
    return total
  },

  fetchMessages: (query) => (query.threadOf ? messageMembers.fetchMessages(query) : cache.fetchMessages(query)),
  searchMessages: cache.searchMessages,
  hydrateInbox: cache.hydrateInbox,
  hydrateChannelHistory: async (slug, page) => {
    const isFirst = !openedChannels.has(slug)
    openedChannels.add(slug)
    const answer = await cache.hydrateChannelHistory(slug, page)
    // From now on the channel's counts are the cache's own, so the window has to read them again.
    return isFirst ? { ...answer, updated: Math.max(answer.updated, 1) } : answer
  },
  syncDmConversations: cache.syncDmConversations,
  syncChannelReplyMeta: cache.syncChannelReplyMeta,

  markRead: async (target) => {
    await cache.noteRead(target)
    return messageMembers.markRead(target)
  },
  sendMessage: (request) => (getWsState() === 'connected' ? messageMembers.sendMessage(request) : cache.queueMessage(request)),
  outboxCount: cache.outboxCount,
  outboxFlush: cache.outboxFlush,
})
