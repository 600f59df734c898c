import { expect, test } from 'vitest'
import { linkAddress, webSchemes } from './links'

test.each(['https://firm.example/a?b#c', 'HTTP://firm.example', 'mailto:a@firm.example', 'tel:119', 'tel:+82 2-555-0100'])(
  '%s opens as written',
  (text) => expect(linkAddress(` ${text} `)).toBe(text),
)

test.each(['www.firm.example', 'firm.example:8080/a', 'intranet:8080', '10.0.0.7:81', 'firm.example/go?to=http://x'])(
  '%s opens with https in front',
  (text) => expect(linkAddress(text)).toBe(`https://${text}`),
)

test.each([
  'javascript:alert(1)',
  'javascript:1',
  '\u0001 Java\nScript:alert(1)',
  'data:text/html,x',
  'file:///etc/hosts',
  'ms-settings:privacy',
  'C:\\tools\\a.exe',
  '\\\\server\\share',
  '/uploads/a.pdf',
  '#341',
  '회의 자료',
  'https://',
  '',
])('%j is no link', (text) => expect(linkAddress(text)).toBeUndefined())

test('a caller can narrow the rule', () => {
  const web = { schemes: webSchemes }
  expect(['tel:119', 'mailto:a@b.example', 'b.example'].map((text) => linkAddress(text, web))).toEqual([
    undefined,
    undefined,
    'https://b.example',
  ])
  expect(linkAddress('341', { needsScheme: true })).toBeUndefined()
})
