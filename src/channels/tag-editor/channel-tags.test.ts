import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { saveTags, suggestTags } from './channel-tags'

const channel = (slug: string, tags?: string[], name = slug): ChannelRecord => ({ slug, name, visibility: 'public', tags })

// The store outlives a single test, so channels set by one would otherwise show up in the next.
beforeEach(() => useAppStore.setState(useAppStore.getInitialState()))

it('puts a tag among those of colleagues, and keeps a channel list that came meanwhile', async () => {
  useAppStore.setState({ channels: [channel('hall', ['강당']), channel('pier')] })
  // Swaps the store's list during the call, so the test fails if saving writes back a list it read
  // before the answer.
  const setChannelTags = vi.fn(async () => {
    useAppStore.setState({ channels: [channel('hall', ['서울'], '새 강당'), channel('new')] })
    return { channel: { tags: ['서울', '전시'] } }
  })
  standInApi({ fetchChannels: async () => [channel('hall', ['강당', '서울'])], setChannelTags })
  await saveTags('hall', ['강당'], ['강당', '전시 '])
  expect(setChannelTags).toHaveBeenCalledWith('hall', ['강당', '전시 ', '서울'])
  expect(useAppStore.getState().channels).toEqual([channel('hall', ['서울', '전시'], '새 강당'), channel('new')])
})

it('keeps the tags as they were when saving fails', async () => {
  useAppStore.setState({ channels: [channel('hall', ['서울'])] })
  standInApi({
    fetchChannels: async () => [channel('hall', ['서울'])],
    setChannelTags: () => Promise.reject(new Error('보관된 채널입니다.')),
  })
  await expect(saveTags('hall', ['서울'], [])).rejects.toThrow('보관된 채널입니다.')
  expect(useAppStore.getState().channels).toEqual([channel('hall', ['서울'])])
})

// Nine tags remain for the empty draft once the channel's own is left out. Capitals sort before
// small letters and Hangul after both, so the cut to eight drops 한강.
it.each([
  ['', ['Busan', 'a', 'b', 'c', 'd', 'e', 'f', '부산']],
  [' bu', ['Busan']],
  ['서', []],
])('suggests for "%s" what other channels carry', (draft, suggested) => {
  const channels = [
    channel('hall', ['서울', 'Busan', '부산']),
    channel('pier', ['f', 'e', 'd', 'c', 'b', 'a', '한강', '부산']),
    channel('bare'),
  ]
  expect(suggestTags(channels, ['서울'], draft)).toEqual(suggested)
})
