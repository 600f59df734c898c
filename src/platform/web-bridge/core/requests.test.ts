import { expect, test, vi } from 'vitest'
import { standInServer } from '../testing/wire'
import { channelMembers } from './channels'
import { feedMembers, messageMembers } from './messages'
import { peopleMembers } from './people'
import { preferenceMembers } from './preferences'

vi.mock('~/platform/session/session', () => ({
  initSession: async () => {},
  getClientToken: () => 'T',
  // The tag holds an at sign, so the device list shows that it is encoded as %40 in a path.
  getIdentity: () => ({ user_tag: 'kim@x' }),
  changeIdentity: async () => {},
}))
// Empty, because no test here calls a presence member; one that does would have to add the
// functions it uses.
vi.mock('~/platform/socket/connection', () => ({}))

const server = standInServer()
/**
 * A shallow merge: if two groups had a member of the same name, the later one would hide the
 * earlier.
 */
const api = { ...channelMembers, ...messageMembers, ...feedMembers, ...peopleMembers, ...preferenceMembers }

/** A slug or id as no path would take it unencoded. */
const id = 'a/b'
const channel = { slug: 'jeju', name: '제주', visibility: 'private' } as const
/**
 * Sent whole in the reorder row, where only the client token may be added to it.
 */
const order = { pinned_slugs: ['dev'], sections: [{ section_id: null, slugs: ['jeju'] }] }

