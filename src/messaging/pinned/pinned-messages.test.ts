import { beforeEach, expect, it, vi } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPinnedMessages } from './pinned-messages'
import { messagePreviewLine } from './preview'

/**
 * vi.mock is lifted above the imports, so the mock its factory uses has to be lifted as well.
 */
const toast = vi.hoisted(() => vi.fn())
vi.mock('~/foundation/toast/toast', () => ({ toast }))

const fetchPinnedMessages = vi.fn<() => Promise<{ messages: MessageRecord[] }>>()
const unpinMessage = vi.fn<() => Promise<unknown>>()
/**
 * A timer runs after the promise callbacks already queued, which gives the mocked requests time to
 * reach the state.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

/**
 * Starts with one reply, so a change of +1 must give 2 and a change of -3 must stop at 0 instead
 * of -2.
 */
const notice = sampleMessage({ id: 'notice', body: '문은 아홉 시에 엽니다', reply_count: 1, attachments: [] })
const list = sampleMessage({ id: 'list', body: '점검표' })

beforeEach(() => {
  toast.mockReset()
  fetchPinnedMessages.mockReset().mockResolvedValue({ messages: [notice, list] })
  standInApi({
    fetchPinnedMessages,
    unpinMessage,
  })
})

async function follow() {
  const pins = createPinnedMessages('design')
  pins.follow()
  await settled()
  return pins
}

const here = { notification_id: 'notice', channel_slug: 'design' }
/**
 * Deletions and edits carry no channel, so the store finds their entry by id alone.
 */
const deletion = () => emit(api.onMessageDeleted, { notification_id: 'notice', deleted_at: 'now' })
const edit = () => emit(api.onMessageEdited, { notification_id: 'notice', body: '열 시', edited_at: 'now' })

it.each([
  ['a deletion takes the text away', [deletion], { body: '', deleted_at: 'now' }],
  ['an edit changes the text', [edit], { body: '열 시' }],
  ['an edit brings nothing back', [deletion, edit], { body: '' }],
  [
    'replies are counted',
    [() => emit(api.onMessageUpdate, { ...here, reply_count_delta: 1, last_reply_at: 'now' })],
    { reply_count: 2, last_reply_at: 'now' },
  ],
  ['there are never fewer than none', [() => emit(api.onMessageUpdate, { ...here, reply_count_delta: -3 })], { reply_count: 0 }],
  ['another conversation does not matter', [() => emit(api.onMessageUnpinned, { ...here, channel_slug: 'lunch' })], notice],
] as const)('%s', async (_, events, expected) => {
  const pins = await follow()
  // Order matters for the row that edits after a deletion: the text must stay empty.
  for (const happen of events) happen()
  expect(pins.getState().messages).toMatchObject([expected, list])
})

it('lists what is pinned and drops what is not any more', async () => {
  const pins = await follow()
  emit(api.onMessageUnpinned, here)
  expect(pins.getState().messages).toEqual([list])
  // The order is swapped on purpose, to show that the list takes the server's order.
  fetchPinnedMessages.mockResolvedValue({ messages: [list, notice] })
  emit(api.onMessagePinned, { ...here, pinned_at: 'now', pinned_by: 'jiwoo' })
  await settled()
  expect(pins.getState().messages).toEqual([list, notice])
})

it('does not bring a text back with an answer that was on its way when it was deleted', async () => {
  const pins = createPinnedMessages('design')
  pins.follow()
  // No list has arrived yet, so there is no entry to change. The state has to come from an answer
  // that already lacks the message.
  deletion()
  fetchPinnedMessages.mockResolvedValue({ messages: [list] })
  await settled()
  expect(pins.getState().messages).toEqual([list])
})

it('brings an entry back that the server keeps pinned', async () => {
  unpinMessage.mockRejectedValue(new Error('HTTP 403'))
  const pins = await follow()
  const unpinning = pins.unpin(notice)
  // Checked before awaiting, since the entry must go before the server has replied. The refusal
  // then loads the list again, which restores it in its old place.
  expect(pins.getState().messages).toEqual([list])
  await unpinning
  expect(pins.getState().messages).toEqual([notice, list])
  expect(toast).toHaveBeenCalledWith('고정 해제 실패: HTTP 403', 'error')
})

// With an empty list, a 404 means that there are no pins and is not reported; a 500 is. The second
// load must behave like the first.
it.each([
  ['HTTP 404', null],
  ['HTTP 500', 'HTTP 500'],
])('while nothing is pinned, each load that fails with %s says %s', async (message, error) => {
  fetchPinnedMessages.mockRejectedValue(new Error(message))
  const pins = await follow()
  expect(pins.getState()).toEqual({ messages: [], error })
  emit(api.onMessagePinned, { ...here, pinned_at: 'now', pinned_by: 'jiwoo' })
  await settled()
  expect(pins.getState()).toEqual({ messages: [], error })
})

it('keeps the list when it cannot be read again', async () => {
  const pins = await follow()
  fetchPinnedMessages.mockRejectedValue(new Error('HTTP 404'))
  emit(api.onMessagePinned, { ...here, pinned_at: 'now', pinned_by: 'jiwoo' })
  await settled()
  // The same 404 is reported here, because a list already shown contradicts an answer of "none".
  expect(pins.getState()).toEqual({ messages: [notice, list], error: 'HTTP 404' })
})

const files = [1, 2].map((n) => ({ url: `/uploads/${n}`, name: '', mime: '', size: 0 }))

// The leading spaces are trimmed before counting, so 81 characters remain and are cut to 80 plus
// the ellipsis.
it.each([
  [{ body: `  ${'가'.repeat(81)}` }, `${'가'.repeat(80)}…`],
  [{ body: ' ', attachments: files }, '첨부 2개'],
  [{ body: '' }, '(빈 메시지)'],
  [{ body: '있던 글', deleted_at: 'now' }, '(삭제된 메시지)'],
])('sums up a message in one line: %#', (fields, line) => {
  expect(messagePreviewLine(sampleMessage(fields))).toBe(line)
})
