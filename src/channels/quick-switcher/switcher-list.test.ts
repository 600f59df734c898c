/*
 * Checks the ranking on two levels: the exact score of one channel for a query, and the order in
 * which switcherEntries returns several. The first table passes no visits and no counts, so its
 * numbers come from the text alone; the second adds both to a name match of 400. The lists are
 * handed over in another order than the expected one, so returning them unsorted would fail.
 */
import { expect, it } from 'vitest'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import type { ChannelRecord } from '~/platform/bridge/records'
import { type SwitcherNews, scoreChannelMatch, switcherEntries } from './switcher-list'

const nothingNew: SwitcherNews = { recent: [], unreadByChannel: {}, mentionByChannel: {} }
/**
 * Fills in whatever news a test leaves out and reduces the entries to slugs, as most order tests
 * don't look at headings.
 */
const slugs = (channels: ChannelRecord[], query: string, news: Partial<SwitcherNews> = {}) =>
  switcherEntries(channels, query, { ...nothingNew, ...news }).map(({ channel }) => channel.slug)

const muted = { muted: true }

// The query is in lower case, as scoreChannelMatch requires. The capitals in names, tags and the
// description show that the channel's side is lowered too.
it.each([
  ['a name that begins with it', sampleChannel('x', { name: 'Open 준비' }), 400],
  ['a name that holds it', sampleChannel('x', { name: '성수 Open' }), 300],
  ['a slug that begins with it', sampleChannel('open-seongsu', { name: '성수' }), 250],
  ['a slug that holds it', sampleChannel('seongsu-open', { name: '성수' }), 200],
  ['a tag', sampleChannel('x', { tags: ['Opening'] }), 150],
  ['the description', sampleChannel('x', { description: '3월 Open 준비' }), 80],
])('scores %s', (_case, channel, score) => expect(scoreChannelMatch(channel, 'open', new Map(), {})).toBe(score))

// The bonus for a visit is 60 less 5 for each place: 400 + 60 = 460 at position 0 and 400 + 60 -
// 55 = 405 at 11, the last place that gains anything. Unread messages add a flat 30, however many
// there are.
it.each([
  ['viewed last', 0, 0, {}, 460],
  ['viewed twelfth last', 11, 0, {}, 405],
  ['unread', undefined, 3, {}, 430],
  ['muted, which hides what is unread', undefined, 3, muted, 400],
])('adds to the score of a channel that is %s', (_case, position, unread, own, score) => {
  // Position 0 is the latest visit, so a channel never viewed is told by undefined and left out of
  // the map.
  const positions = new Map(position === undefined ? [] : [['open', position]])
  expect(scoreChannelMatch(sampleChannel('open', {}, own), 'open', positions, { open: unread })).toBe(score)
})

it('gives no bonus to a channel that does not match', () => {
  // The bonuses would be 60 + 30. Added to -1 they would make 89, and the channel would pass the
  // filter for scores of at least 0.
  expect(scoreChannelMatch(sampleChannel('lunch'), 'open', new Map([['lunch', 0]]), { lunch: 9 })).toBe(-1)
})

it('lists matches best first, equal ones by name, and neither archived nor foreign channels', () => {
  const channels = [
    sampleChannel('open-b', { name: '나' }),
    sampleChannel('open-a', { name: '가' }),
    sampleChannel('z', { name: 'Open' }),
    sampleChannel('open', { archived: true }),
    sampleChannel('open-c', {}, { subscribed: false }),
  ]
  // The query is trimmed and lowered first. Then z scores 400 by its name and the other two 250 by
  // their slugs, so their names decide between them.
  expect(slugs(channels, ' OPEN ')).toEqual(['z', 'open-a', 'open-b'])
})

it('offers what was viewed last, then what is new, mentions first', () => {
  const channels = [
    sampleChannel('quiet'),
    sampleChannel('visited'),
    sampleChannel('few'),
    sampleChannel('many'),
    sampleChannel('muted', {}, muted),
    sampleChannel('called', {}, muted),
  ]
  // The direct conversation in recent matches no channel and drops out. The channel called is
  // muted, yet its one mention puts it before the 7 unread of many, while muted stays away with
  // its 5.
  const news = {
    recent: ['dm:minjun', 'visited'],
    unreadByChannel: { visited: 1, few: 2, many: 7, muted: 5, called: 1 },
    mentionByChannel: { called: 1 },
  }
  // A query of spaces counts as empty. Only the first entry of each group carries the heading, and
  // visited isn't repeated among the unread.
  expect(switcherEntries(channels, ' ', news).map(({ channel, heading }) => [channel.slug, heading])).toEqual([
    ['visited', '최근'],
    ['called', '미읽음'],
    ['many', undefined],
    ['few', undefined],
  ])
})

it('offers a newcomer the first channels by name', () => {
  // The channels run from c20 down to c01. The padding to two digits makes the order by name the
  // same as the order by number.
  const channels = Array.from({ length: 20 }, (_, number) => sampleChannel(`c${String(20 - number).padStart(2, '0')}`))
  expect(slugs(channels, '')).toEqual(Array.from({ length: 15 }, (_, number) => `c${String(number + 1).padStart(2, '0')}`))
})
