// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { fileMembers } from './files'

// The plus sign shows whether the token is encoded: the expected addresses hold a%2Bb, while a
// bare plus in a query would be read as a space.
vi.mock('~/platform/session/session', () => ({ getClientToken: () => 'a+b' }))
/**
 * Mock factories run before the ordinary statements of the module, so what they share with the
 * tests has to be made by vi.hoisted.
 */
const host = vi.hoisted(() => ({ isPhoneShell: false }))
vi.mock('~/platform/bridge/host', async (original) => ({
  ...(await original<object>()),
  // A getter, because a plain property would keep the value from when the factory ran and the
  // tests switch host.isPhoneShell later.
  get isPhoneShell() {
    return host.isPhoneShell
  },
}))

const open = vi.fn()
/**
 * HTML by default, so the PDF test proves that the type of the shown blob does not come from the
 * answer.
 */
const fetched = vi.fn(async (_address: string) => new Response('<p>', { headers: { 'Content-Type': 'text/html' } }))
beforeEach(() => {
  vi.clearAllMocks()
  host.isPhoneShell = false
  vi.stubGlobal('open', open)
  vi.stubGlobal('fetch', fetched)
})

const pdf = { name: '견적.pdf', mime: 'application/pdf', size: 1 }

test('a PDF is shown in a tab that has no address of the server, whatever the server calls it', async () => {
  const shown = vi.spyOn(URL, 'createObjectURL')
  const tab = { opener: window, close: vi.fn(), location: { replace: vi.fn() } }
  open.mockReturnValue(tab)
  // The leading slashes of the key are stripped, and a..b.pdf passes because only a whole path
  // step of two dots is refused.
  expect(await fileMembers.openDocumentWindow({ ...pdf, key: '//2026/a..b.pdf' })).toEqual({ ok: true })
  expect(open).toHaveBeenCalledExactlyOnceWith('', '_blank')
  expect(fetched).toHaveBeenCalledExactlyOnceWith(`${location.origin}/uploads/2026/a..b.pdf?token=a%2Bb`)
  expect(shown.mock.calls[0]?.[0]).toMatchObject({ type: 'application/pdf' })
  expect(tab.location.replace).toHaveBeenCalledExactlyOnceWith(shown.mock.results[0]?.value)
  expect(tab.opener).toBeNull()

  // The tab is already open when the download fails, so it has to be closed again.
  fetched.mockResolvedValueOnce(new Response('', { status: 404 }))
  expect(await fileMembers.openDocumentWindow({ ...pdf, key: 'a' })).toEqual({ ok: false, error: '다운로드 실패: HTTP 404' })
  expect(tab.close).toHaveBeenCalledOnce()
})

// URL parsing resolves the first five, which then lie outside /uploads/. The last keeps its %2f
// and stays below /uploads/, so only splitting the decoded path finds the two dots.
test.each(['../api/v1/devices/me', 'a/../../x', '%2e%2e/x', '.%2E/x', '..\\x', 'a/..%2f..%2fx'])(
  'a key that leads out of the uploads opens nothing: %s',
  async (key) => {
    expect(await fileMembers.openDocumentWindow({ ...pdf, key })).toEqual({ ok: false })
    expect(open).not.toHaveBeenCalled()
    expect(fetched).not.toHaveBeenCalled()
  },
)

/**
 * The body is null because a text body would make Response add a Content-Type by itself, and the
 * case without one could not be built.
 */
const servedAs = (type: string | null) => new Response(null, { headers: type === null ? {} : { 'Content-Type': type } })

test.each(['application/pdf', 'application/vnd.ms-excel; charset=binary'])(
  'on a phone another app opens an upload, by its address: %s',
  async (type) => {
    host.isPhoneShell = true
    fetched.mockResolvedValueOnce(servedAs(type))
    expect(await fileMembers.openDocumentWindow({ ...pdf, key: 'a.pdf' })).toEqual({ ok: true })
    expect(String(open.mock.calls[0]?.[0])).toBe(`${location.origin}/uploads/a.pdf?token=a%2Bb`)
  },
)

// Endings are looked for in the decoded path without its query, so a.HTML?x=1#y and a%2Ehtm both
// count. A served type that is absent, a wildcard, a list or malformed counts as a possible page
// too.
test.each([
  { key: 'a.HTML?x=1#y' },
  { key: 'a%2Ehtm' },
  { name: '그림.svg' },
  { mime: 'Text/HTML; charset=utf-8' },
  { served: null },
  { served: '*/*' },
  { served: 'Text/HTML; charset=utf-8' },
  { served: 'application/atom+xml' },
  { served: 'text/plain; charset=utf-8, text/html' },
  { served: 'text/html (page)' },
])('there, what could run as a page of the server is saved instead: %j', async ({ served = 'application/pdf', ...document }) => {
  host.isPhoneShell = true
  fetched.mockResolvedValueOnce(servedAs(served))
  expect(await fileMembers.openDocumentWindow({ ...pdf, key: 'a', ...document })).toEqual({ ok: true })
  expect(open).not.toHaveBeenCalled()
  // The file is saved from the answer whose headers were checked, without a second request.
  expect(fetched).toHaveBeenCalledOnce()
})

test.each([
  { key: 'a', name: '견적.docx', mime: 'application/msword', size: 1 },
  { key: 'a', name: '도면.html', mime: 'text/html', size: 1 },
])('every other document is saved, without a tab: $name', async (document) => {
  const saved = vi.spyOn(HTMLAnchorElement.prototype, 'click')
  expect(await fileMembers.openDocumentWindow(document)).toEqual({ ok: true })
  expect(open).not.toHaveBeenCalled()
  expect(saved.mock.contexts).toMatchObject([{ download: document.name }])

  fetched.mockResolvedValueOnce(new Response('', { status: 404 }))
  expect(await fileMembers.openDocumentWindow(document)).toEqual({ ok: false, error: '다운로드 실패: HTTP 404' })
})

// Browsers ignore leading spaces and any tab inside an address, so the second one is still a
// javascript address.
test.each([
  ['tel:119', true],
  [' Java\tScript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
])('%j is opened outside: %s', async (address, ok) => {
  expect(await fileMembers.openExternal(address)).toEqual({ ok })
  expect(open).toHaveBeenCalledTimes(Number(ok))
})
