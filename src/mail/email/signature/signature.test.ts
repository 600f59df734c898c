// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { clampImageWidth } from './image-width'
import { readStoredHtml, showStoredHtml } from './stored-html'

// Script, meta and base go as whole elements, onclick and onerror as attributes. The tab within
// "Java Script:" is dropped before the scheme is compared, while the same word in a title is prose
// and stays.
test.each([
  ['<b onclick="a()" class="c">가</b><script>a()</script><meta http-equiv="refresh"><base href="/x">', '<b class="c">가</b>'],
  ['<a href=" Java\tScript:a()" title="javascript: 입문">가</a>', '<a title="javascript: 입문">가</a>'],
  [
    '<table><tbody><tr><td style="color:red"><img src="/a.png" onerror="a()"></td></tr></tbody></table>',
    '<table><tbody><tr><td style="color:red"><img src="/a.png"></td></tr></tbody></table>',
  ],
])('%s enters the page without what can act', (stored, shown) => {
  const host = document.createElement('div')
  showStoredHtml(host, stored)
  expect(host.innerHTML).toBe(shown)
})

// 10 is raised to the least width of 40, and 400.4 is rounded to 400. A limit of 40 isn't above
// that least width, so it doesn't count and 900 stays.
test.each([
  [10, 400, 40],
  [900, 400.4, 400],
  [900, 40, 900],
])('a picture dragged to %i in an area of %d is %i wide', (wanted, limit, width) => {
  expect(clampImageWidth(wanted, limit)).toBe(width)
})

// The ampersand is escaped again as the copy is written out.
test('a picture copied from a mail is stored with its own address, since the one that shows it ends with the mail', () => {
  const host = document.createElement('div')
  host.innerHTML = '<img src="blob:https://chat.example/1" data-ext-src="https://b.example/logo.png?a=1&amp;b=2">'
  expect(readStoredHtml(host)).toBe('<img src="https://b.example/logo.png?a=1&amp;b=2">')
})
