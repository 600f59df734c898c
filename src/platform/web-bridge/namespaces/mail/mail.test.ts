/*
 * Runs the mail bridge against a fake server and checks both directions of the traffic. A first
 * table pairs each call with the one request it must cause, and a second feeds in answers and
 * checks what the caller gets from them. The last tests cover refusals and the addresses of
 * proxied pictures. The server object is shared, so each row relies on its list of requests
 * starting empty.
 */
import { expect, test, vi } from 'vitest'
import { standInServer } from '../../testing/wire'
import { mail } from './mail'

// The fixed token 'T' is what the checks on server.tokens and the picture proxy address expect to
// find.
vi.mock('~/platform/session/session', () => ({ initSession: async () => {}, getClientToken: () => 'T' }))

const server = standInServer()

/** An id as no path would take it unencoded. */
const id = 'a/b'
/**
 * The bridge passes such request objects on unchanged, so one object serves as the argument and,
 * through JSON.stringify, as the expected body. The comparison is on text, so the order of the
 * keys counts.
 */
const row = { account_id: 'a', folder: 'INBOX', uid: 7 }
const restored = { account_id: 'a', trash_folder: 'Trash', target_folder: 'INBOX' }
const linked = { account_id: 'a', client_send_id: 's', ok: true }
/**
 * Null fields stay in the JSON, unlike undefined ones, so in_reply_to and draft_id show up in the
 * expected bodies.
 */
const written = { account_id: 'a', to: ['b@c.example'], subject: '견적', in_reply_to: null, draft_id: null }
const sendRequest = { ...written, text: '', html: '', client_send_id: 's' }
const draft = { ...written, cc: [], bcc: [], body: '', body_html: '', quoted: '' }
const card = { ...written, text: '', attachments: [] }
/**
 * Without "as const" the value 'ssl' would widen to string; the same goes for 'imap' in the login
 * below.
 */
const servers = { imap: { host: 'i', port: 993, secure: true }, smtp: { host: 's', port: 465, secure: 'ssl' } } as const
const login = { ...servers, display_name: '', email: 'a@c.example', username: 'a', password: 'p', protocol: 'imap' } as const
/**
 * A folder name with Hangul and a space shows that query values are encoded. The expected line is
 * built with URLSearchParams, which writes the space as a plus sign.
 */
const part = { account: 'a', folder: '받은 편지함', uid: 7, partId: '1.2' }

