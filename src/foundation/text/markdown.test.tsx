/*
 * Takes message text through the renderer and compares what comes out. The table reduces static
 * markup to bare tags, and two tests feed in very long texts. Search hits and links need a live
 * DOM, so those tests look at real elements and at what the callbacks were given.
 */
import { fireEvent, render } from '@testing-library/react'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { openLink } from './links'
import { renderInline, renderMessageBody } from './markdown'
import { tokenizeInline } from './markdown-tokens'
import { countMatches } from './search-hits'

/** The elements of a rendered text without their looks, so that a table can show them. */
const outline = (text: string) => renderToStaticMarkup(renderMessageBody(text)).replace(/<(\/?\w+)[^>]*>/g, '<$1>')

// Hangul is no \w character, so 가_나_다 turns italic while snake_case_name stays. In **a***b* the
// last mark counts only because it starts right where the bold one ends.
it.each([
  ['a `b*c*d` e', 'a <code>b*c*d</code> e'],
  ['**bold _and italic_**', '<strong>bold <em>and italic</em></strong>'],
  ['snake_case_name', 'snake_case_name'],
  ['가_나_다', '가<em>나</em>다'],
  ['2*3*4', '2<em>3</em>4'],
  ['***x***', '*<strong>x</strong>*'],
  ['**a***b*', '<strong>a</strong><em>b</em>'],
  ['~~a\nb~~', '<del>a\nb</del>'],
  ['**** ` ~~~~', '**** ` ~~~~'],
  ['(https://a.kr/x_y_z).', '(<a>https://a.kr/x_y_z</a>).'],
  ['https://a.kr. 끝', '<a>https://a.kr.</a> 끝'],
  ['<b>x</b>', '&lt;b&gt;x&lt;/b&gt;'],
  ['intro\n```txt\na = 1\n```\nafter', 'intro\n<pre>a = 1</pre>\nafter'],
  ['```\r\n**a**\r\n\r\n``` b', '<pre>**a**\r\n</pre> b'],
  ['```word```', '``<code>word</code>``'],
  ['```ts x\na```', '``<code>ts x\na</code>``'],
])('renders %j', (text, expected) => {
  expect(outline(text)).toBe(expected)
})

it('reads a long run of blanks after backticks without stalling', () => {
  // With no line break after the blanks this is no fence, and a pattern that could share them out
  // in several ways would try every split.
  const text = `\`\`\`${' '.repeat(200_000)}x`
  expect(outline(text)).toBe(text)
})

it('reads a log full of marks in a time that grows with its length only', () => {
  // Two repeats, "*a *a ", give an italic "a " and a plain "a ", so 200,000 repeats make 200,000
  // tokens.
  expect(tokenizeInline('*a '.repeat(200_000))).toHaveLength(200_000)
})

it.each([
  ['xABxab', 'ab', 2],
  ['aaaa', 'aa', 2],
  ['a', '', 0],
  [null, 'a', 0],
])('counts in %j the term %j %i times', (text, term, count) => {
  expect(countMatches(text, term)).toBe(count)
})

it('numbers hits in reading order through every kind of mark, as they are counted, also when rendered again', () => {
  const text = '네 **네 _네_** `네` https://a.kr/네\n```\n네 네\n```\n네'
  const registerActiveEl = vi.fn()
  const Body = () => {
    // Made anew in each render, so numbering starts at 10 again.
    const counterRef = { current: 10 }
    return (
      <div data-next={counterRef.current}>
        {renderMessageBody(text, { highlight: '네', activeIndex: 16, counterRef, registerActiveEl })}
      </div>
    )
  }
  const { container, rerender } = render(<Body />)
  rerender(<Body />)
  const marks = [...container.querySelectorAll('mark')]
  expect(marks).toHaveLength(countMatches(text, '네'))
  // Hits run from 10 to 17, so number 16 is the seventh mark, the second one in the code block.
  // The set folds together the calls from both renders.
  expect(new Set(registerActiveEl.mock.calls.map(([element]) => marks.indexOf(element)))).toEqual(new Set([6]))
})

it('opens a link outside and never in this window', () => {
  const openExternal = vi.fn()
  standInApi({ openExternal })
  const { getByRole } = render(<p>{renderInline('https://a.kr/b')}</p>)
  // False means that the click's default was prevented.
  expect(fireEvent.click(getByRole('link'))).toBe(false)
  expect(openExternal).toHaveBeenCalledExactlyOnceWith('https://a.kr/b')

  for (const address of ['javascript:alert(1)', 'file:///etc/passwd', 'smb://host/share', '//host', 'mailto:a@b.kr']) openLink(address)
  expect(openExternal.mock.lastCall).toEqual(['mailto:a@b.kr'])
  // One call from the click and one for mailto; the other four addresses add none.
  expect(openExternal).toHaveBeenCalledTimes(2)
})
