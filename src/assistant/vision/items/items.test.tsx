/*
 * Checks the pure helpers behind the item list with small tables of cases: reordering, filtering,
 * highlighting and the choice of cards to render. No browser is needed, as marked text is rendered
 * to a string.
 */
import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'
import { sampleItem } from '../testing/sample-item'
import { reorderedIds } from './drag'
import { filterItems, noFilter } from './filter'
import { groupByPriority } from './groups'
import { highlightFirstMatch, highlightMatches } from './highlight'
import { cardsWithin, layOutSections } from './section-layout'

// The dragged id is taken out before the target is looked up: 'a' after 'c' leaves b, c and goes
// in at 1 + 1 = 2. A move that changes nothing still returns the full order.
test.each([
  ['c', 'a', 'before', ['c', 'a', 'b']],
  ['c', 'a', 'after', ['a', 'c', 'b']],
  ['a', 'c', 'after', ['b', 'c', 'a']],
  ['a', 'b', 'before', ['a', 'b', 'c']],
  ['a', 'a', 'after', undefined],
  ['elsewhere', 'a', 'after', undefined],
] as const)('%s dropped on %s, %s it', (dragged, target, position, order) =>
  expect(reorderedIds(['a', 'b', 'c'], dragged, target, position)).toEqual(order),
)

// In the second case CR-2 is found through its description alone, and the spaces around the search
// don't count.
test.each([
  [{}, 'CR-1 CR-2 CR-3'],
  [{ search: '  검색 ' }, 'CR-1 CR-2'],
  [{ search: 'cr-3' }, 'CR-3'],
  [{ search: '검색', status: 'done' as const }, 'CR-2'],
  [{ priority: 'half' as const }, 'CR-3'],
])('the filter %j leaves %s', (changes, ids) => {
  const items = [
    sampleItem({ id: 'CR-1', title: '본문 검색', priority: 'immediate' }),
    sampleItem({ id: 'CR-2', title: '색인', description: '검색을 빠르게', priority: 'immediate', status: 'done' }),
    sampleItem({ id: 'CR-3', title: '알림', priority: 'half' }),
  ]
  expect(
    filterItems(items, { ...noFilter, ...changes })
      .map(({ id }) => id)
      .join(' '),
  ).toBe(ids)
})

/**
 * Turns each `<mark>` element into brackets, so that the expected texts stay readable.
 */
const marked = (text: ReactNode) => renderToStaticMarkup(text).replace(/<mark[^>]*>(.*?)<\/mark>/g, '[$1]')

// Matches don't overlap: 'aa' is found twice in 'aaaa', not three times.
test.each([
  ['aaaa', 'aa', '[aa][aa]', '[aa]aa'],
  ['Abc abc', ' AB ', '[Ab]c [ab]c', '[Ab]c abc'],
  ['Abc', '  ', 'Abc', 'Abc'],
  ['Abc', 'x', 'Abc', 'Abc'],
])('in %j the search %j marks %s, in the timeline %s', (text, query, all, first) => {
  expect(marked(highlightMatches(text, query))).toBe(all)
  expect(marked(highlightFirstMatch(text, query))).toBe(first)
})

test('a long list renders what is in view and the card that is dragged', () => {
  const items = Array.from({ length: 500 }, (_, place) => sampleItem({ id: `${place}`, priority: 'half' }))
  const [section] = layOutSections(groupByPriority(items), false)
  if (!section) throw new Error('no section')
  // Card 3 begins at 32 + 3 * 76 = 260, within the 300 pixels in view; card 4 begins at 336,
  // outside them.
  const rendered = cardsWithin(section, { from: 0, to: 300 }, '400')
  expect(rendered.map(({ item }) => item.id)).toEqual(['0', '1', '2', '3', '400'])
  expect(layOutSections(groupByPriority(items), true)).toHaveLength(5)
})
