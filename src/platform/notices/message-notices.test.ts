// @vitest-environment happy-dom

import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { showCurrentConversation, showDirectConversation, showThread } from '~/foundation/conversations/shown-conversation'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { AttachmentRecord, ChannelRecord, MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { getBanners } from './banner-feed'
import { noticeOf } from './message-notice'
import { dismissAllNotifications, dismissConversationBanners, dismissNotifications, startWebMessageNotifications } from './message-notices'

// Makes "jiwoo" the reader, so a message whose sender has that id counts as the reader's own.
vi.mock('~/platform/session/session', () => ({ getIdentity: () => ({ user_tag: 'jiwoo' }) }))

/** The system's notifications; those not closed are on screen. */
const shown = new Set<FakeNotification>()
/**
 * Stands in for the browser's Notification and keeps itself in the shown set until closed. It
 * extends EventTarget so that a test can dispatch a click on it. It does not replace an earlier
 * one with the same tag, so an entry leaves the set only through close.
 */
class FakeNotification extends EventTarget {
  /**
   * Lets announceMessage go on to a system notification, and keeps the start call from waiting for
   * a click to ask.
   */
  static permission = 'granted'
  readonly title: string
  readonly silent: boolean | null
  readonly tag: string
  constructor(title: string, { silent = null, tag = '' }: NotificationOptions) {
    super()
    this.title = title
    this.silent = silent
    this.tag = tag
    shown.add(this)
  }
  close() {
    shown.delete(this)
  }
}

/**
 * The fields come last and so override the defaults: a message from harin in the channel "lunch".
 */
const message = (fields: Partial<MessageRecord>) =>
  sampleMessage({ channel_slug: 'lunch', sender: { type: 'user', id: 'harin', display_name: '박하린' }, ...fields })
const file = (name: string, mime = 'application/pdf'): AttachmentRecord => ({ url: `/uploads/${name}`, name, mime, size: 1 })
const picture = file('p.png', 'image/png')
const channels: ChannelRecord[] = [{ slug: 'lunch', name: '점심', visibility: 'public' }]
const direct = { channel_slug: null }

const announce = (...messages: Partial<MessageRecord>[]) => {
  for (const fields of messages) emitWsEvent('message:new', message(fields))
}
/**
 * One text per banner, newest first; "a+c" is a single banner that stands for two messages.
 */
const announced = () => getBanners().map((banner) => banner.ids.join('+'))
let leaveConversation: () => void
const hidePage = (hidden: boolean) => vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)

// The banner list and the started flag live in modules and outlast a test, so old notices are
// dismissed here, and every start call after the first returns at once without a second set of
// handlers. The open channel is "design", which leaves the default "lunch" messages out of sight.
beforeEach(() => {
  vi.stubGlobal('Notification', FakeNotification)
  startWebMessageNotifications()
  dismissAllNotifications()
  useAppStore.setState({ ...useAppStore.getInitialState(), channels, currentChannel: 'design' })
  leaveConversation = showCurrentConversation(document.body)
  // Reads the variable only at the end of the test, so a test that leaves the conversation and
  // enters it again has its newer registration ended.
  return () => leaveConversation()
})

// The camera row has a body of one space, which is trimmed to nothing, so the text comes from the
// card's kind. The row of 200 characters is cut to 140.
test.each<[Partial<MessageRecord>, { title: string; body: string }]>([
  [{}, { title: '#점심', body: '박하린: 네' }],
  [{ channel_slug: 'unknown' }, { title: '#unknown', body: '박하린: 네' }],
  [direct, { title: '박하린', body: '네' }],
  [
    { ...direct, title: '휴가 승인' },
    { title: '휴가 승인', body: '네' },
  ],
  [
    { ...direct, sender: null, body: ' ', msg_type: 'camera' },
    { title: '새 메시지', body: '[카메라]' },
  ],
  [
    { ...direct, body: '가'.repeat(200) },
    { title: '박하린', body: '가'.repeat(140) },
  ],
  [
    { ...direct, body: '', attachments: [picture] },
    { title: '박하린', body: '사진' },
  ],
  [
    { ...direct, body: '', attachments: [picture, picture, file('a')] },
    { title: '박하린', body: '사진 2장 · 파일 1개' },
  ],
  [
    { ...direct, body: '', attachments: [file(''), file('b.pdf'), file('c.pdf')] },
    { title: '박하린', body: '파일: b.pdf 외 2개' },
  ],
])('%j is announced as %j', (fields, notice) => {
  expect(noticeOf(message(fields), channels)).toMatchObject(notice)
})

