import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { announceUserChange } from '~/foundation/store/user-change'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { saveMessageEdit } from '~/messaging/actions/change-message'
import { conversationOf } from '~/messaging/conversation/conversation'
import type { SendMessageResult } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPanelMessages } from '../direct/panel-messages'
import { sendThreadReply, sendThreadSecret } from '../threads/replies/send-reply'
import { retrySend, sendChatMessage, sendSecretCard } from './send'

const store = useAppStore.getState
const written = { body: '네', attachments: [] }
const secret = { secret: { entry_id: 'e1', entry_title: '서버' }, recipients: ['lee'] }
/**
 * The sender is the signed-in user, so with no fields given this is the echo of the user's own
 * message. The fields make it differ in one respect.
 */
const echo = (fields: Partial<MessageRecord> = {}) => emit(api.onMessage, sampleMessage({ sender: { type: 'user', id: 'han' }, ...fields }))
const sendMessage = vi.fn<() => Promise<SendMessageResult>>()
const timeOut = () => Promise.reject(new Error('HTTP 504'))

// Mocks, API and store are built anew for each test. The user tag han is both in the settings the
// API returns and in the store, and it has to match the sender of the echoes.
beforeEach(async () => {
  vi.useFakeTimers()
  sendMessage.mockReset().mockImplementation(timeOut)
  standInApi({ sendMessage, editMessage: timeOut, getSettings: async () => ({ user_tag: 'han' }) })
  useAppStore.setState({ ...useAppStore.getInitialState(), settings: await api.getSettings() })
})
// Pending timers are run while they are still fake, so nothing a test has scheduled is left over
// for the next one.
afterEach(() => {
  clearToasts()
  vi.runAllTimers()
  vi.useRealTimers()
})

describe.each(['before', 'after'])('an echo that comes %s the failure', (order) => {
  const isLate = order === 'after'
  /** Whether the caller was told that it is done: by the outcome, or else later. */
  async function isDone(act: (onLateEcho: () => void) => Promise<unknown>, hear: () => void): Promise<boolean> {
    // An echo ahead of the failure must turn the outcome itself into a success, while a late one
    // can only be told through the callback, and exactly once. The catch turns a rejection into
    // false, which lets the late case wait for the failure and go on.
    const onLateEcho = vi.fn()
    const outcome = act(onLateEcho).catch(() => false)
    if (isLate) await outcome
    hear()
    return isLate ? onLateEcho.mock.calls.length === 1 : (await outcome) !== false
  }

  it('settles a message under its id', async () => {
    expect(await isDone((onLateEcho) => sendChatMessage(conversationOf('design'), written, onLateEcho), echo)).toBe(true)
    expect(store().messages).toMatchObject([{ id: 'm1', pending: false, error: null }])
  })

  it('settles a reply, and leaves no notice', async () => {
    // The reply's field counts as no longer shown, so its failure would raise a notice. The empty
    // toast list proves that the echo prevented it or took it away.
    const send = (onLateEcho: () => void) => sendThreadReply(sampleMessage({ id: 'p1' }), written, { isShown: () => false, onLateEcho })
    expect(await isDone(send, () => echo({ reply_to_id: 'p1' }))).toBe(true)
    expect(getToasts()).toEqual([])
  })

  it('settles an edit, and leaves no notice', async () => {
    const message = sampleMessage({ body: '옛 글' })
    store().setMessages([message])
    // The edit reaches the store before the event is emitted, so both hold the same text and time
    // when the listeners run.
    const hear = () => {
      store().applyMessageEdit('m1', '새 글', 'then')
      emit(api.onMessageEdited, { notification_id: 'm1', body: '새 글', edited_at: 'then' })
    }
    expect(await isDone((onLateEcho) => saveMessageEdit(message, '새 글', onLateEcho), hear)).toBe(true)
    expect(store().messages).toMatchObject([{ body: '새 글', edited_at: 'then' }])
    expect(getToasts()).toEqual([])
  })
})

// Each row differs from the true echo in one respect: the id, the sender, the channel or the
// thread.
it.each<[string, Partial<MessageRecord>]>([
  ['the slow echo of the same words just before', { id: 'earlier' }],
  ['the same words of a colleague', { sender: { type: 'user', id: 'lee' } }],
  ['the same words in another channel', { channel_slug: 'lunch' }],
  ['the same words in a thread', { reply_to_id: 'p1' }],
])('a failure stands against %s', async (_, fields) => {
  // Only the first send is answered, with the id "earlier"; the second falls back to the timeout.
  // An echo with that id therefore belongs to the first send, though the words are the same.
  sendMessage.mockResolvedValueOnce({ notification_id: 'earlier' })
  await sendChatMessage(conversationOf('design'), written)
  // Not awaited, so that the echo arrives while the request is still open.
  const sending = sendChatMessage(conversationOf('design'), written)
  echo(fields)
  await expect(sending).rejects.toThrow('504')
})

// With the field on screen the failure raises no notice; with the field gone, a notice carries the
// text, which can be copied from it.
it.each([
  [true, []],
  [false, [{ level: 'error', title: '답글을 보내지 못했습니다', message: '네', copyable: true }]],
])('a reply fails while its field is shown: %s', async (isShown, notices) => {
  await expect(sendThreadReply(sampleMessage({ id: 'p1' }), written, { isShown: () => isShown })).rejects.toThrow()
  expect(getToasts()).toMatchObject(notices)
})

// Four ways for the notice to go. The corrected text is no longer the failed request, yet sending
// from the same field is enough, as its author has had the text back there. In the last one
// nothing is sent: the failed row gives way to the server's message.
it.each([
  ['its row sends it', () => Promise.all(store().messages.map(retrySend))],
  ['its field sends it', () => sendChatMessage(conversationOf('design'), written, () => {})],
  ['its field sends it corrected', () => sendChatMessage(conversationOf('design'), { ...written, body: '네!' }, () => {})],
  [
    'a page of the server holds it',
    () => store().replaceMessagesFromSnapshot([sampleMessage({ ...store().messages[0], id: 'm1', error: null })]),
  ],
])('what fails out of sight is told of until %s', async (_, settle) => {
  await expect(sendChatMessage(conversationOf('design'), written, () => {})).rejects.toThrow()
  expect(getToasts()).toMatchObject([{ level: 'error', title: '메시지를 보내지 못했습니다', message: '네', copyable: true }])
  // From here on sends succeed, so the notice has to go because of what settle does and not
  // through another failure.
  sendMessage.mockResolvedValue({ notification_id: 'm1' })
  await settle()
  expect(getToasts()).toEqual([])
})

it.each([
  ['a message', () => sendChatMessage(conversationOf('design'), written, () => {})],
  ['a reply', () => sendThreadReply(sampleMessage({ id: 'p1' }), written, { isShown: () => false })],
  ['a message in the side panel', () => createPanelMessages('lee', 'han', new Set()).send(written)],
  ['a password card', () => sendSecretCard(conversationOf('design'), secret)],
  ["a thread's password card", () => sendThreadSecret(sampleMessage({ id: 'p1' }), secret)],
])('%s that fails once its user has signed out is not shown to the next one', async (_, send) => {
  // The request is still open when the user changes. The store is emptied first, so whatever
  // stands in it or among the toasts at the end was put there by the late failure.
  const sending = send()
  useAppStore.setState({ messages: [], threadReplies: {} })
  announceUserChange()
  // Waits for the send to end either way; whether it rejects does not matter here.
  await Promise.allSettled([sending])
  expect([store().messages, store().threadReplies, getToasts()]).toEqual([[], {}, []])
})
