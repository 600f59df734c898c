import { expect, it } from 'vitest'
import { channel, news, slugs } from '~/channels/sidebar/testing/channels'
import { listedChannels, type SidebarFilter } from './listed-channels'
import { tagFacets, tagGroups } from './tags'

const channels = [
  channel('site', {}, { name: '현장 설치', tags: ['현장', '서울'] }),
  channel('busan', {}, { name: '부산 전시관', description: '현장 사진', tags: ['전시'] }),
  channel('deploys', { muted: true }, { tags: ['개발'] }),
  channel('lunch', { muted: true }),
  channel('pier', {}, { kind: 'project', tags: ['현장'] }),
  channel('old', {}, { archived: true, tags: ['현장'] }),
  channel('not-mine', { subscribed: false }, { tags: ['현장'] }),
]
const now = news({ unread: { busan: 1, deploys: 7 }, mentions: { deploys: 1 }, openSlug: 'site' })

it.each<[string, Partial<SidebarFilter>, boolean, string]>([
  ['everything', {}, false, 'site busan deploys lunch pier'],
  ['a text in name, description or tag', { text: ' 현장 ' }, false, 'site busan pier'],
  ['a text in capital letters', { text: 'DEPLOY' }, false, 'deploys'],
  ['any of two tags', { tags: ['전시', '개발'] }, false, 'busan deploys'],
  ['news, and the channel being read', { unreadOnly: true }, false, 'site busan deploys'],
  ['no muted channels but those that mention the user', {}, true, 'site busan deploys pier'],
])('lists %s', (_, filter, hideMuted, found) => {
  expect(slugs(listedChannels(channels, { text: '', tags: [], unreadOnly: false, ...filter }, hideMuted, now))).toBe(found)
})

it('offers the tags of what the search finds by name or tag, the most frequent first', () => {
  const offered = (text: string) =>
    tagFacets([...channels, channel('tower', {}, { tags: ['서울'] })], text).map(({ tag, count }) => tag + count)
  expect(offered('')).toEqual(['서울2', '개발1', '전시1', '현장1'])
  expect(offered('현장')).toEqual(['서울1', '현장1'])
})

it('groups a channel under each of its tags', () => {
  const groups = tagGroups([
    channel('b', { sort_order: 2 }, { tags: ['현장', '개발'] }),
    channel('a', { sort_order: 1 }, { tags: ['현장'] }),
    channel('untagged'),
  ])
  expect(groups.map(({ tag, channels: tagged }) => `${tag}: ${slugs(tagged)}`)).toEqual(['현장: a b', '개발: b'])
})