// The first entry of a row is both its title and the expected log line: method, address without
// the API prefix, then the JSON body if one is sent. The order of keys in a body counts, since the
// lines are compared as text. The id a/b must show up as a%2Fb; left as it is, its slash would
// split the path and reach another address. Rows with an empty object stand for requests that send
// a body without any fields.
test.each<[string, () => Promise<unknown>]>([
  ['GET /channels?include_archived=true', () => api.fetchChannels()],
  ['GET /channels/a%2Fb/members', () => api.fetchChannelMembers(id)],
  ['GET /channels/a%2Fb/read-state', () => api.fetchChannelReadState(id)],
  ['POST /channels {"slug":"jeju","name":"제주","visibility":"private","client_token":"T"}', () => api.createChannel(channel)],
  ['POST /channels/a%2Fb/subscribe {"client_token":"T"}', () => api.subscribeChannel(id)],
  ['DELETE /channels/a%2Fb/subscribe {"client_token":"T"}', () => api.unsubscribeChannel(id)],
  ['POST /channels/a%2Fb/members {"user_tag":"lee","client_token":"T"}', () => api.addChannelMember(id, 'lee')],
  ['DELETE /channels/a%2Fb/members/lee%40x {"client_token":"T"}', () => api.removeChannelMember(id, 'lee@x')],
  ['PUT /channels/a%2Fb/tags {"tags":["시공"],"client_token":"T"}', () => api.setChannelTags(id, ['시공'])],
  ['GET /channels/a%2Fb/members/audit', () => api.fetchChannelMemberAudit(id)],
  ['DELETE /channels/a%2Fb {"client_token":"T"}', () => api.archiveChannel(id)],
  ['POST /channels/a%2Fb/unarchive {"client_token":"T"}', () => api.unarchiveChannel(id)],
  ['POST /channels/a%2Fb/visibility {"visibility":"public","client_token":"T"}', () => api.setChannelVisibility(id, 'public')],
  [
    'POST /channels/a%2Fb/history-visibility {"history_visibility":"full","client_token":"T"}',
    () => api.setChannelHistoryVisibility(id, 'full'),
  ],
  ['POST /channels/a%2Fb/name {"name":"제주","client_token":"T"}', () => api.renameChannel(id, '제주')],
  ['PATCH /channels/a%2Fb/subscribe {"muted":true,"client_token":"T"}', () => api.updateSubscription(id, { muted: true })],
  ['PATCH /channels/a%2Fb/subscribe {"pinned":false,"client_token":"T"}', () => api.pinChannel(id, false)],
  ['GET /subscriptions?client_token=T', () => api.fetchSubscriptions()],
  [`POST /channels/reorder ${JSON.stringify({ ...order, client_token: 'T' })}`, () => api.reorderChannels(order)],
  ['POST /channels/a%2Fb/invites {"email":"a@b.kr","client_token":"T"}', () => api.createInvite(id, 'a@b.kr')],
  ['GET /channels/a%2Fb/invites?client_token=T', () => api.listInvites(id)],
  ['DELETE /channels/a%2Fb/invites {"email":"a@b.kr","client_token":"T"}', () => api.revokeInvite(id, 'a@b.kr')],

  ['GET /sections', () => api.sections.list()],
  ['POST /sections {"name":"현장","emoji":"🏗","client_token":"T"}', () => api.sections.create({ name: '현장', emoji: '🏗' })],
  ['PATCH /sections/a%2Fb {"collapsed":true,"client_token":"T"}', () => api.sections.update(id, { collapsed: true })],
  ['DELETE /sections/a%2Fb {"client_token":"T"}', () => api.sections.delete(id)],
  ['GET /prefs', () => api.prefs.get(undefined)],
  ['GET /prefs?prefix=ui.', () => api.prefs.get('ui.')],
  ['PUT /prefs {"entries":{"ui.x":null},"client_token":"T"}', () => api.prefs.set({ 'ui.x': null })],
  ['GET /routing/preference', () => api.routing.getAnalysisPref()],
  ['PUT /routing/preference {"analysis_enabled":false,"client_token":"T"}', () => api.routing.setAnalysisPref(false)],

  ['POST /messages {"to":["lee"],"body":"네"}', () => api.sendMessage({ to: ['lee'], body: '네' })],
  ['DELETE /messages/a%2Fb {}', () => api.deleteMessage(id)],
  ['PATCH /messages/a%2Fb {"body":"네","client_token":"T"}', () => api.editMessage(id, '네')],
  ['GET /messages/a%2Fb/revisions', () => api.fetchMessageRevisions(id)],
  ['POST /messages/a%2Fb/pin {}', () => api.pinMessage(id)],
  ['DELETE /messages/a%2Fb/pin {}', () => api.unpinMessage(id)],
  ['GET /channels/a%2Fb/pinned', () => api.fetchPinnedMessages(id)],
  ['POST /messages/a%2Fb/react {"emoji":"👍","client_token":"T"}', () => api.reactToMessage(id, '👍')],
  [
    'PUT /messages/a%2Fb/attachments/1/annotations {"annotations":[],"client_token":"T"}',
    () => api.saveAttachmentAnnotations({ notification_id: id, attachment_index: 1, annotations: [] }),
  ],
  ['GET /threads/a%2Fb/read-state', () => api.fetchThreadReadState(id)],
  ['GET /messages/dm-read-state?peer=lee', () => api.fetchDmReadState('lee')],
  ['GET /messages/feed?limit=30', () => api.fetchNotificationFeed()],
  ['GET /messages/feed?before=x&limit=5', () => api.fetchNotificationFeed({ before: 'x', limit: 5 })],
  ['GET /messages/feed/unread', () => api.fetchNotificationFeedUnread()],
  ['POST /messages/feed/read {}', () => api.markNotificationFeedRead(undefined)],
  ['POST /messages/feed/read {"up_to":"x"}', () => api.markNotificationFeedRead('x')],

  ['GET /devices/users?q=kim&limit=8', () => api.searchUsers('kim', 8)],
  ['GET /devices/profiles?tags=', () => api.resolveProfiles([])],
  ['GET /devices/profiles?tags=kim%2Clee', () => api.resolveProfiles(['kim', 'lee'])],
  ['PATCH /devices/me {"display_name":"지우"}', () => api.profile.setName('지우')],
  ['PATCH /devices/me {"avatar_url":null}', () => api.profile.removeAvatar()],
  ['GET /devices/user/kim%40x', () => api.listMyDevices()],
])('%s', async (request, call) => {
  await call()
  // Exactly one request per call, so an extra lookup or a repeated request would fail the row as
  // well.
  expect(server.requests).toEqual([request])
  // Holds for rows without client_token in the body or address too, so the token also has to
  // travel apart from them.
  expect(server.tokens).toEqual(['T'])
})

