// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { standInServer } from '../../testing/wire'
import { defaultBlockPolicy } from './file-answer'
import { mail } from './mail'

/**
 * vi.mock is lifted above the imports, so the spy that its factory refers to is made with
 * vi.hoisted to exist by then.
 */
const saved = vi.hoisted(() => vi.fn())
vi.mock('~/platform/session/session', () => ({ initSession: async () => {}, getClientToken: () => 'T' }))
// Records the size instead of the Blob, so that saves can be compared as plain pairs such as
// ['b.txt', 1].
vi.mock('~/foundation/files/save-file', () => ({ saveBlob: (name: string, bytes: Blob) => saved(name, bytes.size) }))

const server = standInServer()
// The spy is shared by all tests here; without the reset, a save in one test would break the check
// for no saves in another.
beforeEach(() => saved.mockClear())

const part = { account: 'a', folder: 'INBOX', uid: 7, partId: '2' }
const virus = { decision: 'virus', category: 'malware', reason: '악성 파일' }
const allowed = { decision: 'allow', category: '', reason: '' }
/**
 * Gives a function, since the body of a Response can be read just once. Called without a body it
 * answers with nothing, so parsing the JSON fails and no verdict is found.
 */
const refused = (body?: object) => () => new Response(body && JSON.stringify(body), { status: 403 })
/**
 * Extra headers come last and can replace the text/plain type. The body 'x' is one byte long,
 * which is the 1 in the expected saves.
 */
const named =
  (disposition: string, headers = {}) =>
  () =>
    new Response('x', { headers: { 'Content-Disposition': disposition, 'Content-Type': 'text/plain', ...headers } })

/**
 * The calls are wrapped in functions so that no request goes out before a test has set the
 * server's answer.
 */
const saveAttachment = () => mail.attachment.save(part)
const saveOfCard = () => mail.card.downloadAttachment('a/b', 1)
const stage = () => mail.attachment.stage(part)
const original = () => mail.vault.raw('v')

// A 403 resolves instead of rejecting: with the verdict from the body, or with defaultBlockPolicy
// when there is none. The card attachment differs, as its 403 without a verdict means missing
// access and gives a plain error. A 404 on saving resolves too, with the status in its text.
test.each<[string, () => Promise<unknown>, () => Response, unknown]>([
  ['an attachment with a verdict', saveAttachment, refused({ policy: virus }), { saved: false, blocked: true, policy: virus }],
  ['an attachment without', saveAttachment, refused(), { saved: false, blocked: true, policy: defaultBlockPolicy }],
  ['a card attachment with a verdict', saveOfCard, refused({ policy: virus }), { saved: false, blocked: true, policy: virus }],
  ['a card that is not for the user', saveOfCard, refused(), { saved: false, error: '접근 권한이 없습니다' }],
  ['a part to send on', stage, refused({ policy: virus }), { ok: false, blocked: true, policy: virus }],
  ['an archived mail', original, refused({ error: 'x' }), { ok: false, blocked: true, policy: defaultBlockPolicy }],
  ['a lost attachment', saveAttachment, () => new Response('', { status: 404 }), { saved: false, error: '다운로드 실패 404' }],
])('a refusal is an answer: %s', async (_what, call, answer, expected) => {
  server.answer = answer
  expect(await call()).toEqual(expected)
  expect(saved).not.toHaveBeenCalled()
})

// These two calls reject on a 500, although a 403 gives them an ordinary answer with ok: false.
test.each([
  ['첨부 준비 실패 500', stage],
  ['보관함 다운로드 실패 (500)', original],
])('%s', async (text, call) => {
  server.answer = () => new Response('', { status: 500 })
  await expect(call()).rejects.toThrow(text)
})

