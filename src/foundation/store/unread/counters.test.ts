import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { AppState } from '../state'

const bridge = {
  unreadByChannel: vi.fn(),
  totalByChannel: vi.fn(),
  mentionByChannel: vi.fn(),
  lastActivityByChannel: vi.fn(),
}

beforeEach(() => {
  vi.useFakeTimers()
  for (const count of Object.values(bridge)) count.mockReset().mockResolvedValue({})
})
afterEach(() => void vi.useRealTimers())

/** Which host runs the page is settled when its modules are first read. */
async function startOn(host: 'desktop host' | 'browser'): Promise<() => AppState> {
  vi.resetModules()
  standInApi(host === 'browser' ? { ...bridge, __web: true } : bridge)
  const { useAppStore } = await import('../app-store')
  return useAppStore.getState
}

const channel = (slug: string, more: Partial<ChannelRecord> = {}): ChannelRecord => ({ slug, name: slug, visibility: 'public', ...more })
const listed = [channel('design', { unread_count: 3, mention_count: 1 }), channel('lunch', { unread_count: 4 })]
const rest = () => vi.advanceTimersByTimeAsync(150)

it.each([
  ['desktop host', { design: 5, lunch: 4 }, { design: 2, lunch: 4 }],
  ['browser', { design: 2, lunch: 0 }, { design: 2, lunch: 0 }],
] as const)('on the %s adds to the listed counts what came since, until a channel is opened', async (host, closed, opened) => {
  const store = await startOn(host)
  bridge.unreadByChannel.mockResolvedValue({ design: 2 })
  store().setChannels(listed)
  expect(store().unreadByChannel).toEqual({ design: 3, lunch: 4 })
  await store().refreshCounts()
  expect(store().unreadByChannel).toEqual(closed)
  await rest()
  store().setCurrentChannel('design')
  await rest()
  expect(store().unreadByChannel).toEqual(opened)
  store().setChannels(listed)
  expect(store().unreadByChannel).toEqual({ design: 2, lunch: 4 })
})

it('keeps its counts when a channel list brings none, and forgets channels that are gone', async () => {
  const store = await startOn('browser')
  store().setChannels(listed)
  store().setChannels([channel('design')])
  expect([store().channels.length, store().unreadByChannel]).toEqual([1, { design: 3, lunch: 4 }])
  store().setChannels([channel('design', { unread_count: 1 })])
  expect([store().unreadByChannel, store().serverUnreadSeed]).toEqual([{ design: 1 }, { design: 1 }])
})

it('moves the last activity forward only', async () => {
  const store = await startOn('browser')
  store().setChannels([channel('design', { unread_count: 0, last_activity_at: new Date(5000).toISOString() })])
  bridge.lastActivityByChannel.mockResolvedValue({ design: 4000, lunch: 1000 })
  await store().refreshCounts()
  expect(store().activityByChannel).toEqual({ design: 5000, lunch: 1000 })
})

it('serves every call made during a run by one further run', async () => {
  const store = await startOn('browser')
  for (let call = 0; call < 10; call++) {
    void store().refreshCounts()
    await vi.advanceTimersByTimeAsync(10)
  }
  expect(bridge.unreadByChannel).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(bridge.unreadByChannel).toHaveBeenCalledTimes(2)
})

it('shows what the host can count, and nothing new when it fails', async () => {
  const store = await startOn('desktop host')
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  store().setChannels(listed)
  bridge.unreadByChannel.mockResolvedValue({ design: 1 })
  bridge.mentionByChannel.mockRejectedValue(new Error('not offered'))
  await store().refreshCounts()
  expect(store()).toMatchObject({ unreadByChannel: { design: 4 }, mentionByChannel: { design: 1, lunch: 0 } })

  await rest()
  bridge.unreadByChannel.mockRejectedValue(new Error('offline'))
  await store().refreshCounts()
  expect(store().unreadByChannel).toEqual({ design: 4, lunch: 4 })
  expect(log.mock.lastCall?.[0]).toBe('Failed to refresh counts:')
})
