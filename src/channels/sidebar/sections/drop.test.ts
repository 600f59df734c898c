/*
 * Follows drops from the target id to what the server is told and what the list shows at once. The
 * cases share one small arrangement, which the functions under test copy instead of changing, so
 * their order doesn't matter. Most results are compared as the text that `order` makes of a
 * reorder request.
 */
import { expect, it } from 'vitest'
import { channel } from '~/channels/sidebar/testing/channels'
import { sidebarZones } from '~/channels/sidebar/zones'
import type { ReorderRequest } from '~/platform/bridge/core'
import { withMoves } from './arrange'
import { dropChannel, dropSection, pinnedZoneId, sectionZoneId, uncategorizedZoneId } from './drop'
import { arrangedChannels, bucketOf, currentLayout, reorderRequest } from './layout'

const sections = [
  { section_id: 's1', name: '현장', sort_order: 0 },
  { section_id: 's2', name: '고객', sort_order: 1 },
]
/**
 * A null section puts the channel among those without one.
 */
const at = (section_id: string | null, sort_order: number) => ({ section_id, sort_order })
const channels = [
  channel('notice', { pinned: true, pinned_at: '2026-01-01', sort_order: 0 }),
  channel('site', at('s1', 0)),
  channel('busan', at('s1', 1)),
  channel('pier', at('s1', 2)),
  channel('lunch', at(null, 0)),
]
/**
 * Pinned holds `notice`, `s1` holds `site`, `busan` and `pier`, `s2` is empty, and `lunch` has no
 * section.
 */
const layout = currentLayout(sidebarZones(channels, sections))
/**
 * Answers from the fixtures, where the app would ask the store. An unknown slug gives null, which
 * makes `dropChannel` refuse the target.
 */
const placeOf = (slug: string) =>
  bucketOf(
    channels.find((each) => each.slug === slug),
    sections,
  )

/** As "pinned | first section | second section | without a section". */
const order = ({ pinned_slugs, sections: places }: ReorderRequest) =>
  [pinned_slugs, ...places.map(({ slugs }) => slugs)].map((slugs) => slugs.join(' ')).join(' | ')

// Within a section the dragged channel takes the target's index: `site` goes from 0 to 2, behind
// `pier`, while `pier` goes from 2 to 0, ahead of `site`. Coming from another section it is put
// before the target.
it.each([
  ['on a channel below it, whose place it takes', 'site', 'pier', 'notice | busan pier site |  | lunch'],
  ['on a channel above it', 'pier', 'site', 'notice | pier site busan |  | lunch'],
  ['before a channel of another section', 'lunch', 'busan', 'notice | site lunch busan pier |  | '],
  ['on another section', 'lunch', sectionZoneId('s2'), 'notice | site busan pier | lunch | '],
  ['beside the rows of its own section', 'site', sectionZoneId('s1'), 'notice | busan pier site |  | lunch'],
  ['on the pinned channels', 'busan', pinnedZoneId, 'notice busan | site pier |  | lunch'],
  ['on the channels without a section', 'notice', uncategorizedZoneId, ' | site busan pier |  | lunch notice'],
  ['where it is last already', 'pier', sectionZoneId('s1'), null],
  ['on what is no channel of the user', 'site', 'elsewhere', null],
])('drops a channel %s', (_, slug, target, expected) => {
  const next = dropChannel(layout, slug, target, placeOf)
  // Null passes through unformatted, so that "nothing changes" stays distinct from an empty
  // arrangement.
  expect(next && order(reorderRequest(next, sections))).toBe(expected)
})

it('puts a move into the arrangement that another device has made meanwhile', () => {
  // Set on a copy: the other device has moved `pier` to `s2`, while `layout` remains the common
  // starting point for both moves.
  const theirs = new Map(layout).set('s1', ['site', 'busan']).set('s2', ['pier'])
  const moved = dropChannel(layout, 'lunch', 'busan', placeOf)
  expect(moved && order(reorderRequest(withMoves(layout, moved, theirs), sections))).toBe('notice | site lunch busan | pier | ')
  // Of a channel that both have moved there is only one.
  const same = dropChannel(layout, 'pier', pinnedZoneId, placeOf)
  // Both have moved `pier`, and the move made here wins: it ends up pinned and is gone from `s2`.
  expect(same && order(reorderRequest(withMoves(layout, same, theirs), sections))).toBe('notice pier | site busan |  | lunch')
})

it('names each place to the server, last the one without a section', () => {
  expect(reorderRequest(layout, sections).sections.map(({ section_id }) => section_id)).toEqual(['s1', 's2', null])
})

it('shows at once what the server will answer, and leaves alone what a filter hides', () => {
  // With `busan` filtered out, the layout knows only `site` and `pier` in `s1`. A channel missing
  // from the layout is returned as it is, so `busan` keeps its 1.
  const shown = channels.filter(({ slug }) => slug !== 'busan')
  const next = dropChannel(currentLayout(sidebarZones(shown, sections)), 'pier', pinnedZoneId, placeOf)
  const arranged = arrangedChannels(channels, next ?? new Map(), 'now').map(({ slug, subscription }) => [slug, subscription])
  // `notice` keeps the time it was pinned at; only `pier`, newly pinned, gets the one passed in.
  expect(Object.fromEntries(arranged)).toMatchObject({
    notice: { pinned: true, pinned_at: '2026-01-01', sort_order: 0 },
    pier: { pinned: true, pinned_at: 'now', sort_order: 1 },
    site: { pinned: false, pinned_at: null, section_id: 's1', sort_order: 0 },
    busan: { section_id: 's1', sort_order: 1 },
  })
})

it('numbers the sections anew after one has moved', () => {
  // The 7 shows that numbers come from the position in the list, not from the old `sort_order`:
  // `s3` moves from index 2 to 0 and the rest follow without gaps.
  const three = [...sections, { section_id: 's3', name: '개발', sort_order: 7 }]
  expect(dropSection(three, 's3', 's1')?.map(({ section_id, sort_order }) => [section_id, sort_order])).toEqual([
    ['s3', 0],
    ['s1', 1],
    ['s2', 2],
  ])
  expect(dropSection(three, 's3', 's3')).toBeNull()
})