// Before a list with channels has arrived the totals are an empty object, not an error.
test('the counts of channels are those of the last list', async () => {
  expect(await api.totalByChannel()).toEqual({})
  // The word never is no date, so this channel must be missing from the last activities.
  const read = { slug: 'read', unread_count: 0, message_count: 0, mention_count: 0, last_activity_at: 'never' }
  // One second after the epoch, which comes out as 1000 milliseconds.
  const unread = { slug: 'unread', unread_count: 3, message_count: 9, mention_count: 1, last_activity_at: '1970-01-01T00:00:01Z' }
  // The third entry has no slug to be filed under and must not appear in any count.
  server.answer = () => Response.json({ channels: [read, unread, { message_count: 4 }] })
  await api.fetchChannels()
  // Channels with a count of zero are left out of the unread and mention counts.
  expect([await api.unreadByChannel(), await api.mentionByChannel()]).toEqual([{ unread: 3 }, { unread: 1 }])
  // Totals, in contrast, keep the zero of the channel named read.
  expect([await api.totalByChannel(), await api.lastActivityByChannel()]).toEqual([{ read: 0, unread: 9 }, { unread: 1000 }])
})

test('an older channel list that arrives late changes nothing', async () => {
  // Holds one resolver per request, so the test can answer them in an order of its own.
  const answerWith: ((slugs: string[]) => void)[] = []
  server.answer = () =>
    new Promise((resolve) => answerWith.push((slugs) => resolve(Response.json({ channels: slugs.map((slug) => ({ slug })) }))))
  const [older, newer] = [api.fetchChannels(), api.fetchChannels()]
  // The requests need not go out in the same tick as the calls, so wait until both are pending.
  await vi.waitFor(() => expect(answerWith).toHaveLength(2))
  // The second request is answered first, and only then the first one with a shorter list.
  answerWith[1]?.(['design', 'new'])
  await newer
  answerWith[0]?.(['design'])
  // The older call gets the two channels of the newer list, not the single one of its own answer.
  expect(await older).toHaveLength(2)
})

test('sections are known by one name, whichever the server gives', async () => {
  // One entry uses id, one section_id, and the third has neither and is dropped.
  server.answer = () => Response.json({ sections: [{ id: 's1', name: '가' }, { section_id: 's2', name: '나' }, { name: '다' }] })
  expect(await api.sections.list()).toEqual([
    { section_id: 's1', name: '가' },
    { section_id: 's2', name: '나' },
  ])
})

test('no address grows beyond what servers take, however many people are asked for', async () => {
  server.answer = () => Response.json({ profiles: [{ user_tag: 'kim' }] })
  // One more than five full groups of 200, so the last request carries a single tag.
  const tags = Array.from({ length: 1001 }, (_, index) => `colleague.${index}@brevant.example`)
  // Each answer holds one profile, so the number of profiles equals the number of requests only if
  // the groups are joined without loss.
  expect(await api.resolveProfiles(tags)).toHaveLength(server.requests.length)
  // A tag with a three-digit index takes 31 characters encoded and its comma 3 more, so 200 of
  // them need about 6800.
  expect(server.requests.every((request) => request.length < 8000)).toBe(true)
  // Cuts each address at the equals sign and the encoded commas and drops the part before the
  // first tag. The rest must be the original list, in order, with nothing lost or doubled where
  // two groups meet.
  expect(server.requests.flatMap((request) => request.split(/=|%2C/).slice(1).map(decodeURIComponent))).toEqual(tags)
})
