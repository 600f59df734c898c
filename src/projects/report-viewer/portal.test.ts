/*
 * Checks how addresses in a report are resolved against its portal, and which frame a live
 * component gets. Both work on plain strings and need no page.
 */
import { expect, test } from 'vitest'
import { frameOf, resolveReportUrl } from './portal'

/**
 * The slash at the end is deliberate: the results show that a path is joined without doubling it.
 */
const portalBase = 'https://portal.example/r/'

test.each([
  ['/api/attachments/a.png', 'https://portal.example/r/api/attachments/a.png?ctoken=a%26b'],
  ['/api/attachments/a.png?w=2', 'https://portal.example/r/api/attachments/a.png?w=2&ctoken=a%26b'],
  ['/docs', 'https://portal.example/r/docs'],
  ['https://else.example/api/attachments/a.png', 'https://else.example/api/attachments/a.png'],
  ['a.png', 'a.png'],
])('%s is loaded from %s', (address, expected) => {
  // The `&` in the token shows that it is encoded and can't start a parameter of its own.
  expect(resolveReportUrl(address, { portalBase, token: 'a&b' })).toBe(expected)
})

test.each([
  [{ name: 'proto:a/b' }, 'https://portal.example/r/proto/a/b/', true],
  [{ name: 'a b' }, 'https://portal.example/r/embed/diagram/a%20b', true],
  [{ embedUrl: '/web/', name: 'a' }, 'https://chat.example/web/', false],
  [{ embedUrl: 'HTTPS://chat.example:443/' }, 'https://chat.example/', false],
  [{ embedUrl: ' java\tscript:alert(1)' }, undefined, undefined],
  [{ embedUrl: 'data:text/html,a' }, undefined, undefined],
  [{}, undefined, undefined],
])('the frame of %j', (block, address, keepsOrigin) => {
  // Empty defaults let a row name just the fields it is about. The page's origin is chat.example,
  // so frames from there must lack `allow-same-origin`.
  const frame = frameOf({ embedUrl: '', name: '', ...block }, portalBase, 'https://chat.example/web/')
  expect([frame?.address, frame?.sandbox.includes('allow-same-origin')]).toEqual([address, keepsOrigin])
})