describe('a message', () => {
  it.each<[string, Partial<MessageRecord>, boolean]>([
    ['of another channel', {}, true],
    ['of the open channel', { channel_slug: 'design' }, false],
    ['of a muted channel', { muted: true }, false],
    ['that I sent elsewhere', { sender: { type: 'user', id: 'jiwoo' } }, false],
    ['without a sender', { sender: null }, true],
  ])('%s: %j is announced: %s', (_what, fields, isAnnounced) => {
    announce(fields)
    expect(getBanners()).toHaveLength(isAnnounced ? 1 : 0)
  })

  // A hidden page counts as not looking, even with the channel open, and it is what brings up the
  // system notification besides the banner.
  it('of the open conversation is announced while nobody looks', () => {
    hidePage(true)
    announce({ channel_slug: 'design' })
    expect(shown.size).toBe(1)
  })

  it('of the current conversation is announced behind another view', () => {
    leaveConversation()
    announce({ channel_slug: 'design' })
    leaveConversation = showCurrentConversation(document.body)
    announce({ channel_slug: 'design', id: 'm2' })
    expect(announced()).toEqual(['m1'])
  })

  // The mocked elementsFromPoint reports only the thread element, as if a dialog covered the list.
  // The reply to "p" is therefore in view and stays silent, while m1 and the reply to "q" are
  // announced; they read the same and share one banner.
  it('is announced while a dialog lies over its conversation, unless it stands in the thread there', () => {
    const [list, thread] = [document.createElement('div'), document.createElement('div')]
    vi.spyOn(document, 'elementsFromPoint').mockReturnValue([thread])
    leaveConversation()
    const ends = [showCurrentConversation(list), showThread('p', thread)]
    announce(
      { channel_slug: 'design' },
      ...['p', 'q'].map((reply_to_id) => ({ channel_slug: 'design', id: `r-${reply_to_id}`, reply_to_id })),
    )
    for (const end of ends) end()
    expect(announced()).toEqual(['m1+r-q'])
  })

  // Object.assign writes into the current state object without telling subscribers, which is
  // enough because announceMessage reads the settings anew for each message.
  it('that answers in a closed thread of the open channel is announced only if it names its reader', () => {
    Object.assign(useAppStore.getState(), { settings: { user_tag: 'jiwoo' } })
    const reply = { channel_slug: 'design', reply_to_id: 'p' }
    announce({ ...reply, id: 'aside' }, { ...reply, id: 'call', body: '@jiwoo 오늘 안에 정해 주세요' })
    expect(announced()).toEqual(['call'])
  })

  it('of the open direct conversation is not announced', () => {
    useAppStore.setState({ currentChannel: 'dm:harin' })
    announce(direct, { ...direct, id: 'm2', sender: { type: 'user', id: 'subin' } })
    expect(announced()).toEqual(['m2'])
  })

  // Harin's message is silent only while that conversation is shown: m3 arrives after end() and is
  // announced.
  it('of a direct conversation beside the current one is not announced either', () => {
    const end = showDirectConversation('harin', document.createElement('div'))
    announce(direct, { ...direct, id: 'm2', sender: { type: 'user', id: 'subin' } })
    end()
    announce({ ...direct, id: 'm3', body: '아니요' })
    expect(announced()).toEqual(['m3', 'm2'])
  })

  // The page is hidden, so without the room mode both a banner and a system notification would
  // appear.
  it.each(['display', 'signage'] as const)('stays away from a screen for a whole room (%s)', (display_mode) => {
    hidePage(true)
    Object.assign(useAppStore.getState(), { settings: { display_mode } })
    announce(direct)
    expect([getBanners().length, shown.size]).toEqual([0, 0])
  })
})

