/*
 * Checks the parser and the rendered result separately: the first table compares block lists from
 * `markdownBlocks`, the later tests compare markup from `MarkdownText`. Many cases pin down edge
 * behaviour, such as unclosed fences, uneven table rows and marks inside words.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'
import { markdownBlocks } from './blocks'
import { MarkdownText } from './MarkdownText'

const paragraph = (...lines: string[]) => ({ kind: 'paragraph', lines })

test.each([
  ['a\r\nb\r\n\r\nc', [paragraph('a', 'b'), paragraph('c')]],
  ['```ts\n# a\n\nb', [{ kind: 'code', text: '# a\n\nb' }]],
  ['a\n  ```\nb\n```\nc', [paragraph('a'), { kind: 'code', text: 'b' }, paragraph('c')]],
  [
    '| a | b |\n|---|:-:|\n1|2|3\n|4|\nend',
    [
      {
        kind: 'table',
        header: ['a', 'b'],
        rows: [
          ['1', '2'],
          ['4', ''],
        ],
      },
      paragraph('end'),
    ],
  ],
  ['a|b\n---\n', [{ kind: 'table', header: ['a', 'b'], rows: [] }]],
  ['####### a\n#b\n # c\n## d', [paragraph('####### a', '#b', ' # c'), { kind: 'heading', level: 2, text: 'd' }]],
  ['3. a\n  - b', [{ kind: 'list', numbered: true, items: ['a', 'b'] }]],
  ['- - -\n***', [{ kind: 'list', numbered: false, items: ['- -'] }, { kind: 'rule' }]],
  [' >  a\n>b', [{ kind: 'quote', lines: [' a', 'b'] }]],
])('reads the blocks of %j', (text, blocks) => {
  expect(markdownBlocks(text)).toEqual(blocks)
})

/**
 * Drops classes and the div, p and span wrappers, so that the expectations name only the elements
 * the marks produce and survive changes of styling.
 */
const shown = (text: string) => renderToStaticMarkup(<MarkdownText text={text} />).replace(/ class="[^"]*"|<\/?(div|p|span)\b[^>]*>/g, '')

// "``" is too short for the code pattern, yet as a whole piece it begins and ends with a backtick
// and so becomes an empty code element. In the last case only the label is left of the link.
test.each([
  ['snake_case_words 2*3*4', 'snake<em>case</em>words 2<em>3</em>4'],
  ['`**a**` ~~b~~ __c__', '<code>**a**</code> <del>b</del> <strong>c</strong>'],
  ['``', '<code></code>'],
  ['**[a](https://a.example)**', '<strong>[a](https://a.example)</strong>'],
  ['<img src=x>', '&lt;img src=x&gt;'],
  ['[a]( Java\tScript:alert`1)', 'a'],
])('shows the marks of %j', (text, markup) => {
  expect(shown(text)).toBe(markup)
})

test('a link opens elsewhere and does not tell where it came from', () => {
  expect(shown('[안내](https://a.example/x)')).toMatch(
    /^<a href="https:\/\/a.example\/x" target="_blank" rel="[^"]*noreferrer[^>]*>안내<\/a>$/,
  )
})
