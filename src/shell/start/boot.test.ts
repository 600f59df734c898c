// @vitest-environment happy-dom

import { expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { closeConversations } from '~/foundation/store/sign-out'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { bootAfterSignIn } from './boot'

/**
 * The host members both tests share, mostly with empty answers; each test adds its own channel
 * list. `threads` has no `unreadSummary`, so `loadThreadTotal` gets undefined and leaves the total
 * as it is.
 */
const signedInHost = {
  mail: {},
  threads: {},
  tasks: { stats: async () => ({}), list: async () => ({ tasks: [] }) },
  prefs: { get: async () => ({}) },
  // Both values are needed: `isSignedIn` asks for the token and the tag, and `admit` does nothing
  // without them.
  getSettings: async () => ({ user_tag: 'jiwoo', client_token: 't1' }),
  unreadByChannel: async () => ({}),
}

it('opens the first location after a sign-in also where the channel list comes only at the second try', async () => {
  const channels = [{ slug: 'design', name: '디자인', subscription: { subscribed: true } }]
  standInApi({
    ...signedInHost,
    fetchChannels: vi.fn(async () => channels).mockRejectedValueOnce(new Error('HTTP 503')),
  })
  // The session before this one has expired, and its list was read.
  useAppStore.setState({ missingLists: { channels: false } })
  closeConversations()
  // The first reading of the list is rejected. `bootAfterSignIn` catches that, leaves `onceListed`
  // waiting on the store and still answers the user.
  expect(await bootAfterSignIn()).toBe('jiwoo')
  expect(useAppStore.getState()).toMatchObject({ currentChannel: null, missingLists: { channels: true } })
  // The rejection was for one call only, so this one gets the channels. Their arrival in the store
  // wakes `onceListed`, which opens the first location.
  await loadChannels()
  // `onceListed` does not wait for what it starts, so the location may open after `loadChannels`
  // has returned.
  await vi.waitUntil(() => useAppStore.getState().currentChannel === 'design')
})

it('counts the direct messages that came before a sign-in', async () => {
  // A direct message: no channel, unread, and meant for the user who signs in. With 'seoyeon' as
  // sender it should make one conversation with an unread count of 1.
  const message = { id: 'm1', channel_slug: null, body: '포스터 B안이 좋아요', received_at: 1, read: false, target_users: ['jiwoo'] }
  standInApi({
    ...signedInHost,
    fetchChannels: async () => [],
    hydrateInbox: async () => ({ inserted: 1, updated: 0, has_more: false }),
    syncDmConversations: async () => ({ conversations: 1, inserted: 0 }),
    fetchMessages: async () => [{ ...message, sender: { type: 'user', id: 'seoyeon' } }],
  })
  await bootAfterSignIn()
  // `completeInbox` runs when idle, after `bootAfterSignIn` has answered, and fetches the inbox
  // before it syncs and counts. The count therefore has to be waited for.
  await vi.waitUntil(() =>
    useAppStore.getState().directConversations.some(({ peer_tag, unread }) => peer_tag === 'seoyeon' && unread === 1),
  )
})
