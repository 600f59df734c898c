// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { fileMembers } from './files'

vi.mock('~/platform/session/session', () => ({ getClientToken: () => 'a+b' }))

const open = vi.fn()
const fetched = vi.fn(async (_address: string) => new Response('x'))
beforeEach(() => {
  open.mockClear()
  fetched.mockClear()
  vi.stubGlobal('open', open)
  vi.stubGlobal('fetch', fetched)
})

const pdf = { name: '견적.pdf', mime: 'application/pdf', size: 1 }

test('an upload opens in a tab of its own, with the token', async () => {
  expect(await fileMembers.openDocumentWindow({ ...pdf, key: '//2026/a..b.pdf' })).toEqual({ ok: true })
  expect(String(open.mock.calls[0]?.[0])).toBe(`${location.origin}/uploads/2026/a..b.pdf?token=a%2Bb`)
  expect(open.mock.calls[0]?.slice(1)).toEqual(['_blank', 'noopener'])
})

test.each(['../api/v1/devices/me', 'a/../../x', '%2e%2e/x', '.%2E/x', '..\\x', 'a/..%2f..%2fx'])(
  'a key that leads out of the uploads opens nothing: %s',
  async (key) => {
    expect(await fileMembers.openDocumentWindow({ ...pdf, key })).toEqual({ ok: false })
    expect(open).not.toHaveBeenCalled()
    expect(fetched).not.toHaveBeenCalled()
  },
)

test.each([
  { ...pdf, key: 'a.HTML?x=1#y' },
  { ...pdf, key: 'a%2Ehtm' },
  { ...pdf, key: 'a', name: '그림.svg' },
  { ...pdf, key: 'a', mime: 'Text/HTML; charset=utf-8' },
])('what could run as a page of the server is saved instead: $key $name $mime', async (document) => {
  expect(await fileMembers.openDocumentWindow(document)).toEqual({ ok: true })
  expect(open).not.toHaveBeenCalled()
  expect(fetched).toHaveBeenCalledTimes(1)

  fetched.mockResolvedValueOnce(new Response('', { status: 404 }))
  expect(await fileMembers.openDocumentWindow(document)).toEqual({ ok: false, error: 'HTTP 404' })
})

test.each([
  ['tel:119', true],
  [' Java\tScript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
])('%j is opened outside: %s', async (address, ok) => {
  expect(await fileMembers.openExternal(address)).toEqual({ ok })
  expect(open).toHaveBeenCalledTimes(Number(ok))
})