test('a file is saved under the wanted name, else the server’s, with whole syllables', async () => {
  // NFD splits each Hangul syllable into its letters. The name expected below has whole syllables,
  // so the test holds only if the name is composed again before saving.
  server.answer = named(`attachment; filename*=UTF-8''${encodeURIComponent('견적서.pdf'.normalize('NFD'))}`, {
    'x-attachment-policy': 'warn',
  })
  // The header sets the decision alone; category and reason stay empty.
  expect(await saveAttachment()).toEqual({ saved: true, policy: { ...allowed, decision: 'warn' } })
  server.answer = named('attachment; filename="b.txt"')
  // The caller's a.txt wins over the b.txt in the server's header.
  expect(await mail.attachment.save({ ...part, filename: 'a.txt' })).toEqual({ saved: true, policy: allowed })
  expect(await saveOfCard()).toEqual({ saved: true, policy: allowed })
  // With no Content-Disposition to read a name from, the file is saved as 'attachment'.
  server.answer = () => new Response('x')
  await saveOfCard()
  expect(saved.mock.calls).toEqual([
    ['견적서.pdf', 1],
    ['a.txt', 1],
    ['b.txt', 1],
    ['attachment', 1],
  ])
  // The second request equals the first although it had a filename: the wanted name stays in the
  // browser. The fourth would only repeat the third, so it is cut off.
  expect(server.requests.slice(0, 3)).toEqual([
    'GET /mail/attachment?account=a&folder=INBOX&uid=7&partId=2&mode=download',
    'GET /mail/attachment?account=a&folder=INBOX&uid=7&partId=2&mode=download',
    'GET /mail/card/a%2Fb/attachment?index=1',
  ])
  expect(server.tokens).toEqual(['T', 'T', 'T', 'T'])
})

test('an archived mail comes with its bytes', async () => {
  server.answer = named('attachment; filename=m.eml')
  // Here policy is the bare decision, not an object as it is after saving an attachment.
  const file = { ok: true, data: new TextEncoder().encode('x').buffer, filename: 'm.eml', mime: 'text/plain', policy: 'allow' }
  expect(await original()).toEqual(file)
})

test('a part is prepared on the server, to be shown or sent on', async () => {
  const staged = { key: 'k', name: 'a.pdf', mime: 'application/pdf', size: 3 }
  // The result below has no expires, and toEqual would fail if the extra field were passed on.
  server.answer = () => Response.json({ ...staged, expires: 1 })
  expect(await mail.attachment.stage({ ...part, purpose: 'forward' })).toEqual({ ok: true, ...staged })
  await stage()
  // The account is renamed to account_id while partId keeps its name. Without a purpose the field
  // is missing from the JSON altogether.
  const body = { account_id: 'a', folder: 'INBOX', uid: 7, partId: '2' }
  expect(server.requests).toEqual([
    `POST /mail/attachment/stage ${JSON.stringify({ ...body, purpose: 'forward' })}`,
    `POST /mail/attachment/stage ${JSON.stringify(body)}`,
  ])
})

// A data URL needs a good status, an image type and at least one byte; if one of them is lacking,
// the answer is { ok: false } and not an error. 'cG5n' is 'png' in base64, and the type is
// accepted in mixed case.
test.each([
  [
    new Response('png', { headers: { 'Content-Type': 'Image/PNG' } }),
    { ok: true, mime: 'Image/PNG', dataUrl: expect.stringMatching(/^data:image\/png;base64,cG5n$/i) },
  ],
  [new Response('<p>', { headers: { 'Content-Type': 'text/html' } }), { ok: false }],
  [new Response('', { headers: { 'Content-Type': 'image/png' } }), { ok: false }],
  [new Response('png', { status: 403, headers: { 'Content-Type': 'image/png' } }), { ok: false }],
])('a picture inside a mail %#', async (answer, expected) => {
  server.answer = () => answer
  expect(await mail.attachment.imageData(part)).toEqual(expected)
})

// The pattern is tied to the end of the address but not to its start, so the origin may be
// anything.
test('the address of a picture carries the token, since a picture sends no header', () => {
  expect(mail.attachment.imageUrl(part)).toMatch(/\/api\/v1\/mail\/attachment\?account=a&folder=INBOX&uid=7&partId=2&mode=image&token=T$/)
})
