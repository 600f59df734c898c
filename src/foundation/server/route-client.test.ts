import { beforeEach, expect, test, vi } from 'vitest'
import { fieldOf, idOf, recordOf } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { reasonIn, statusAndReason } from './refusal-text'
import { createRouteClient, formOf } from './route-client'
import { routePath } from './route-path'

const client = createRouteClient('/api/v1/iam')
const fetched = vi.fn<(address: string, request: RequestInit) => Promise<Response>>()
/**
 * A body can be read only once, so the stub makes a new Response for each call.
 */
const answerWith = (body: string | null, init?: ResponseInit) => fetched.mockImplementation(async () => new Response(body, init))

function lastRequest() {
  const [address, request] = fetched.mock.lastCall ?? []
  const headers = new Headers(request?.headers)
  // A header that was not sent reads as null; the tests rely on it to show that no content type
  // was set.
  return { address, method: request?.method, body: request?.body, type: headers.get('Content-Type'), token: headers.get('X-Client-Token') }
}

beforeEach(() => {
  answerWith('{}')
  vi.stubGlobal('fetch', fetched)
  // The slash at the end is there to be cut: the addresses expected below have a single one before
  // "api".
  standInApi({ getSettings: async () => ({ server_url: 'https://talk.example/', client_token: 'T' }) })
})

// Undefined, null, '' and an empty list all turn into '' and are left out, while 0 becomes "0" and
// stays. The list gives "x,y", whose comma is then encoded.
test.each([
  [{ q: '', status: undefined, team: null, ids: [] }, ''],
  [{ q: '김 a&b', limit: 0, ids: ['x', 'y'] }, '?q=%EA%B9%80+a%26b&limit=0&ids=x%2Cy'],
])('asks %j as "%s"', async (query, text) => {
  await client.get('/members', { query })
  expect(lastRequest()).toEqual({ address: `https://talk.example/api/v1/iam/members${text}`, method: 'GET', type: null, token: 'T' })
})

test('an id stays one step of the path, and a body goes as JSON', async () => {
  // JSON keeps null but drops undefined, so a caller can clear `lead` and leave `note` as it was.
  await client.patch(routePath`/members/${'a@b/c?d'}/roles`, { body: { lead: null, note: undefined } })
  expect(lastRequest()).toMatchObject({
    address: 'https://talk.example/api/v1/iam/members/a%40b%2Fc%3Fd/roles',
    method: 'PATCH',
    body: '{"lead":null}',
    type: 'application/json',
  })
})

test('an upload leaves the content type, with its boundary, to the platform', async () => {
  const body = formOf({ file: new File(['x'], '영수증.jpg'), note: undefined })
  await client.post('/extract', { body })
  // The very same form must arrive, since `fetch` writes the boundary into the header only when it
  // encodes the form itself.
  expect(lastRequest().body).toBe(body)
  expect([lastRequest().type, [...body.keys()]]).toEqual([null, ['file']])
})

test('an answer is read; an unreadable one and a page in its place fail, an empty one does not', async () => {
  const read = fieldOf('role', recordOf({ _id: idOf }))
  answerWith('{"role":{"_id":7}}')
  expect(await client.post('/roles', { read })).toEqual({ _id: '7' })
  // A record without its id is unreadable, so the call rejects instead of handing on half a role.
  answerWith('{"role":{}}')
  await expect(client.post('/roles', { read })).rejects.toThrow()
  answerWith('<html>')
  await expect(client.delete('/roles/7')).rejects.toThrow('서버 대신 다른 페이지가 응답했습니다')
  // A 204 may have no body at all; its empty text is read as `{}`.
  answerWith(null, { status: 204 })
  expect(await client.delete('/roles/7')).toEqual({})
})

// Undefined selects the client's default wording. An empty `error` counts as no reason. Markup is
// looked for only in a plain text, so "<b>" inside a JSON `message` stays.
test.each([
  [undefined, '{"error":"권한 없음"}', '권한 없음'],
  [undefined, '{"error":""}', 'HTTP 403'],
  [undefined, '<html>', 'HTTP 403'],
  [reasonIn('detail', 'error'), '{"error":"denied","detail":"잔여 부족"}', '잔여 부족'],
  [statusAndReason, '{"message":"<b>는 안 됩니다"}', '403: <b>는 안 됩니다'],
  [statusAndReason, ` ${'x'.repeat(300)}`, `403: ${'x'.repeat(200)}`],
  [statusAndReason, 'Forbidden <hr> proxy', '요청 실패 (HTTP 403)'],
  [statusAndReason, ' ', '요청 실패 (HTTP 403)'],
])('words a refusal (%#)', async (wording, body, message) => {
  answerWith(body, { status: 403 })
  await expect(createRouteClient('/x', wording).get('')).rejects.toMatchObject({ name: 'ApiError', message, status: 403 })
})

// The second name is encoded in decomposed form and expected composed. "100%.pdf" is no valid
// percent encoding and is kept as it stands.
test.each([
  ['inline', 'leave.xlsx'],
  [`attachment; filename="x.pdf"; FILENAME*=utf-8''%ED%95%9C%20%EA%B8%80.pdf; a=b`, '한 글.pdf'],
  [`attachment; filename*=UTF-8''${encodeURIComponent('한.pdf'.normalize('NFD'))}`, '한.pdf'],
  [`attachment; filename*=UTF-8''100%.pdf`, '100%.pdf'],
  ['attachment; filename="notes; final.pdf"; size=3', 'notes; final.pdf'],
  ['attachment; filename=a b.pdf; size=3', 'a b.pdf'],
])('names the download of %s', async (header, name) => {
  answerWith('bytes', { headers: { 'Content-Disposition': header } })
  const file = await client.download('/export', 'leave.xlsx')
  expect([file.name, await file.data.text()]).toEqual([name, 'bytes'])
})

test('a refused download is no file, and may have its own wording', async () => {
  answerWith('{"error":"x"}', { status: 500 })
  const download = client.download('/export', 'a.xlsx', { errorText: ({ status }) => `내보내기 실패 ${status}` })
  await expect(download).rejects.toThrow('내보내기 실패 500')
})