// The message c reads like a, so it joins that banner and moves it ahead of b; the second c has a
// known id and changes nothing. The last one has the same text but a picture, so it gets its own
// banner.
test('equal notices count up in one entry, which goes with any of its messages; pictures stand alone', () => {
  announce({ id: 'a' }, { id: 'b', body: '아니요' }, { id: 'c' }, { id: 'c' }, { id: 'd', attachments: [picture] })
  expect(announced()).toEqual(['d', 'a+c', 'b'])
  dismissNotifications(['a'])
  expect(announced()).toEqual(['d', 'b'])
})

// Deleting c removes its banner. The other stands for a and b under the newer id, so deleting b
// leaves it as a with a count of 1, and deleting a ends it. Only c's system notification was still
// up, since each new one closes the one before in its conversation.
test('a deleted message takes its notice along, and one that stands for several goes with the last of them', () => {
  hidePage(true)
  announce({ id: 'a' }, { id: 'b' }, { id: 'c', body: '아니요' })
  const states = ['c', 'b', 'a'].map((notification_id) => {
    emitWsEvent('message:deleted', { type: 'message.deleted', notification_id, deleted_at: '' })
    return getBanners().map(({ id, count }) => `${id}×${count}`)
  })
  expect(states).toEqual([['b×2'], ['a×1'], []])
  expect(shown.size).toBe(0)
})

// Each body differs, because equal ones would merge and never reach the limit; m0, the oldest,
// falls out.
test('the feed keeps the newest fifty', () => {
  announce(...Array.from({ length: 51 }, (_, n) => ({ id: `m${n}`, body: `${n}` })))
  expect(announced()).toHaveLength(50)
  expect(announced()).not.toContain('m0')
})

// A thread is a conversation apart from its channel: reading "lunch" leaves the reply, and reading
// the thread leaves the channel's own message. An empty conversation matches nothing.
test.each([
  [{ channel_slug: 'lunch' }, ['reply', 'direct']],
  [{ thread_parent_id: 'p' }, ['direct', 'top']],
  [{ peer_tag: 'harin' }, ['reply', 'top']],
  [{}, ['reply', 'direct', 'top']],
])('reading %j leaves %j', (conversation, left) => {
  hidePage(true)
  announce({ id: 'top' }, { id: 'direct', ...direct }, { id: 'reply', reply_to_id: 'p', body: '답글' })
  dismissConversationBanners(conversation)
  expect(announced()).toEqual(left)
  expect(shown.size).toBe(left.length)
})

// The message b closes a, as both are in "lunch", while the two people's messages are
// conversations of their own. Each tag is the message's id.
test('each message has a system notification of its own, which ends the one before in its conversation', () => {
  hidePage(true)
  announce({ id: 'a' }, { id: 'harin', ...direct }, { id: 'subin', ...direct, sender: { type: 'user', id: 'subin' } }, { id: 'b' })
  expect([...shown].map(({ tag }) => tag)).toEqual(['harin', 'subin', 'b'])
})

// The click handler closes the notification and so deletes it from the set during the loop, which
// a Set's iteration allows.
test('a chosen system notification opens its thread at the reply', () => {
  standInApi()
  hidePage(true)
  announce({ id: 'reply', reply_to_id: 'parent' })
  for (const notification of shown) notification.dispatchEvent(new Event('click'))
  expect(useAppStore.getState()).toMatchObject({
    currentChannel: 'lunch',
    threadOpen: 'parent',
    pendingScrollMessageId: 'parent',
    pendingScrollReplyId: 'reply',
  })
  expect(shown.size + getBanners().length).toBe(0)
})

// The option is the reverse of the setting: sound on gives silent false.
test.each([true, false])('with its sound set to %s a system notification obeys', (notification_sound) => {
  Object.assign(useAppStore.getState(), { settings: { notification_sound } })
  hidePage(true)
  announce({})
  expect([...shown].map(({ silent }) => silent)).toEqual([!notification_sound])
})

// Resetting the modules gives a fresh copy whose started flag is false; the copy used above would
// return at once. The listener is registered with once, so the second click asks nothing.
test('asks for permission at the first press, since some browsers show no question without one', async () => {
  const requestPermission = vi.fn(async () => 'default')
  vi.stubGlobal('Notification', { permission: 'default', requestPermission })
  vi.resetModules()
  const page = await import('./message-notices')
  page.startWebMessageNotifications()
  expect(requestPermission).not.toHaveBeenCalled()
  document.body.click()
  document.body.click()
  expect(requestPermission).toHaveBeenCalledOnce()
})
