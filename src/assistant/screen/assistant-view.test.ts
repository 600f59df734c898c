import { expect, test } from 'vitest'
import type { AiContext } from '~/foundation/assistant/context'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { resolveView } from './assistant-view'
import { readAiContext } from './followed-context'

const mail = { accountId: 'm1', folder: 'INBOX', uid: 7, subject: '', fromName: null, fromAddr: 'sohee@balgeun.example', date: null }

/**
 * With the account list rejected, the subtitle has no account name to show and falls back to the
 * sender, here the address because `fromName` is null.
 */
const standInMail = (isThere: boolean) =>
  standInApi({
    mail: {
      accounts: { list: () => Promise.reject(new Error('끊김')) },
      message: {
        get: async () => (isThere ? { uid: 7, html: '<style>p { color: red }</style><p>납기는&nbsp;<b>3주</b></p>' } : undefined),
      },
    },
  })

test.each<[string, AiContext, object]>([
  [
    'a mail',
    { kind: 'mail', mail },
    { conversationKey: 'mail|m1|INBOX|7', title: '(제목 없음)', subtitle: 'sohee@balgeun.example · INBOX' },
  ],
  ['an unnamed channel', { kind: 'channel', channel: { slug: 'open', name: '' } }, { conversationKey: 'channel|open', title: '#open' }],
  [
    'a week',
    { kind: 'calendar', calendar: { title: '', view: 'week', cursor: '2026-03-05T03:00:00.000Z' } },
    { conversationKey: 'calendar|week|2026-03-05', title: '캘린더', subtitle: '주 보기 · 3월 5일 (목)' },
  ],
  [
    'a time that says nothing',
    { kind: 'calendar', calendar: { title: '할 일', view: 'agenda', cursor: '' } },
    { title: '할 일', subtitle: '일정 보기 · ' },
  ],
])('the assistant is about %s', async (_, context, view) => {
  standInMail(true)
  expect(await resolveView(context)).toMatchObject(view)
})

test("a model reads a mail's text without its marks", async () => {
  standInMail(true)
  // The pattern is anchored at the end, so a style rule left in front of the text or a tag inside
  // it would fail the test. The null date leaves its line empty.
  expect(await resolveView({ kind: 'mail', mail })).toMatchObject({
    loaded: { mailSystem: expect.stringMatching(/날짜: \n\n납기는 3주$/) },
  })
})

test('a mail that is gone has no text to answer from', async () => {
  standInMail(false)
  // `toEqual` compares the whole view, so a `loaded` with a value would fail here, where
  // `toMatchObject` would let it pass.
  expect(await resolveView({ kind: 'mail', mail })).toEqual({
    conversationKey: 'mail|m1|INBOX|7',
    kind: 'mail',
    accountId: 'm1',
    title: '메일',
    subtitle: 'INBOX',
  })
})

// A kind alone is not enough: its subject has to be readable too, and a kind other than the three
// known ones is refused.
test.each([null, { kind: 'mail' }, { kind: 'mail', mail: { uid: '7' } }, { kind: 'vision', item: {} }])(
  '%o is nothing to follow',
  (context) => {
    expect(readAiContext(context)).toBeNull()
  },
)