// The first text of a row is both the test's name and the exact request: method, path without
// /api/v1, then the query or the JSON body. Rows with few arguments pin the defaults, as
// messages.list('a') must ask for INBOX and 50, and a search without a scope for the cache.
// Undefined values leave no trace: usage(id) has no query, usage(id, true) has refresh=1. Optional
// methods are called inside async functions, so that the row gives a promise even where the method
// might be absent.
test.each<[string, () => Promise<unknown>]>([
  [`POST /mail/accounts/test ${JSON.stringify(login)}`, () => mail.accounts.test(login)],
  [`POST /mail/accounts ${JSON.stringify(login)}`, () => mail.accounts.add(login)],
  ['GET /mail/accounts', () => mail.accounts.list()],
  ['PATCH /mail/accounts/a%2Fb {"password":"p"}', () => mail.accounts.update(id, { password: 'p' })],
  ['DELETE /mail/accounts/a%2Fb', () => mail.accounts.remove(id)],
  ['GET /mail/accounts/a%2Fb/usage', async () => mail.accounts.usage?.(id)],
  ['GET /mail/accounts/a%2Fb/usage?refresh=1', async () => mail.accounts.usage?.(id, true)],
  ['GET /mail/accounts/a%2Fb/folders', () => mail.folders(id)],
  ['GET /mail/messages?account=a&folder=INBOX&limit=50', () => mail.messages.list('a')],
  ['GET /mail/messages?account=a&folder=Sent&limit=20&before=9', () => mail.messages.list('a', 'Sent', 20, 9)],
  ['POST /mail/messages/load-older {"account_id":"a","folder":"Sent","before_uid":9}', () => mail.messages.loadOlder('a', 'Sent', 9)],
  ['GET /mail/search?account=a&q=x&scope=cache', () => mail.search({ account: 'a', q: 'x' })],
  [
    'GET /mail/search?account=a&q=x&scope=imap&folder=Sent&limit=5',
    () => mail.search({ account: 'a', q: 'x', scope: 'imap', folder: 'Sent', limit: 5 }),
  ],
  ['GET /mail/message?account=a&folder=INBOX&uid=7', () => mail.message.get('a', 'INBOX', 7)],
  [`POST /mail/messages/send ${JSON.stringify(sendRequest)}`, () => mail.message.send(sendRequest)],
  [`POST /mail/messages/flag ${JSON.stringify(row)}`, () => mail.message.flag(row)],
  [`POST /mail/messages/move ${JSON.stringify({ ...row, target_folder: 'b' })}`, () => mail.message.move({ ...row, target_folder: 'b' })],
  [`POST /mail/messages/delete ${JSON.stringify(row)}`, () => mail.message.remove(row)],
  [`POST /mail/messages/restore ${JSON.stringify(restored)}`, () => mail.message.restore(restored)],
  ['POST /mail/sync {"account_id":"a","folder":"INBOX"}', () => mail.sync('a')],

  ['GET /mail/vault?', () => mail.vault.list({})],
  ['GET /mail/vault?limit=20', () => mail.vault.list({ q: '', limit: 20 })],
  ['GET /mail/vault/stats', () => mail.vault.stats()],
  ['GET /mail/vault/a%2Fb', () => mail.vault.entry(id)],
  ['GET /mail/vault/a%2Fb/raw', () => mail.vault.raw(id)],
  ['GET /mail/vault/a%2Fb/attachment?index=2', () => mail.vault.attachment(id, 2)],
  ['GET /mail/channel-log?limit=9&kind=sent', async () => mail.channelLog?.list(9, 'sent')],
  [`POST /mail/messages/channel-link-status ${JSON.stringify(linked)}`, async () => mail.channelLog?.linkResult(linked)],
  ['GET /mail/channel-log/by-message?account_id=a&message_id=m', async () => mail.channelLog?.byMessage('a', 'm')],
  [`POST /mail/drafts ${JSON.stringify(draft)}`, () => mail.drafts.save(draft)],
  ['GET /mail/drafts/resolve?account=a&uid=7', () => mail.drafts.resolve('a', 7)],
  ['GET /mail/drafts/a%2Fb', () => mail.drafts.get(id)],
  ['DELETE /mail/drafts/a%2Fb', () => mail.drafts.delete(id)],
  ['GET /mail/share-links', () => mail.shareLinks.list()],
  ['DELETE /mail/share-links/a%2Fb', () => mail.shareLinks.revoke(id)],
  ['PATCH /mail/share-links/a%2Fb {"once":true}', () => mail.shareLinks.patch(id, { once: true })],

  [
    `GET /mail/attachment?${new URLSearchParams({ account: 'a', folder: '받은 편지함', uid: '7', partId: '1.2', mode: 'inspect' })}`,
    () => mail.attachment.inspect(part),
  ],
  ['GET /mail/admin/attachment-config', () => mail.admin.getAttachmentConfig()],
  ['PUT /mail/admin/attachment-config {"allow_exts":["hwp"]}', () => mail.admin.setAttachmentConfig(['hwp'])],
  ['GET /mail/admin/attachment-audit?limit=50', () => mail.admin.getAttachmentAudit()],

  ['POST /mail/card {"account_id":"a","folder":"INBOX","uid":7}', () => mail.card.create('a', 'INBOX', 7)],
  [`POST /mail/card/from-draft ${JSON.stringify(card)}`, () => mail.card.createFromDraft(card)],
  ['GET /mail/card/a%2Fb', () => mail.card.get(id)],
  ['POST /mail/card/a%2Fb/summarize', () => mail.card.summarize(id)],
  ['GET /mail/ai-status', () => mail.card.aiStatus()],

  ['GET /mail/contacts/suggest?q=kim', () => mail.contacts.suggest('kim')],
  ['GET /mail/contacts?scope=shared', () => mail.contacts.list('shared')],
  ['GET /mail/contacts?limit=5', () => mail.contacts.search({ q: '', limit: 5, offset: 0, favorite: false })],
  ['GET /mail/contacts?q=kim&favorite=1', () => mail.contacts.search({ q: 'kim', favorite: true })],
  ['POST /mail/contacts {"x":1}', () => mail.contacts.create({ x: 1 })],
  ['PATCH /mail/contacts/a%2Fb {"x":1}', () => mail.contacts.update(id, { x: 1 })],
  ['DELETE /mail/contacts/a%2Fb', () => mail.contacts.delete(id)],
  ['POST /mail/contacts/a%2Fb/promote', () => mail.contacts.promote(id)],
  ['GET /mail/contacts/duplicates', () => mail.contacts.duplicates()],
  ['POST /mail/contacts/merge {"primary_id":"a","ids":["b"]}', () => mail.contacts.merge('a', ['b'])],
  [
    'POST /mail/contacts/import {"data":"","scope":"shared","dry_run":true}',
    () => mail.contacts.import({ data: '', scope: 'shared', dry_run: true }),
  ],
  ['GET /mail/contacts/export?format=vcf', () => mail.contacts.export('vcf')],
  [
    'POST /mail/contacts/import/business-cards {"scope":"personal","dry_run":false}',
    () => mail.contacts.importBusinessCards('personal', false),
  ],
])('%s', async (request, call) => {
  // What the call resolves to is ignored here; the next table looks at answers.
  await call()
  // Comparing the whole list also catches a second request or none at all.
  expect(server.requests).toEqual([request])
  expect(server.tokens).toEqual(['T'])
})

