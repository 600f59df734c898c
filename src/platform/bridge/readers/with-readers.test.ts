import { expect, it, vi } from 'vitest'
import { emit, standInApi } from '../testing/stand-in-api'
import { withReaders } from './with-readers'

/** The bridge in front of a desktop host that answers whatever the test says. */
function overHost(members: object) {
  // Has to come first, since the next line reads the global that this sets.
  standInApi(members)
  return withReaders(api)
}

const picture = { url: '/uploads/a.png', name: 'a.png', mime: 'image/png', size: 3 }
const stroke = { type: 'pen', points: [{ x: 1, y: 2 }], color: '#000', width: 2 }

// Each row holds a title, the raw fields and what they must become. A null attachment turns into
// an empty record, so the picture after it keeps index 1, but an unreadable reaction or mark is
// left out.
it.each<[string, object, object]>([
  ['no list of marks', { attachments: [{ ...picture, annotations: null }] }, { attachments: [picture] }],
  ['numbers as addresses', { attachments: [{ ...picture, thumbUrl: 7, blurDataUri: 7, width: '3' }] }, { attachments: [picture] }],
  [
    'a pen mark without points',
    { attachments: [{ ...picture, annotations: [{ type: 'pen' }, null, stroke] }] },
    { attachments: [{ ...picture, annotations: [stroke] }] },
  ],
  ['a name turned round', { attachments: [{ ...picture, name: 'a\u202egnp.exe' }] }, { attachments: [{ ...picture, name: 'agnp.exe' }] }],
  ['an attachment that is none', { attachments: [null, picture] }, { attachments: [{ url: '', name: '', mime: '', size: 0 }, picture] }],
  ['a reaction without people', { reactions: [{ emoji: '👍', count: 2 }, {}] }, { reactions: [{ emoji: '👍', count: 2, user_tags: [] }] }],
  ['an unreadable reply time', { last_reply_at: 'soon', last_reply_by: 7 }, { last_reply_at: null, last_reply_by: null }],
  ['objects as texts', { body: { toString: 1 }, title: {} }, { body: '', title: null }],
])('reads a message with %s alike in a list, a thread and an event', async (_, fields, expected) => {
  const raw = { id: 'm1', ...fields }
  // Null, `{}` and 7 have no id, so one message must remain in each list.
  const bridge = overHost({ fetchMessages: async () => [raw, null, {}], threads: { replies: async () => ({ replies: [raw, 7] }) } })
  const heard = vi.fn()
  bridge.onMessage(heard)
  emit<unknown>(api.onMessage, raw)

  // A partial match, because the reader also fills in defaults, among them a `received_at` taken
  // from the clock.
  const read = [expect.objectContaining({ id: 'm1', ...expected })]
  expect(await bridge.fetchMessages({})).toEqual(read)
  expect((await bridge.threads.replies('p1')).replies).toEqual(read)
  // `read` doubles as the argument list of one call, so this also proves that the listener ran
  // exactly once.
  expect(heard.mock.calls).toEqual([read])
})

it('drops an edit without a text, but not one that empties it', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const bodies: string[] = []
  overHost({}).onMessageEdited?.(({ body }) => bodies.push(body))
  // Without a body the whole record is unreadable; the missing `edited_at` alone would just become
  // the present time.
  emit<unknown>(api.onMessageEdited, { notification_id: 'm1' })
  emit<unknown>(api.onMessageEdited, { notification_id: 'm1', body: '' })
  expect(bodies).toEqual([''])
})

it('keeps the sound channels of a list, and leaves missing what the host lacks', async () => {
  const bridge = overHost({ fetchChannels: async () => [null, { name: '이름만' }, { slug: 'design', name: {}, tags: 'a' }] })
  // Entries without a slug are gone, and the unreadable name falls back to the slug.
  expect(await bridge.fetchChannels()).toEqual([{ slug: 'design', name: 'design', visibility: 'public' }])
  // Only functions found on the host are wrapped, so a screen can still test whether a member
  // exists.
  expect(bridge.syncChannelReplyMeta).toBeUndefined()
})

it('keeps a former version of a message that has no time', async () => {
  const bridge = overHost({ fetchMessageRevisions: async () => ({ revisions: [{ body: '초안' }] }) })
  expect((await bridge.fetchMessageRevisions('m1')).revisions).toEqual([{ body: '초안', replaced_at: null }])
})

it('spells the name of an uploaded file as people type it', async () => {
  const name = '점검 순서.txt'
  // NFD splits Hangul syllables into their letters, which look the same but compare as a different
  // string.
  const bridge = overHost({ uploadFile: async () => ({ ...picture, name: name.normalize('NFD'), hash: 'a1' }) })
  expect(await bridge.uploadFile(new Blob())).toEqual({ ...picture, name, hash: 'a1' })
})
