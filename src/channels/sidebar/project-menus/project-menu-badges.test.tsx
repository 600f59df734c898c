import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { projectMenuBadges } from './project-menus'
import { useProjectMenuBadges } from './use-project-menu-badges'

const now = '2026-03-05T01:00:00.000Z'
const before = '2026-03-01T00:00:00.000Z'
const after = '2026-03-05T02:00:00.000Z'

let proposals: { channel_slug: string; created_at: string }[]
const pending = [{ channel_slug: 'pier', created_at: '2026-01-01T00:00:00.000Z' }]
let prefs: Record<string, string>
const list = vi.fn()
const readPrefs = vi.fn(async () => prefs)
const savePrefs = vi.fn()

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  vi.clearAllMocks()
  localStorage.clear()
  proposals = [{ channel_slug: 'jeju', created_at: before }]
  prefs = {}
  standInApi({
    projects: { list: async () => ({ projects: [] }) },
    proposals: {
      list: async (filter) => {
        list(filter)
        return { proposals: filter?.lifecycle === 'proposal' ? proposals : pending }
      },
    },
    prefs: {
      get: readPrefs,
      set: async (entries: object) => savePrefs(entries),
    },
  })
  Object.assign(useAppStore.getState(), { settings: { user_tag: 'jiwoo.han' } })
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

async function open() {
  const { result } = renderHook(useProjectMenuBadges)
  await act(async () => {})
  return result
}

it('calls nothing new at first, and tells the other devices since when it looks', async () => {
  const result = await open()
  expect(result.current.badges.proposal.hasNew).toBe(false)
  const names = ['active', 'pending', 'proposal'].map((section) => `sidebar.projectMenuSeen.${section}`)
  expect(savePrefs.mock.calls).toEqual([[Object.fromEntries(names.map((name) => [name, now]))]])
})

it('takes a failed reading for no answer, and asks again once the connection is back', async () => {
  readPrefs.mockRejectedValueOnce(new Error('503'))
  prefs = { 'sidebar.projectMenuSeen.proposal': '2026-02-01T00:00:00.000Z' }
  const result = await open()
  expect(savePrefs).not.toHaveBeenCalled()
  expect(localStorage).toHaveLength(0)

  await act(async () => emit(api.onWsReconnected, {}))
  expect(result.current.badges.proposal.hasNew).toBe(true)
})

it('marks a menu with a later proposal until the user looks, here or elsewhere', async () => {
  const result = await open()
  proposals = [{ channel_slug: 'busan', created_at: after }]
  await act(async () => {
    emit(api.onProposalChanged, {})
    await vi.advanceTimersByTimeAsync(400)
  })
  expect(result.current.badges.proposal.hasNew).toBe(true)
  vi.setSystemTime(new Date(after))
  act(() => result.current.markSeen('proposal'))
  expect(result.current.badges.proposal.hasNew).toBe(false)
  expect(savePrefs).toHaveBeenLastCalledWith({ 'sidebar.projectMenuSeen.proposal': after })

  act(() => emit(api.prefs?.onUpdated, { prefs: { 'sidebar.projectMenuSeen.proposal': before } }))
  expect(result.current.badges.proposal.hasNew).toBe(true)
})

it('learns of a proposal that came while the connection was broken', async () => {
  const result = await open()
  proposals = [{ channel_slug: 'busan', created_at: after }]
  await act(async () => emit(api.onWsReconnected, {}))
  expect(result.current.badges.proposal.hasNew).toBe(true)
})

it.each([
  ['a proposal whose stage has changed', { channel_slug: 'jeju', created_at: before, lifecycle: 'proposal' }, 0],
  ['a pending one likewise', { ...pending[0], lifecycle: 'pending' }, 0],
  ['one too old for the list', { channel_slug: 'yeosu', created_at: '2025-01-01T00:00:00.000Z', lifecycle: 'proposal' }, 0],
  ['one sent back, however old', { ...pending[0], lifecycle: 'proposal' }, 1],
  ['one moved on', { channel_slug: 'jeju', created_at: before, lifecycle: 'pending' }, 1],
  ['one confirmed', { ...pending[0], lifecycle: 'active' }, 1],
  ['a new one', { channel_slug: null, created_at: after, lifecycle: 'proposal' }, 1],
  ['one that the event does not bring', undefined, 1],
])('for %s the lists are read anew only where they would change', async (_, proposal, readings) => {
  await open()
  list.mockClear()
  await act(async () => {
    emit(api.onProposalChanged, { proposal })
    await vi.advanceTimersByTimeAsync(400)
  })
  expect(list).toHaveBeenCalledTimes(2 * readings)
})

it('takes the server at its word about what was seen', async () => {
  localStorage.setItem('parlora.projectMenuSeen.v1', JSON.stringify({ 'jiwoo.han': { proposal: now } }))
  prefs = { 'sidebar.projectMenuSeen.proposal': '2026-02-01T00:00:00.000Z' }
  expect((await open()).current.badges.proposal.hasNew).toBe(true)
})

it('loads again on focus, though not within half a minute', async () => {
  await open()
  const loads = () => list.mock.calls.length / 2
  const focusAfter = (ms: number) =>
    act(async () => {
      await vi.advanceTimersByTimeAsync(ms)
      window.dispatchEvent(new Event('focus'))
    })
  await focusAfter(29_000)
  expect(loads()).toBe(1)
  await focusAfter(1000)
  expect(loads()).toBe(2)
})

it('counts the unread of each menu without muted and archived channels, also for proposals that no list names', () => {
  const channel = (slug: string, kind: string, muted = false): ChannelRecord => ({
    slug,
    name: slug,
    kind,
    visibility: 'private',
    subscription: { subscribed: true, muted },
  })
  const badges = projectMenuBadges(
    { active: [], pending: [{ slug: 'pier' }, { slug: '' }], proposal: [{ slug: 'jeju' }] },
    {},
    [
      channel('seongsu', 'project'),
      channel('busan', 'project', true),
      channel('jeju', 'proposal', true),
      channel('notice', 'channel'),
      channel('pier', 'proposal'),
      channel('confirmed', 'proposal'),
      { ...channel('lost', 'proposal'), archived: true },
    ],
    { seongsu: 4, busan: 9, jeju: 2, notice: 7, pier: 3, confirmed: 5, lost: 8 },
  )
  expect([badges.active.unread, badges.pending.unread, badges.proposal.unread]).toEqual([4, 3, 5])
})

it('still knows of a look that came before the answer about the earlier ones', async () => {
  proposals = [{ channel_slug: 'busan', created_at: after }]
  let answer = () => {}
  const answered = new Promise<typeof prefs>((resolve) => {
    answer = () => resolve({ 'sidebar.projectMenuSeen.proposal': before })
  })
  readPrefs.mockReturnValueOnce(answered)
  const result = await open()
  vi.setSystemTime('2026-03-05T03:00:00.000Z')
  act(() => result.current.markSeen('proposal'))
  await act(async () => answer())
  expect(result.current.badges.proposal.hasNew).toBe(false)
})
