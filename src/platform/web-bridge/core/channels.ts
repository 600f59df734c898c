import type { ChannelAuditEntry, ChannelMember, CoreBridge, SidebarSection, SubscriptionRow } from '~/platform/bridge/core'
import type { ChannelRecord, ReadMember } from '~/platform/bridge/records'
import { restDelete, restGet, restPatch, restPost, restPut, withClientToken, withClientTokenQuery } from '~/platform/rest'
import { fieldOf, pickList } from '../answers'

/** The last channel list of this window; the counts below are read from it. */
let cachedChannelList: ChannelRecord[] = []

function ofChannels(read: (channel: ChannelRecord) => number | undefined): Record<string, number> {
  const numbers: Record<string, number> = {}
  for (const channel of cachedChannelList) {
    const value = read(channel)
    if (channel.slug && typeof value === 'number' && !Number.isNaN(value)) numbers[channel.slug] = value
  }
  return numbers
}

const aboveZero = (count: number | undefined) => (count && count > 0 ? count : undefined)

export const channelPath = (slug: string, rest = '') => `/api/v1/channels/${encodeURIComponent(slug)}${rest}`

export const channelMembers = {
  fetchChannels: async () => {
    cachedChannelList = pickList<ChannelRecord>(await restGet('/api/v1/channels', { include_archived: 'true' }), 'channels')
    return cachedChannelList
  },
  unreadByChannel: async () => ofChannels((channel) => aboveZero(channel.unread_count)),
  totalByChannel: async () => ofChannels((channel) => channel.message_count),
  mentionByChannel: async () => ofChannels((channel) => aboveZero(channel.mention_count)),
  lastActivityByChannel: async () => ofChannels((channel) => Date.parse(channel.last_activity_at ?? '')),

  fetchChannelMembers: async (slug) => pickList<ChannelMember>(await restGet(channelPath(slug, '/members')), 'members'),
  fetchChannelReadState: async (slug) => ({
    members: pickList<ReadMember>(await restGet(channelPath(slug, '/read-state')), 'members'),
  }),
  fetchChannelMemberAudit: async (slug) => pickList<ChannelAuditEntry>(await restGet(channelPath(slug, '/members/audit')), 'entries'),
  createChannel: (request) => restPost('/api/v1/channels', withClientToken(request)),
  addChannelMember: (slug, userTag) => restPost(channelPath(slug, '/members'), withClientToken({ user_tag: userTag })),
  removeChannelMember: (slug, userTag) => restDelete(channelPath(slug, `/members/${encodeURIComponent(userTag)}`), withClientToken({})),
  setChannelTags: (slug, tags) => restPut(channelPath(slug, '/tags'), withClientToken({ tags })),
  archiveChannel: (slug) => restDelete(channelPath(slug), withClientToken({})),
  unarchiveChannel: (slug) => restPost(channelPath(slug, '/unarchive'), withClientToken({})),
  setChannelVisibility: (slug, visibility) => restPost(channelPath(slug, '/visibility'), withClientToken({ visibility })),
  setChannelHistoryVisibility: (slug, value) =>
    restPost(channelPath(slug, '/history-visibility'), withClientToken({ history_visibility: value })),
  renameChannel: (slug, name) => restPost(channelPath(slug, '/name'), withClientToken({ name })),

  subscribeChannel: (slug) => restPost(channelPath(slug, '/subscribe'), withClientToken({})),
  unsubscribeChannel: (slug) => restDelete(channelPath(slug, '/subscribe'), withClientToken({})),
  updateSubscription: (slug, patch) => restPatch(channelPath(slug, '/subscribe'), withClientToken({ ...patch })),
  pinChannel: (slug, pinned) => restPatch(channelPath(slug, '/subscribe'), withClientToken({ pinned })),
  fetchSubscriptions: async () =>
    pickList<SubscriptionRow>(await restGet('/api/v1/subscriptions', withClientTokenQuery({})), 'subscriptions'),
  reorderChannels: (order) => restPost('/api/v1/channels/reorder', withClientToken(order)),

  createInvite: (slug, email) => restPost(channelPath(slug, '/invites'), withClientToken({ email })),
  listInvites: async (slug) =>
    pickList<{ email: string }>(await restGet(channelPath(slug, '/invites'), withClientTokenQuery({})), 'invites'),
  revokeInvite: async (slug, email) => {
    const revoked = fieldOf(await restDelete(channelPath(slug, '/invites'), withClientToken({ email })), 'revoked')
    return typeof revoked === 'number' ? revoked : 0
  },

  sections: {
    list: async () =>
      pickList<Partial<SidebarSection> & { id?: string; name: string }>(await restGet('/api/v1/sections'), 'sections').flatMap(
        ({ id, section_id = id, ...section }) => (section_id ? [{ ...section, section_id }] : []),
      ),
    create: (section) => restPost('/api/v1/sections', withClientToken(section)),
    update: (id, patch) => restPatch(`/api/v1/sections/${encodeURIComponent(id)}`, withClientToken(patch)),
    delete: (id) => restDelete(`/api/v1/sections/${encodeURIComponent(id)}`, withClientToken({})),
  },
} satisfies Partial<CoreBridge>
