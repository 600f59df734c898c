import { beforeEach, expect, it, vi } from 'vitest'
import { pause } from '~/foundation/async/pacing/pause'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from './app-store'
import { changeChannels, loadChannels } from './load-channels'
import { sampleChannel } from './testing/sample-channel'

const fetchChannels = vi.fn<() => Promise<ChannelRecord[]>>()
const [site, sales] = [sampleChannel('site'), sampleChannel('sales')]
const shown = () => useAppStore.getState().channels.map(({ slug }) => slug)

beforeEach(() => {
  standInApi({ fetchChannels })
  useAppStore.getState().setChannels([site, sales])
})

it('keeps the newer of two lists when the older one arrives last', async () => {
  fetchChannels.mockResolvedValue([sales])
  fetchChannels.mockImplementationOnce(async () => {
    await loadChannels()
    return [site, sales]
  })
  await loadChannels()
  expect(shown()).toEqual(['sales'])
})

it('keeps a change that was made and saved while a list was on its way, until the next one', async () => {
  fetchChannels.mockResolvedValue([site, sales])
  fetchChannels.mockImplementationOnce(async () => {
    await changeChannels(
      (list) => list.toReversed(),
      async () => undefined,
    )
    return [site, sales]
  })
  await loadChannels()
  expect(shown()).toEqual(['sales', 'site'])
  await loadChannels()
  expect(shown()).toEqual(['site', 'sales'])
})

it('brings two quick changes to the server one after the other', async () => {
  const sent: string[] = []
  const send = (name: string, ms: number) =>
    changeChannels(
      (list) => list,
      async () => {
        await pause(ms)
        sent.push(name)
      },
    )
  await Promise.all([send('first', 5), send('second', 0)])
  expect(sent).toEqual(['first', 'second'])
})
