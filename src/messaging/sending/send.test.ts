/*
 * Runs the sending functions against the app store, with the bridge's sendMessage and the toast
 * mocked, and reads the resulting rows back from the store. Most tests line up answers or
 * rejections on sendMessage, which are used up in order by a first send and then a retry or
 * further send. The store is shared by the tests, so it is put back before each one. The last
 * table checks the wording of failures by itself.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { conversationKeyOf } from '~/foundation/conversations/conversation-keys'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { useAppStore } from '~/foundation/store/app-store'
import { conversationOf } from '~/messaging/conversation/conversation'
import type { SendMessageRequest, SendMessageResult } from '~/platform/bridge/core'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { retrySend, sendChatMessage, sendSecretCard } from './send'
import { sendErrorText } from './send-error-text'

const sendMessage = vi.fn<(request: SendMessageRequest) => Promise<SendMessageResult>>()
/**
 * The mock has to be made with vi.hoisted, because vi.mock is moved above the imports and its
 * factory could not reach an ordinary const yet.
 */
const toast = vi.hoisted(() => vi.fn())
vi.mock('~/foundation/toast/toast', () => ({ toast, takeBackToast: () => {} }))

const rows = () => useAppStore.getState().messages
const written = { body: '네', attachments: [] }
const channel = conversationOf('design')

beforeEach(() => {
  toast.mockReset()
  sendMessage.mockReset()
  standInApi({ sendMessage, fetchMessages: async () => [] })
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { messages: [], settings: { user_tag: 'han' } })
})

/**
 * Each entry holds the words for the test name, the host's answer and the row fields expected
 * afterwards. The empty answer has neither an id nor a queued mark, so its row stops pending but
 * carries an error text instead of passing for sent.
 */
const outcomes: [string, SendMessageResult, object][] = [
  ['answered', { notification_id: 'm1' }, { id: 'm1', pending: false, error: null }],
  ['queued', { queued: true, queued_count: 2 }, { pending: true, queued: true }],
  ['answered without saying whether it arrived', {}, { pending: false, error: unconfirmedSendText }],
]

it.each(outcomes)('shows a message at once and settles it when it is %s', async (_, answer, row) => {
  sendMessage.mockImplementation(async () => {
    // Checked inside the mocked call, while the request is still under way, which proves that the
    // row is there before any answer.
    expect(rows()).toMatchObject([{ body: '네', pending: true, sender: { id: 'han' } }])
    return answer
  })
  await sendChatMessage(channel, written)
  expect(rows()).toMatchObject([row])
  expect(toast).toHaveBeenCalledTimes(answer.queued ? 1 : 0)
})

it.each(outcomes)('keeps the text of a retry that is %s', async (_, answer, row) => {
  sendMessage.mockRejectedValueOnce(new Error('HTTP 503')).mockResolvedValueOnce(answer)
  await expect(sendChatMessage(conversationOf('dm:lee'), written)).rejects.toThrow()
  const [failed] = rows()
  expect(failed).toMatchObject({ pending: false, error: '서버 일시 오류입니다. 잠시 후 재시도 해주세요.' })
  if (failed) await retrySend(failed)
  // The client_key stays that of the failed row even where the id becomes m1, so the retry settles
  // the same row and adds no second one.
  expect(rows()).toMatchObject([{ ...row, body: '네', client_key: failed?.client_key }])
  expect(sendMessage).toHaveBeenLastCalledWith({ to: ['lee'], body: '네', attachments: [] })
})

it('a message that failed goes out once: from its row, which empties the field, or from the field, which takes the row away', async () => {
  sendMessage.mockRejectedValueOnce(new Error('HTTP 503')).mockResolvedValueOnce({ notification_id: 'm1' })
  const emptyField = vi.fn()
  await expect(sendChatMessage(channel, written, emptyField)).rejects.toThrow()
  expect(emptyField).not.toHaveBeenCalled()
  // No callback is passed to retrySend, so the single call of emptyField must come from the one
  // handed over with the failed send.
  for (const row of rows()) await retrySend(row)
  expect(emptyField).toHaveBeenCalledOnce()

  sendMessage.mockRejectedValueOnce(new Error('HTTP 503')).mockResolvedValueOnce({ notification_id: 'm2' })
  await expect(sendChatMessage(channel, written, emptyField)).rejects.toThrow()
  // The same text sent to another conversation takes m2 and must leave the failed row of the first
  // one alone.
  await sendChatMessage(conversationOf('lunch'), written, emptyField)
  expect(rows().filter(({ error }) => error)).toHaveLength(1)
  sendMessage.mockResolvedValueOnce({ notification_id: 'm3' })
  // Sending again from the field clears the failed row before the new one is added, which leaves
  // three rows and not four.
  await sendChatMessage(channel, written, emptyField)
  expect(rows().map(({ id }) => id)).toEqual(['m3', 'm2', 'm1'])
})

// In a direct conversation the card's recipients replace the peer as target_users, so the row from
// dm:lee stands under dm:kim, its first recipient, and the request has no channel.
it.each([
  ['design', { channel: 'design' }, 'design'],
  ['dm:lee', {}, 'dm:kim'],
])('sends a password card in %s again with its card and recipients, with whom it stands', async (key, address, place) => {
  const secret = { entry_id: 'e1', entry_title: '서버' }
  sendMessage.mockRejectedValueOnce(new Error('HTTP 403')).mockResolvedValueOnce({ notification_id: 'm1' })
  await sendSecretCard(conversationOf(key), { secret, recipients: ['kim', 'park'] })
  expect(toast).toHaveBeenCalledWith('비밀번호 카드 전송 실패: 이 채널에 메시지를 보낼 권한이 없습니다.', 'error')
  const [failed] = rows()
  expect(failed && conversationKeyOf(failed, 'han')).toBe(place)
  if (failed) await retrySend(failed)
  const [first, second] = sendMessage.mock.calls
  // A retry builds its request from the row alone, so equality shows that the row kept the card,
  // the recipients and the channel.
  expect(second).toEqual(first)
  expect(second).toEqual([{ ...address, to: ['kim', 'park'], body: '', msg_type: 'secret', secret }])
})

// HTTP 418 has no text of its own and is shown unchanged, as are the server's own words. The last
// failure is a plain string, not an Error.
it.each([
  [new Error('HTTP 413'), '첨부 파일이 너무 큽니다.'],
  [new Error('HTTP 418'), 'HTTP 418'],
  [new Error('보관된 채널입니다'), '보관된 채널입니다'],
  [new TypeError('Failed to fetch'), '네트워크에 연결할 수 없습니다.'],
  ['connect ECONNREFUSED 10.0.0.1', '네트워크에 연결할 수 없습니다.'],
])('words the failure %s', (failure, text) => {
  expect(sendErrorText(failure)).toBe(text)
})
