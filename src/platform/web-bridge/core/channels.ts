/*
 * Calls the server's routes for channels, members, subscriptions, invites and sections, and works
 * out numbers per channel. fetchChannels keeps its list in this module; the unread, total, mention
 * and activity methods make no request but read that list and combine it with what
 * uncountedNumbers holds. Until a list has been fetched they give empty records. The methods that
 * change something send their request and leave the kept list alone, so their effect shows in
 * these numbers only after another fetch.
 */
import { createArrivalGuard } from '~/foundation/async/stale-guard'
import { entryOf } from '~/foundation/store/entry-of'
import { type ChannelNumbers, uncountedNumbers } from '~/foundation/store/unread/uncounted'
import type { ChannelAuditEntry, ChannelMember, CoreBridge, SubscriptionRow } from '~/platform/bridge/core'
import { readSections } from '~/platform/bridge/readers/answers'
import type { ChannelRecord, ReadMember } from '~/platform/bridge/records'
import { restDelete, restGet, restPatch, restPost, restPut, withClientToken } from '~/platform/rest'
import { pickField, pickList } from '../answers'
import { apiPath } from '../api-path'

/** The last channel list of this window. The counts below are read from it, with what came since. */
let cachedChannelList: ChannelRecord[] = []
/**
 * Requests may overlap and answer out of order; this keeps an older answer from replacing a newer
 * list.
 */
const beginChannelList = createArrivalGuard()

/**
 * Builds a record from slug to number. `read` gets the channel as listed and the uncounted number
 * of the given kind, 0 when there is none. A result of undefined or NaN leaves the channel out,
 * and so does a missing slug.
 */
function ofChannels(
  kind: keyof ChannelNumbers,
  read: (channel: ChannelRecord, since: number) => number | undefined,
): Record<string, number> {
  const since = uncountedNumbers()[kind]
  const numbers: Record<string, number> = {}
  for (const channel of cachedChannelList) {
    const value = read(channel, entryOf(since, channel.slug) ?? 0)
    if (channel.slug && typeof value === 'number' && !Number.isNaN(value)) numbers[channel.slug] = value
  }
  return numbers
}

/**
 * Turns zero into undefined, so that ofChannels omits the channel instead of listing it with 0.
 */
const aboveZero = (count: number) => (count > 0 ? count : undefined)

export const channelMembers = {
  fetchChannels: async () => {
    // Must be taken before the await, since it marks this call's place among the requests.
    const isNewest = beginChannelList()
    const answer = await restGet('/api/v1/channels', { include_archived: 'true' })
    // Empty entries are removed because the readers below take fields out of each channel and
    // would throw on null. If the request fails, the former list stays.
    if (isNewest()) cachedChannelList = pickList<ChannelRecord>(answer, 'channels').filter(Boolean)
    // A caller whose request was overtaken gets the list held at that moment, not its own answer.
    return cachedChannelList
  },
  // With unread_count 3 in the list and 2 uncounted since, the channel shows 5; with 0 and 0 it is
  // absent.
  unreadByChannel: async () => ofChannels('unread', ({ unread_count = 0 }, since) => aboveZero(unread_count + since)),
  // A channel without message_count gives NaN and is left out, because the uncounted part alone
  // would be no total. Unlike the unread numbers, a total of 0 is kept.
  totalByChannel: async () => ofChannels('total', ({ message_count = Number.NaN }, since) => message_count + since),
  mentionByChannel: async () => ofChannels('mention', ({ mention_count = 0 }, since) => aboveZero(mention_count + since)),
  // Activity is a time, so the later of the two counts and not their sum. A missing or unreadable
  // date becomes 0; if nothing came since either, the channel is left out.
  lastActivityByChannel: async () =>
    ofChannels('activity', ({ last_activity_at }, since) => aboveZero(Math.max(Date.parse(last_activity_at ?? '') || 0, since))),

  fetchChannelMembers: async (slug) => pickList<ChannelMember>(await restGet(apiPath`/channels/${slug}/members`), 'members'),
  fetchChannelReadState: async (slug) => ({
    members: pickList<ReadMember>(await restGet(apiPath`/channels/${slug}/read-state`), 'members'),
  }),
  fetchChannelMemberAudit: async (slug) => pickList<ChannelAuditEntry>(await restGet(apiPath`/channels/${slug}/members/audit`), 'entries'),
  createChannel: (request) => restPost('/api/v1/channels', withClientToken(request)),
  addChannelMember: (slug, userTag) => restPost(apiPath`/channels/${slug}/members`, withClientToken({ user_tag: userTag })),
  // Both slug and user tag are filled in through apiPath, so a slash in either cannot add a step
  // to the path.
  removeChannelMember: (slug, userTag) => restDelete(apiPath`/channels/${slug}/members/${userTag}`, withClientToken({})),
  setChannelTags: (slug, tags) => restPut(apiPath`/channels/${slug}/tags`, withClientToken({ tags })),
  archiveChannel: (slug) => restDelete(apiPath`/channels/${slug}`, withClientToken({})),
  unarchiveChannel: (slug) => restPost(apiPath`/channels/${slug}/unarchive`, withClientToken({})),
  setChannelVisibility: (slug, visibility) => restPost(apiPath`/channels/${slug}/visibility`, withClientToken({ visibility })),
  setChannelHistoryVisibility: (slug, value) =>
    restPost(apiPath`/channels/${slug}/history-visibility`, withClientToken({ history_visibility: value })),
  renameChannel: (slug, name) => restPost(apiPath`/channels/${slug}/name`, withClientToken({ name })),

  subscribeChannel: (slug) => restPost(apiPath`/channels/${slug}/subscribe`, withClientToken({})),
  unsubscribeChannel: (slug) => restDelete(apiPath`/channels/${slug}/subscribe`, withClientToken({})),
  updateSubscription: (slug, patch) => restPatch(apiPath`/channels/${slug}/subscribe`, withClientToken({ ...patch })),
  // Uses the same route as updateSubscription, with `pinned` as the only change.
  pinChannel: (slug, pinned) => restPatch(apiPath`/channels/${slug}/subscribe`, withClientToken({ pinned })),
  fetchSubscriptions: async () => pickList<SubscriptionRow>(await restGet('/api/v1/subscriptions', withClientToken({})), 'subscriptions'),
  reorderChannels: (order) => restPost('/api/v1/channels/reorder', withClientToken(order)),

  createInvite: (slug, email) => restPost(apiPath`/channels/${slug}/invites`, withClientToken({ email })),
  listInvites: async (slug) =>
    pickList<{ email: string }>(await restGet(apiPath`/channels/${slug}/invites`, withClientToken({})), 'invites'),
  revokeInvite: async (slug, email) => {
    const revoked = pickField(await restDelete(apiPath`/channels/${slug}/invites`, withClientToken({ email })), 'revoked')
    // An answer without a numeric count is reported as 0, so callers can always calculate with the
    // result.
    return typeof revoked === 'number' ? revoked : 0
  },

  sections: {
    // Besides an object with `sections`, a bare array is accepted; any other answer gives
    // readSections an empty list.
    list: async () => readSections(pickList(await restGet('/api/v1/sections'), 'sections')),
    create: (section) => restPost('/api/v1/sections', withClientToken(section)),
    update: (id, patch) => restPatch(apiPath`/sections/${id}`, withClientToken(patch)),
    delete: (id) => restDelete(apiPath`/sections/${id}`, withClientToken({})),
  },
} satisfies Partial<CoreBridge>
