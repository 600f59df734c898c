import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { currentMessages } from './current-page'

/**
 * Takes a single digit, since the zero before it is fixed.
 */
const at = (minute: number) => `2026-01-02T03:0${minute}:00.000Z`
const notification_id = 'm1'
/**
 * Its count of 2 includes the reply of minute 2, so an event of that minute is old news and one of
 * minute 3 is not.
 */
const listed = sampleMessage({ body: '옛 글', reply_count: 2, last_reply_at: at(2) })
const reply = (minute: number, delta = 1) => ({ notification_id, reply_count_delta: delta, last_reply_at: at(minute) })

beforeEach(() => standInApi())

it.each<[string, () => void, object]>([
  ['a deletion', () => emit(api.onMessageDeleted, { notification_id, deleted_at: at(3) }), { body: '', deleted_at: at(3) }],
  ['an edit', () => emit(api.onMessageEdited, { notification_id, body: '새 글', edited_at: at(3) }), { body: '새 글' }],
  ['a reply that it lacks', () => emit(api.onMessageUpdate, reply(3)), { reply_count: 3 }],
  ['a reply that it has counted', () => emit(api.onMessageUpdate, reply(2)), { reply_count: 2 }],
])('a page on its way is overtaken by %s', async (_, happen, expected) => {
  const other = sampleMessage({ id: 'm2' })
  const page = currentMessages(async () => [listed, other])
  // Nothing is awaited before this, as the subscriptions are in place once the call returns and
  // the answer is still pending.
  happen()
  expect(await page).toMatchObject([expected, other])
  expect(listenerCount(api.onMessageUpdate)).toBe(0)
})

// A negative delta makes the page be read a second time, and the count of that answer stands: 1,
// with the deletion not subtracted again.
it('reads again when a reply was deleted meanwhile', async () => {
  const read = vi.fn(async () => [{ ...listed, reply_count: 1 }])
  const page = currentMessages(read)
  emit(api.onMessageUpdate, reply(2, -1))
  expect(await page).toMatchObject([{ reply_count: 1 }])
})

it('does not count a reply again whose event comes after the page', () => {
  const { setMessages, updateParentReplyMeta } = useAppStore.getState()
  setMessages([listed])
  updateParentReplyMeta('m1', reply(2))
  updateParentReplyMeta('m1', reply(3))
  expect(useAppStore.getState().messages).toMatchObject([{ reply_count: 3 }])
})
