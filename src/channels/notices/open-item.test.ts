// @vitest-environment happy-dom

import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { openFeedItem } from './open-item'

/**
 * Both vi.hoisted and vi.mock are lifted above the imports, so the flag exists before open-item
 * reads the mocked module.
 */
const windows = vi.hoisted(() => ({ isAppWindow: false }))
vi.mock('~/foundation/window/app-window', () => ({
  canOpenAppWindow: () => true,
  // A getter hands out the flag as the running case has set it; a plain property would stay at the
  // value it had when the mock was made.
  get isAppWindow() {
    return windows.isAppWindow
  },
}))

const openAppWindow = vi.fn(async () => {})
/**
 * It has to return a promise, because openFeedItem chains then on the result.
 */
const markRead = vi.fn(async () => ({ ok: true }))

beforeEach(() => {
  // The mock is shared by all cases and its calls are compared exactly, so those of an earlier
  // case must not remain.
  openAppWindow.mockClear()
  standInApi({
    openAppWindow,
    markRead,
    dismissToasts: vi.fn(),
  })
  // The tag in settings is what openFeedItem takes as the reader's own when it looks for the peer
  // of a direct message.
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { settings: { user_tag: 'jiwoo' } })
  // Starting from a conversation that no channel or direct message leads to shows whether
  // openFeedItem moved the window or left it where it was.
  useAppStore.getState().setCurrentChannel('__direct__')
})

const reply = { reply_to_id: 'parent' }
/**
 * With jiwoo as the reader, the peer is the other side, which is why the cases below expect
 * dm:seoyeon.
 */
const direct = { channel_slug: null, target_users: ['jiwoo'] }
const notice = { channel_slug: null, sender: { type: 'service', id: 'bot' } } as const

it.each<[string, Partial<MessageRecord>, object]>([
  ['a channel message', {}, { currentChannel: 'design', pendingScrollMessageId: 'm1', threadOpen: null }],
  ['a reply', reply, { currentChannel: 'design', pendingScrollMessageId: 'parent', threadOpen: 'parent', pendingScrollReplyId: 'm1' }],
  ['a direct message', direct, { currentChannel: 'dm:seoyeon', pendingScrollMessageId: 'm1' }],
  ['a notice of the system', notice, { currentChannel: '__direct__' }],
])('shows %s where it was written', (_, fields, place) => {
  windows.isAppWindow = false
  openFeedItem(sampleMessage(fields))
  expect(useAppStore.getState()).toMatchObject(place)
  expect(markRead).toHaveBeenCalledWith({ id: 'm1' })
  expect(openAppWindow).not.toHaveBeenCalled()
})

it.each<[string, Partial<MessageRecord>, object[]]>([
  ['a reply', reply, [{ kind: 'channel', arg: 'design', focusMessageId: 'parent', focusReplyId: 'm1' }]],
  ['a direct message', direct, [{ kind: 'channel', arg: 'dm:seoyeon', focusMessageId: 'm1' }]],
  ['a notice of the system, which has no conversation,', notice, []],
])('from a window of its own, the feed opens %s in another one', (_, fields, requests) => {
  windows.isAppWindow = true
  openFeedItem(sampleMessage(fields))
  // Vitest keeps one argument list per call, so each expected request is wrapped in an array. The
  // empty list of the notice means no call at all.
  expect(openAppWindow.mock.calls).toEqual(requests.map((request) => [request]))
  expect(useAppStore.getState().currentChannel).toBe('__direct__')
})