/**
 * These values need not look like real entries; they just have to come back as they were sent.
 */
const list = [{ id: 1 }]
const record = { id: 1 }
// The columns are a name, the call, the server's answer and the expected result. Lists are taken
// from their named field or from a bare array, and a field that holds no array, such as {
// accounts: 'none' }, becomes an empty list. In the last row admin: true is added by the bridge
// and is not part of the server's answer.
test.each<[string, () => Promise<unknown>, unknown, unknown]>([
  ['accounts', () => mail.accounts.list(), { accounts: list }, list],
  ['accounts as a bare list', () => mail.accounts.list(), list, list],
  ['something else than accounts', () => mail.accounts.list(), { accounts: 'none' }, []],
  ['folders', () => mail.folders('a'), { folders: list }, list],
  ['mails', () => mail.messages.list('a'), { messages: list }, list],
  ['a mail', () => mail.message.get('a', 'INBOX', 7), { message: record }, record],
  ['a new account', () => mail.accounts.add(login), { account: record }, record],
  ['a card', () => mail.card.get('c'), { card: record }, record],
  ['contacts', () => mail.contacts.list(), { contacts: list }, list],
  ['a contact', () => mail.contacts.promote('c'), { contact: record }, record],
  ['the attachment rules', () => mail.admin.getAttachmentConfig(), { allow_exts: [] }, { admin: true, allow_exts: [] }],
])('the answer is read: %s', async (_what, call, answer, expected) => {
  server.answer = () => Response.json(answer)
  expect(await call()).toEqual(expected)
})

test('a refusal means that the user is no administrator, and that nothing can summarise', async () => {
  server.answer = () => Response.json({ error: '권한이 없습니다.' }, { status: 403 })
  // The 403 makes the request reject, and the bridge turns that into a normal value. Both calls
  // must therefore resolve, or the await would fail the test.
  expect(await mail.admin.getAttachmentConfig()).toEqual({ admin: false })
  expect(await mail.card.aiStatus()).toEqual({ enabled: false })
})

// Embedded data and cid: references give null, as the proxy has nothing to fetch for them. The
// scheme is recognised in capitals too. The whole address is percent-encoded, so its own ?b=1&c
// cannot be mistaken for parameters of the proxy, such as the token that follows.
test.each([
  ['data:image/png;base64,x', null],
  ['cid:logo', null],
  ['HTTPS://x.example/a.png?b=1&c', '/api/v1/mail/image-proxy?url=HTTPS%3A%2F%2Fx.example%2Fa.png%3Fb%3D1%26c&token=T'],
])('the picture %s is shown from %s', (address, proxied) => {
  // The && keeps an expected null as null; otherwise the page's origin is put in front, because
  // the bridge returns an absolute address.
  expect(mail.imageProxyUrl(address)).toBe(proxied && location.origin + proxied)
})
