/*
 * Checks the path of channels through the sidebar: which zone takes them, what a zone shows of
 * them by its preference, folding and search, and how the keys step from one to the next.
 */
import { expect, it } from 'vitest'
import { inView, shownChannels } from '~/channels/sidebar/preferences/view-preference'
import { neighbourOf } from './attention-keys'
import { channel, news, slugs } from './testing/channels'
import { sidebarZones } from './zones'

it('sorts channels into their zones, each in the order of the user', () => {
  const zones = sidebarZones(
    [
      channel('c', { sort_order: 1, section_id: 'site' }),
      channel('b', { section_id: 'site' }),
      channel('a', { sort_order: 1, section_id: 'site' }),
      channel('deleted-section', { section_id: 'gone' }),
      channel('pinned-project', { pinned: true, sort_order: 2, section_id: 'site' }, { kind: 'project' }),
      channel('pinned', { pinned: true, sort_order: 1 }),
      channel('proposal', {}, { kind: 'proposal' }),
    ],
    [
      { section_id: 'site', name: '현장' },
      { section_id: 'empty', name: '빈 섹션' },
    ],
  )
  expect(slugs(zones.pinned)).toBe('pinned pinned-project')
  // `b` has no number and counts as 0. `a` and `c` share 1, so their slugs decide. A section
  // without channels keeps its entry.
  expect([...zones.sections].map(([id, channels]) => [id, slugs(channels)])).toEqual([
    ['site', 'b a c'],
    ['empty', ''],
  ])
  // A section id that no longer exists leads here. The proposal is in no zone, as it is not
  // pinned.
  expect(slugs(zones.uncategorized)).toBe('deleted-section')
})

/**
 * The names run in another order than the list, so sorting by name can't pass by accident.
 */
const listed = [
  channel('quiet', {}, { name: '다' }),
  channel('muted', { muted: true }, { name: '가' }),
  channel('mentioned', { muted: true }, { name: '나' }),
  channel('unread', {}, { name: '라' }),
]
/**
 * `muted` has the most unread messages but no mention, and `quiet` has nothing new but is open.
 */
const now = news({
  unread: { muted: 5, mentioned: 1, unread: 2 },
  mentions: { mentioned: 1 },
  activity: { quiet: 10, unread: 30, muted: 20, mentioned: 20 },
  openSlug: 'quiet',
})

// With `show: 'unread'` the open `quiet` stays, while `muted` is left out despite its 5 unread.
it.each([
  [{}, 'quiet muted mentioned unread'],
  [{ sort: 'alpha' }, 'muted mentioned quiet unread'],
  [{ sort: 'recent' }, 'unread muted mentioned quiet'],
  [{ show: 'unread' }, 'quiet mentioned unread'],
] as const)('shows a zone as %j wants it', (pref, shown) => {
  expect(slugs(inView(listed, pref, now))).toBe(shown)
})

it('lists of a folded zone only what needs attention, which a muted channel does when it mentions the user', () => {
  // Unlike in the case above, being open does not keep `quiet` in the list.
  expect(slugs(shownChannels(listed, undefined, { isFolded: true, isSearching: false }, now))).toBe('mentioned unread')
})

it('lists all hits of a search, also in a zone that is folded or shows only what is unread', () => {
  expect(slugs(shownChannels(listed, { sort: 'alpha', show: 'unread' }, { isFolded: true, isSearching: true }, now))).toBe(
    'muted mentioned quiet unread',
  )
})

// Without a place in the list, a step forward starts at the first entry, and so does one from an
// unknown slug; a step back from null starts at the last. At either end it goes round.
it.each([
  [null, 1, 'a'],
  [null, -1, 'c'],
  ['elsewhere', 1, 'a'],
  ['a', 1, 'b'],
  ['c', 1, 'a'],
  ['a', -1, 'c'],
] as const)('goes from %s by %i to %s', (from, step, to) => {
  expect(neighbourOf(['a', 'b', 'c'], from, step)).toBe(to)
})
