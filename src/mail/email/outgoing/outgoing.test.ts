/*
 * Covers the outgoing mail helpers as a whole: assembling both parts, inlining styles, turning
 * HTML into text, quoting, and rewriting picture addresses. Expected strings are written out in
 * full, so a change in blank lines, attribute order or escaping shows up here.
 */
import { describe, expect, test, vi } from 'vitest'
import { styleOutgoingHtml } from './inline-styles'
import { assembleOutgoingBody } from './outgoing-body'
import { htmlToPlainText } from './plain-text'
import { buildForwardQuote, buildReplyQuote } from './quotes'
import { absolutizeUploadImages, relativizeUploadImages } from './upload-images'

// Vitest hoists this above the imports, so the image helpers read these settings. The "+" makes
// the token's raw form differ from its encoded form, a%2Bb.
vi.mock('~/foundation/store/app-store', () => ({
  useAppStore: { getState: () => ({ settings: { server_url: 'https://chat.example', client_token: 'a+b' } }) },
}))

const unwrapped = (html: string) => html.replace(/^<div[^>]*>|<\/div>$/g, '')

test('header, body, signature and quote stand in this order in both parts', () => {
  // The header is trimmed and the quote loses its leading line break. Only the quote is escaped
  // for the HTML part, being plain text.
  const { text, html } = assembleOutgoingBody('<p>본문</p>', '<b>서명</b>', { header: ' 머리 ', quoted: '\n> <원문>\n끝' })
  expect(text).toBe('머리\n\n본문\n\n-- \n서명\n\n> <원문>\n끝')
  expect(html.replace(/ style="[^"]*"/g, '')).toBe(
    '<div class="parlora-mail-header">머리</div><br><div><p>본문</p></div><br><div class="parlora-signature"><b>서명</b></div><br>' +
      '<div class="parlora-quote"><div>&gt; &lt;원문&gt;<br>끝</div></div>',
  )
})

test('a body of empty paragraphs leaves no trace', () => {
  expect(assembleOutgoingBody('<p>&nbsp;</p><p><br></p>', '')).toEqual({ text: '', html: '' })
  // A signature with nothing before it starts with its separator line, without the two line
  // breaks.
  expect(assembleOutgoingBody('<p></p>', '서명').text).toBe('-- \n서명')
})

// The rows check that an element's own style comes last and wins, that empty paragraphs vanish at
// the end but gain a break elsewhere, and that a ">" inside a quoted value doesn't end the tag.
test.each([
  ['<p style="text-align: center">a</p>', '<p style="margin:0;text-align: center">a</p>'],
  ['<p></p><p>a</p><p></p> <p><br></p>', '<p style="margin:0"><br></p><p style="margin:0">a</p>'],
  [`<P style='font-family:"A"' id="b">a</P>`, '<p id="b" style="margin:0;font-family:&quot;A&quot;">a</P>'],
  ['<img alt="a > b" src="/uploads/a"/>', '<img alt="a > b" src="/uploads/a" style="max-width:100%;height:auto" />'],
  ['<pre><code class="language-js">a</code></pre>', expect.stringMatching(/^<pre style="[^"]*margin:\.5em 0"><code>a</)],
])('%s leaves with inline styles', (body, styled) => {
  expect(unwrapped(styleOutgoingHtml(body))).toEqual(styled)
})

// References are decoded in a single pass, so &amp;lt; becomes &lt; and not "<". In the table, the
// empty first cell still leaves its tab before 340.
test.each([
  ['<p>a</p><hr><ul><li>b</li><li>c</li></ul>', 'a\n\n———\n\n- b\n- c'],
  ['<p>a \t</p><p></p><p></p><p>&amp;lt;</p>', 'a\n\n&lt;'],
  ['<p>표</p><table>\n <tr>\n  <th>화면</th>\n  <th>12</th></tr>\n <tr><td></td><td><p>340</p></td></tr></table>', '표\n화면\t12\n\t340'],
  ['<style>p{}</style><img src="x" alt="도면"><img src="y">', '도면'],
])('%s as text', (html, text) => {
  expect(htmlToPlainText(html)).toBe(text)
})

describe('quoting', () => {
  const mail = { date: '2026-03-05T15:07:09', from: { name: '소희', addr: 's@b.example' }, subject: '견적', text: '가 나', html: '' }

  test('takes the lines from the HTML when the text part has lost them', () => {
    // The text part has no line break but the HTML yields "가\n\n나", so the HTML is quoted. With
    // empty HTML, as in the forward below, the text part stays.
    expect(buildReplyQuote({ ...mail, html: '<p>가</p><br><p>나</p>' })).toBe('2026. 3. 5. 오후 3:07:09 소희 님이 작성:\n> 가\n> \n> 나')
    expect(buildForwardQuote(mail)).toBe('---------- 전달된 메시지 ----------\n보낸사람: s@b.example\n제목: 견적\n\n가 나')
  })

  test('needs neither sender nor date', () => {
    // Date and sender are both empty, which leaves the two blanks around them.
    expect(buildReplyQuote({ ...mail, date: '', from: null })).toBe('  님이 작성:\n> 가 나')
  })

  // In quadratic time any of these would take minutes.
  test.each([' ', '<', '<img ', '<br ', '<img a="', '= '])('gets through a megabyte of %j', (piece) => {
    // None of the pieces holds a ">", so everything behind the first <img> is unfinished markup
    // that must stay as text, down to the final b.
    const quoted = buildReplyQuote({ ...mail, text: '', html: `a<img>${piece.repeat(2 ** 20 / piece.length)}b` })
    expect(assembleOutgoingBody('', '', { quoted }).text).toMatch(/b$/)
  })
})

test('an uploaded picture is shown with the token', () => {
  expect(absolutizeUploadImages(`<img src='/uploads/a.png'>`)).toBe(`<img src='https://chat.example/uploads/a.png?token=a%2Bb'>`)
})

test("another site's picture under the same path is no upload", () => {
  const html = '<img src="https://blog.example/uploads/a.png?w=300">'
  expect([absolutizeUploadImages(html), relativizeUploadImages(html)]).toEqual([html, html])
})

// An upload is cut to its path, whatever token its query holds, unless it contains "..". A proxied
// picture gets back its http address, and the javascript one stays proxied. The token goes in raw
// and encoded form, under any parameter name, but a%2Bbc is a longer value and stays.
test.each([
  ['<img alt="a > b" src="https://chat.example/uploads/a.png?token=old#x">', '<img alt="a > b" src="/uploads/a.png">'],
  [`<img src="${location.origin}/uploads/a.png?token=old">`, '<img src="/uploads/a.png">'],
  ['<img src="https://chat.example/uploads/../a">', '<img src="https://chat.example/uploads/../a">'],
  [
    '<img src="https://chat.example/api/v1/mail/image-proxy?token=a%2Bb&amp;url=https%3A%2F%2Fb.example%2F%3Fa%3D%22%26b">',
    '<img src="https://b.example/?a=&quot;&amp;b">',
  ],
  ['<img src="/api/v1/mail/image-proxy?url=javascript%3A1&amp;token=a%2Bb">', '<img src="/api/v1/mail/image-proxy?url=javascript%3A1">'],
  ['<a href="/f?token=a%2Bb&amp;t=a+b&amp;page=2">/f?token=a+b&nbsp;끝</a>', '<a href="/f?page=2">/f&nbsp;끝</a>'],
  ['<a href="/share?token=a%2Bbc">', '<a href="/share?token=a%2Bbc">'],
])('%s is stored without the client token', (html, stored) => {
  expect(relativizeUploadImages(html)).toBe(stored)
})
