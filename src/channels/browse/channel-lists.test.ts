/*
 * Checks filtering, counting and order of the channel lists on a handful of samples, by comparing
 * slugs. The samples are not in name order, so a missing sort would show.
 */
import { expect, it } from 'vitest'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import type { ChannelRecord } from '~/platform/bridge/records'
import { archivedChannels, countChannels, findArchived, findLive, liveChannels } from './channel-lists'

const slugs = (channels: ChannelRecord[]) => channels.map((channel) => channel.slug)

/**
 * Each sample stands for one case: 'open' is explicitly not subscribed and 'design' has no
 * subscription at all, while 'project' and 'old' must not turn up among the live ones.
 */
const channels = [
  sampleChannel('lunch', { name: '점심 번개', description: 'Open 11:30' }),
  sampleChannel('open', { name: '성수', tags: ['현장'] }, { subscribed: false }),
  sampleChannel('design', { name: '디자인', subscription: null }),
  sampleChannel('project', { kind: 'project' }),
  sampleChannel('offer', { name: '제안', kind: 'proposal' }),
  sampleChannel('old', { archived: true }),
]

// ' OPEN ' is trimmed and lowercased, and then matches the slug 'open' and the description 'Open
// 11:30'. '현장' is only a tag, which browsing does not search, so it finds nothing.
it.each([
  ['all', '', ['design', 'open', 'lunch', 'offer']],
  ['subscribed', '', ['lunch', 'offer']],
  ['unsubscribed', ' ', ['design', 'open']],
  ['all', ' OPEN ', ['open', 'lunch']],
  ['all', '현장', []],
] as const)('browses %s for "%s"', (filter, query, expected) => {
  expect(slugs(findLive(liveChannels(channels), filter, query))).toEqual(expected)
})

it('counts a channel without a subscription as not subscribed', () => {
  const live = liveChannels(channels)
  // Four are live: lunch, open, design and offer. Lunch and offer are subscribed, and the other
  // two make up the rest.
  expect((['all', 'subscribed', 'unsubscribed'] as const).map((filter) => countChannels(live, filter))).toEqual([4, 2, 2])
})

it('keeps the archive newest first, equal times by name and those without a time last, and finds by tag', () => {
  const archivedAt = (slug: string, archived_at: string | null, more: Partial<ChannelRecord> = {}) =>
    sampleChannel(slug, { archived: true, archived_at, ...more })
  const archived = archivedChannels([
    ...channels,
    archivedAt('b', '2026-03-02T00:00:00Z', { tags: ['현장'] }),
    archivedAt('a', '2026-03-02T00:00:00Z'),
    archivedAt('c', '2026-03-05T00:00:00Z'),
    archivedAt('gone-project', '2026-03-05T00:00:00Z', { kind: 'project' }),
    archivedAt('gone-offer', '2026-03-05T00:00:00Z', { kind: 'proposal' }),
  ])
  // 'c' has the latest time, 'a' and 'b' share one and go by name, and 'old' comes last. The two
  // 'gone' channels are as recent as 'c', but are left out for their kind.
  expect(slugs(findArchived(archived, ''))).toEqual(['c', 'a', 'b', 'old'])
  expect(slugs(findArchived(archived, '현장'))).toEqual(['b'])
})
