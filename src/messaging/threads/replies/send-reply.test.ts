/*
 * Sends replies and password cards through the real store against a stubbed sendMessage, then
 * checks which rows the thread holds. The server's echo is played by appending a reply to thread
 * p1, before or after the stub answers. Rows are compared as short strings of id and state, since
 * temporary ids are not known beforehand. The store and the stub are set back before each test, so
 * a test states only how it differs.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { SendMessageRequest, SendMessageResult } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { sendThreadReply, sendThreadSecret } from './send-reply'

/**
 * The pending flag stands before the spread, so a test can still override it.
 */
const message = (fields: Partial<MessageRecord>) => createTemporaryMessage({ pending: false, ...fields }, null)
const person = (id: string) => ({ type: 'user' as const, id })
const parent = message({ id: 'p1', channel_slug: 'design', sender: person('lee') })
/**
 * Has the id that sendMessage answers with by default, so echo and answer mean the same reply.
 */
const echo = message({ id: 'r1', channel_slug: 'design', reply_to_id: 'p1', sender: person('han'), body: '네' })
const written = { body: '네', attachments: [] }

const sendMessage = vi.fn<(request: SendMessageRequest) => Promise<SendMessageResult>>()
/**
 * Hoisted because vi.mock is lifted above ordinary constants, and its factory would otherwise
 * reach this one too early.
 */
const toast = vi.hoisted(() => vi.fn())
vi.mock('~/foundation/toast/toast', () => ({ toast }))

const receive = (reply: MessageRecord) => useAppStore.getState().appendThreadReply('p1', reply)
const shown = () =>
  (useAppStore.getState().threadReplies.p1 ?? []).map(({ id, pending, error }) => {
    // Pending outranks an error: a temporary row with pending false and an error reads "tmp
    // failed".
    const state = pending ? 'pending' : error ? 'failed' : 'sent'
    return `${id.startsWith('tmp_') ? 'tmp' : id} ${state}`
  })

beforeEach(() => {
  toast.mockReset()
  // The reset also drops the implementation a test has set, so the default answer has to be given
  // again.
  sendMessage.mockReset().mockResolvedValue({ notification_id: 'r1' })
  standInApi({ sendMessage })
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { settings: { user_tag: 'han' } })
})

// Columns: the name, what happens before the answer, the answer, what happens after it, and the
// rows expected. No case may end with both the temporary row and r1.
it.each<[string, () => void, SendMessageResult, () => void, string[]]>([
  ['answered', () => {}, { notification_id: 'r1' }, () => {}, ['r1 sent']],
  ['answered, then echoed', () => {}, { notification_id: 'r1' }, () => receive(echo), ['r1 sent']],
  ['echoed, then answered', () => receive(echo), { notification_id: 'r1' }, () => {}, ['r1 sent']],
  ['echoed in other words', () => receive({ ...echo, body: '네.' }), { notification_id: 'r1' }, () => {}, ['r1 sent']],
  ['queued', () => {}, { queued: true }, () => {}, ['tmp pending']],
  ['queued, then echoed', () => {}, { queued: true }, () => receive(echo), ['r1 sent']],
  ['answered without saying whether it arrived', () => {}, {}, () => {}, ['tmp failed']],
])('shows one reply when it is %s', async (_, before, answer, after, rows) => {
  sendMessage.mockImplementation(async () => {
    // Checked inside the stub, which proves that the row is on show before the server has
    // answered.
    expect(shown()).toEqual(['tmp pending'])
    before()
    return answer
  })
  await sendThreadReply(parent, written)
  after()
  expect(shown()).toEqual(rows)
})

it('takes a reply that was not sent away again, but not what arrived meanwhile', async () => {
  sendMessage.mockImplementation(async () => {
    // Arrives while the send is still open. The failure then removes only the row with the
    // temporary id, so r2 stays.
    receive(message({ id: 'r2', reply_to_id: 'p1', sender: person('lee') }))
    throw new Error('offline')
  })
  await expect(sendThreadReply(parent, written)).rejects.toThrow('offline')
  expect(shown()).toEqual(['r2 sent'])
})

// The people come from the parent first: kim, han, lee, kim without han and without the repeat
// gives kim, lee. Only when that leaves nobody are the replies asked. In the last case toEqual
// treats an undefined "to" like a missing one.
it.each<[string, Partial<MessageRecord>, Partial<MessageRecord>[], string[] | undefined]>([
  ['a message from the peer', { sender: person('kim') }, [], ['kim']],
  ['mine to several people', { sender: person('han'), target_users: ['kim', 'han', 'lee', 'kim'] }, [], ['kim', 'lee']],
  ['mine, of which only the peer’s reply is known', { sender: person('han') }, [{ sender: person('kim') }], ['kim']],
  ['mine, with only replies of mine', { sender: person('han') }, [{ sender: person('han'), target_users: ['kim'] }], ['kim']],
  ['mine, with nothing known', { sender: person('han') }, [], undefined],
])('sends a reply in a direct conversation to its people: %s', async (_, fields, replies, to) => {
  for (const reply of replies) receive(message({ reply_to_id: 'p1', ...reply }))
  await sendThreadReply(message({ id: 'p1', ...fields }), written)
  expect(sendMessage.mock.lastCall?.[0]).toEqual({ ...written, to, reply_to_id: 'p1' })
})

it('shares no password in the thread of a public channel, and keeps a card that failed', async () => {
  const shared = { secret: { entry_id: 'e1', entry_title: '서버' }, recipients: ['lee'] }
  const inChannel = (visibility: 'public' | 'private') =>
    useAppStore.setState({ channels: [{ slug: 'design', name: '디자인', visibility }] })
  sendMessage.mockRejectedValue(new Error('금고가 잠겨 있습니다'))

  inChannel('public')
  await sendThreadSecret(parent, shared)
  // The refusal comes before a row is added, so there is neither a call nor a card.
  expect([sendMessage.mock.calls, shown()]).toEqual([[], []])

  inChannel('private')
  await sendThreadSecret(parent, shared)
  // Unlike a text reply, a failed card stays in the thread, and the send resolves instead of
  // rejecting.
  expect(shown()).toEqual(['tmp failed'])
  expect(toast).toHaveBeenLastCalledWith('비밀번호 카드 전송 실패: 금고가 잠겨 있습니다', 'error')
})
