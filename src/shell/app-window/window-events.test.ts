// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { admitDrafts, writeDraft } from '~/foundation/drafts/drafts'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { writeUserLocal } from '~/foundation/store/user-change'
import { parseAppWindowHash } from '~/foundation/window/app-window'
import { otherWindow } from '~/foundation/window/testing/other-window'
import { createWindowSignal } from '~/foundation/window/window-signal'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { openRequestedView } from './window-boot'
import { followBridgeInWindow } from './window-events'

const store = useAppStore.getState
const fetchMessages = vi.fn(async (): Promise<MessageRecord[]> => [])
const dismissToasts = vi.fn()
const close = vi.fn()
/**
 * Does nothing at first, so that the cleanup can call it even if a test fails before it has opened
 * a window.
 */
let unfollow = () => {}

/**
 * Takes the same steps as the real window, in the same order: the request fills the store, then
 * the bridge is followed. A query that does not parse throws, so a typo cannot pass as a quiet
 * window.
 */
function openWindow(query: string) {
  const request = parseAppWindowHash(`#app-window?${query}`)
  if (!request) throw new Error(`No window for "${query}"`)
  openRequestedView(request)
  unfollow = followBridgeInWindow(request)
}

beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  useAppStore.setState(useAppStore.getInitialState())
  vi.stubGlobal('close', close)
  standInApi({
    getSettings: async () => ({ user_tag: 'jiwoo', client_token: 't' }),
    fetchMessages,
    dismissToasts,
  })
  // The user must be in the store before a window opens, because events about subscriptions are
  // compared with the user_tag found there.
  store().setSettings(await api.getSettings())
})
afterEach(async () => {
  unfollow()
  // Remaining timers run out while they are still fake, so that none reaches into the next test.
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

it('closes when its conversation is gone for the user, and only then', () => {
  openWindow('kind=channel&arg=design')
  // Each of these three events misses by one thing: another channel, another user, another channel
  // again.
  emit(api.onChannelDeleted, { slug: 'lunch' })
  emit(api.onSubscriptionDeleted, { channel_slug: 'design', user_tag: 'seoyeon' })
  emit(api.onSubscriptionDeleted, { channel_slug: 'lunch', user_tag: 'jiwoo' })
  expect(close).not.toHaveBeenCalled()
  // The stubbed close leaves the window alive, so each of the three events reaches it and is
  // counted: 1 + 1 + 1 = 3.
  emit(api.onSubscriptionDeleted, { channel_slug: 'design', user_tag: 'jiwoo' })
  emit(api.onChannelDeleted, { slug: 'design' })
  emit(api.onLoggedOut, {})
  expect(close).toHaveBeenCalledTimes(3)
  expect(store().settings).toBeNull()
})

it('leaves what is half-written on the device to the main window when the session expires', () => {
  openWindow('kind=channel&arg=design')
  admitDrafts()
  writeDraft('message', '쓰다 만 글')
  writeUserLocal('recent', 'design')
  emit(api.onLoggedOut, {})
  // It may be a sign-out, after which nothing may come back.
  writeDraft('mail', '늦게 남긴 글')
  // The first draft and the user's own entry survive the sign-out, while the draft written after
  // it is never stored, hence the null in the middle.
  const stored = ['parlora.draft.message', 'parlora.draft.mail', 'recent'].map((key) => localStorage.getItem(key))
  expect(stored).toEqual(['"쓰다 만 글"', null, 'design'])
})

it('begins anew where it was left open and hears that its user is back', async () => {
  openWindow('kind=channel&arg=design')
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  emit(api.onLoggedOut, {})
  expect(reload).not.toHaveBeenCalled()
  otherWindow(createWindowSignal('settings-saved')).send()
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
})

it('returns from a lost connection with its unsent messages, and leaves the notices alone', async () => {
  openWindow('kind=channel&arg=dm%3Aminjun')
  const direct = { channel_slug: null, sender: { type: 'user' as const, id: 'jiwoo' }, target_users: ['minjun'] }
  store().setMessages([sampleMessage({ ...direct, id: 'tmp_1', received_at: 1, error: '전송 실패', body: '안 간 글' })])
  // The answer holds m9 alone. The failed row tmp_1 exists nowhere but in this window, so
  // replacing the list with the answer would lose it.
  fetchMessages.mockResolvedValueOnce([sampleMessage({ ...direct, id: 'm9', received_at: 9 })])
  emit(api.onWsReconnected, {})
  await vi.runAllTimersAsync()
  expect(fetchMessages.mock.calls[0]).toEqual([{ channel: null }])
  expect(store().messages.map((message) => message.id)).toEqual(['m9', 'tmp_1'])
  expect(dismissToasts).not.toHaveBeenCalled()
})

it('asks for the channel list again until it has come', async () => {
  // The first call fails and the later ones succeed. The second waited for below is also the pace
  // of reloadChannelList.
  const fetchChannels = vi.fn(async () => [{ slug: 'design', name: '디자인' }]).mockRejectedValueOnce(new Error('503'))
  Object.assign(api, { fetchChannels, unreadByChannel: async () => ({}) })
  openWindow('kind=channel&arg=design')
  emit(api.onWelcome, { subscriptions: [] })
  await vi.advanceTimersByTimeAsync(1000)
  expect(store().channels).toMatchObject([{ name: '디자인' }])
})

it('opens at a reply in its thread', () => {
  // With both ids given, m1 is the message that the thread hangs on and r1 the reply within it.
  // With focusMsg alone, m1 itself would be the target.
  openWindow('kind=channel&arg=design&focusMsg=m1&focusReply=r1')
  expect(store()).toMatchObject({ currentChannel: 'design', threadOpen: 'm1', pendingScrollMessageId: 'm1', pendingScrollReplyId: 'r1' })
})
