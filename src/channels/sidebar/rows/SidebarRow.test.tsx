/*
 * Checks which count a SidebarRow shows and which pills CountPills shows for a folded zone,
 * reading both from the rendered DOM.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { CountPills } from './CountPills'
import { SidebarRow } from './SidebarRow'

// Buttons of earlier cases would otherwise stay in the document, and getByRole fails on more than
// one match.
afterEach(cleanup)

it.each([
  ['mentions before all else', { mentions: 150, unread: 200, total: 900, unreadAsDot: true }, '99+', null],
  ['unread messages as a dot', { unread: 3, total: 900, unreadAsDot: true }, '', '미읽음 3건'],
  ['unread messages by number where there is no dot', { unread: 2 }, '2', null],
  ['the total of a muted channel', { unread: 3, total: 1500, muted: true, unreadAsDot: true }, '999+', null],
  ['nothing for an empty channel', { unreadAsDot: true }, '', null],
])('counts %s', (_, row, text, dot) => {
  render(<SidebarRow icon={null} label="공지" onClick={() => undefined} {...row} />)
  expect(screen.getByRole('button').textContent).toBe(`공지${text}`)
  // Without a dot the query gives null and `?.` undefined, which `??` turns into the table's null.
  expect(screen.queryByRole('img', { name: /미읽음/ })?.getAttribute('aria-label') ?? null).toBe(dot)
})

// Pills run together in the text: '23' is a 2 for the mentions and a 3 for the other unread
// messages, 5 - 2.
it.each([
  [5, 2, '23'],
  [2, 2, '2'],
  [4, 0, '4'],
  [0, 1, '1'],
])('sums up %i unread with %i mentions of a folded zone', (unread, mentions, pills) => {
  const { container } = render(<CountPills unread={unread} mentions={mentions} />)
  expect(container.textContent).toBe(pills)
})
