/*
 * Each test swaps in an API whose sendMessage is under its control, calls forwardMessage, and
 * checks the request that comes out or the toast and rejection that follow. All of them share the
 * message m1, which is spread into variants and not changed. The store settings and the toast list
 * belong to the whole module, so what one test leaves there is still present in the next.
 */
import { expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { forwardMessage } from './forward-message'

const file = { url: '/a', name: '도면.pdf', mime: 'application/pdf', size: 1 }
const message = createTemporaryMessage(
  {
    id: 'm1',
    channel_slug: 'design',
    sender: { type: 'user', id: 'kim', display_name: '김서연' },
    attachments: [file],
    reply_count: 2,
    last_reply_at: '2026-03-12T01:00:00Z',
    last_reply_by: { id: 'lee', display_name: '이도윤', at: '2026-03-12T01:00:00Z' },
  },
  null,
)

it('sends a copy that says where it comes from, without the token that signs the user in', async () => {
  // The setting holds the token raw, as a+b, while the link in the note carries it encoded, as
  // a%2Bb. A plain text search for the setting would miss it. The whole query goes with it,
  // question mark included.
  Object.assign(useAppStore.getState(), { settings: { client_token: 'a+b' } })
  const sendMessage = vi.fn(async () => ({ notification_id: 'm2' }))
  standInApi({ sendMessage })
  await forwardMessage(message, '디자인', 'print', '참고하세요 https://talk.test/a.png?token=a%2Bb')
  expect(sendMessage).toHaveBeenLastCalledWith({
    channel: 'print',
    body: '참고하세요 https://talk.test/a.png',
    attachments: [file],
    msg_type: 'forwarded',
    forward: {
      original_sender_tag: 'kim',
      original_sender_name: '김서연',
      source: 'channel',
      source_label: '디자인',
      original_title: null,
      original_body: '',
      reply_count: 2,
      last_reply_at: '2026-03-12T01:00:00Z',
      last_reply_by_tag: 'lee',
      last_reply_by_name: '이도윤',
    },
  })
  // Without a channel_slug the origin counts as a direct message, and the name '디자인' is dropped
  // although the caller still passes it.
  await forwardMessage({ ...message, channel_slug: null }, '디자인', 'print', '')
  expect(sendMessage).toHaveBeenLastCalledWith(
    expect.objectContaining({ forward: expect.objectContaining({ source: 'dm', source_label: null }) }),
  )
})

// Forwarding a forwarded message keeps both layers: its own note, a blank line, then the earlier
// sender's name and text. Without a note the blank line goes too, so the text starts with the
// name.
it.each([
  ['참고하세요', '참고하세요\n\n김서연\n도면입니다'],
  ['', '김서연\n도면입니다'],
])('passes on what was forwarded before, below its note (%j)', async (note, original_body) => {
  const sendMessage = vi.fn(async () => ({ notification_id: 'm3' }))
  standInApi({ sendMessage })
  const forward = { original_sender_name: '김서연', original_body: '도면입니다' }
  await forwardMessage({ ...message, msg_type: 'forwarded', body: note, payload: { forward } }, null, 'print', '')
  expect(sendMessage).toHaveBeenLastCalledWith(expect.objectContaining({ forward: expect.objectContaining({ original_body }) }))
})

it('reports success only for a copy that was sent, or waits for the connection', async () => {
  // Sums the counts, because one toast can stand for several equal messages: a single entry with
  // count 2 adds two. Earlier tests raise the same toast, hence the comparison with a number taken
  // before.
  const successes = () =>
    getToasts()
      .filter(({ message }) => message === '메시지를 전달했습니다')
      .reduce((sum, { count }) => sum + count, 0)
  const before = successes()
  // An answer with neither notification_id nor queued proves nothing, so the call rejects and the
  // number of successes stays put.
  standInApi({ sendMessage: async () => ({}) })
  await expect(forwardMessage(message, null, 'print', '')).rejects.toThrow('전송 결과를 확인하지 못했습니다')
  expect(successes()).toBe(before)
  // A queued copy has no id yet but still counts as success.
  standInApi({ sendMessage: async () => ({ queued: true }) })
  await forwardMessage(message, null, 'print', '')
  expect(successes()).toBe(before + 1)
})
