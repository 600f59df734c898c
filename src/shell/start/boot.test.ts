// @vitest-environment happy-dom

import { expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { closeConversations } from '~/foundation/store/sign-out'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { bootAfterSignIn } from './boot'

it('opens the first location after a sign-in also where the channel list comes only at the second try', async () => {
  const channels = [{ slug: 'design', name: '디자인', subscription: { subscribed: true } }]
  standInApi({
    mail: {},
    threads: {},
    tasks: { stats: async () => ({}), list: async () => ({ tasks: [] }) },
    prefs: { get: async () => ({}) },
    getSettings: async () => ({ user_tag: 'jiwoo', client_token: 't1' }),
    unreadByChannel: async () => ({}),
    fetchChannels: vi.fn(async () => channels).mockRejectedValueOnce(new Error('HTTP 503')),
  })
  // The session before this one has expired, and its list was read.
  useAppStore.setState({ missingLists: { channels: false } })
  closeConversations()
  expect(await bootAfterSignIn()).toBe('jiwoo')
  expect(useAppStore.getState()).toMatchObject({ currentChannel: null, missingLists: { channels: true } })
  await loadChannels()
  await vi.waitUntil(() => useAppStore.getState().currentChannel === 'design')
})
