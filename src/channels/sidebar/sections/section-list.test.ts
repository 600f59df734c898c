import { beforeEach, expect, it, vi } from 'vitest'
import { channel } from '~/channels/sidebar/testing/channels'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import type { ReorderRequest } from '~/platform/bridge/core'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { persistLayout } from './arrange'
import { type Bucket, pinnedBucket, uncategorizedBucket } from './layout'
import {
  deleteSection,
  followSections,
  getSections,
  loadSections,
  renameSection,
  reorderSections,
  setSectionCollapsed,
} from './section-list'

/**
 * The list comes in the wrong order on purpose: s2 has number 1 and s1 has 0, so 현장 before 고객
 * shows that the loaded list was sorted.
 */
const server = {
  sections: {
    list: vi.fn(async () => [
      { section_id: 's2', name: '고객', sort_order: 1 },
      { section_id: 's1', name: '현장', sort_order: 0 },
    ]),
    update: vi.fn<(id: string, patch: object) => Promise<undefined>>(),
    delete: vi.fn(async () => undefined),
  },
  reorderChannels: vi.fn<(order: ReorderRequest) => Promise<undefined>>(),
  fetchChannels: vi.fn(async () => [channel('from-server')]),
}
const names = () => getSections().map(({ name }) => name)

beforeEach(async () => {
  standInApi(server)
  server.sections.update.mockReset().mockResolvedValue(undefined)
  useAppStore.setState(useAppStore.getInitialState())
  await loadSections()
  // Forgets the load just made, so that the tests count only their own. The default answer stays.
  server.sections.list.mockClear()
})

it('shows an edit at once, and the sections of the server when it refuses', async () => {
  // Refuses every update. `edit` then marks the list as out of date, and the fetch that follows
  // brings the old name back.
  server.sections.update.mockRejectedValue(new Error('500'))
  const done = renameSection('s1', ' 설치 ')
  // Checked before anything is awaited: the trimmed name must be in the store by the time
  // `renameSection` hands back its promise.
  expect(names()).toEqual(['설치', '고객'])
  await done
  expect(names()).toEqual(['현장', '고객'])
  expect(getToasts()).toMatchObject([{ title: '섹션 이름을 바꾸지 못했습니다', message: '500' }])
})

it('asks again for the sections that a reconnection did not bring', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const unfollow = followSections()
  // `followSections` has already asked for the list by now and got the default answer. So the 503
  // meets the load after the reconnection, and 새것 the attempt after that. `catchUp` has to pass
  // the failure on for this; `loadSections`, which swallows it, would give no cause to try again.
  server.sections.list.mockRejectedValueOnce(new Error('503')).mockResolvedValueOnce([{ section_id: 's3', name: '새것', sort_order: 0 }])
  emit(api.onWelcome, { subscriptions: [] })
  await vi.advanceTimersByTimeAsync(1000)
  unfollow()
  vi.useRealTimers()
  expect(names()).toEqual(['새것'])
})

// Dropping s2 on s1 changes both numbers, s2 from 1 to 0 and s1 from 0 to 1, so two updates go out
// as one edit.
it('sends a new number for each section that got one, and does not show the order half sent', async () => {
  followSections()
  await vi.waitFor(() => expect(server.sections.list).toHaveBeenCalledTimes(1))
  let answer = () => {}
  // Both updates wait for this one promise, which keeps the edit open until `answer` is called.
  const answered = new Promise<undefined>((resolve) => (answer = () => resolve(undefined)))
  // The server announces each update before it has answered it, as it would to the user's other
  // devices. A list fetched at that moment could hold one new number and one old.
  server.sections.update.mockImplementation(() => {
    emit(api.onSectionsUpdated, {})
    return answered
  })
  const done = reorderSections('s2', 's1')
  expect(names()).toEqual(['고객', '현장'])
  await vi.waitFor(() =>
    expect(server.sections.update.mock.calls).toEqual([
      ['s2', { sort_order: 0 }],
      ['s1', { sort_order: 1 }],
    ]),
  )
  // The one call is the load by `followSections`. Two announcements have come since, but with an
  // edit open they are only remembered.
  expect(server.sections.list).toHaveBeenCalledTimes(1)
  answer()
  await done
  // Both announcements together lead to a single fetch, made after the edit has been answered.
  expect(server.sections.list).toHaveBeenCalledTimes(2)
})

it('sends quick edits one after the other, and does not lose the list that was on its way', async () => {
  // For the load that the edits overtake. Its 새것 must not show when it arrives, as it may be older
  // than the edits.
  server.sections.list.mockResolvedValueOnce([{ section_id: 's3', name: '새것', sort_order: 0 }])
  const loading = loadSections()
  let answer = () => {}
  // Only the first update hangs; `answer` gets its real function when that update is called. The
  // second falls back to the default, which succeeds.
  server.sections.update.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve(undefined))))
  // Neither is awaited, so both are open at once. The first finds a load under way and notes that
  // its list has to be fetched again.
  const edits = [setSectionCollapsed('s1', true), setSectionCollapsed('s1', false)]
  await loading
  expect(names()).toEqual(['현장', '고객'])
  // The second edit already shows but is not sent while the first has no answer. Sent side by
  // side, `collapsed: true` could reach the server last and win.
  expect(server.sections.update).toHaveBeenCalledTimes(1)
  // For the fetch that makes up for the discarded load. It comes when the second edit is answered,
  // since after the first one an edit is still open.
  server.sections.list.mockResolvedValueOnce([{ section_id: 's3', name: '새것', sort_order: 0 }])
  answer()
  await Promise.all(edits)
  expect(server.sections.update).toHaveBeenLastCalledWith('s1', { collapsed: false })
  expect(names()).toEqual(['새것'])
})

it('fetches the channels of a deleted section in their new place', async () => {
  await deleteSection('s1')
  expect(useAppStore.getState().channels).toMatchObject([{ slug: 'from-server' }])
})

it('calls a section deleted whose channels cannot be fetched just now', async () => {
  const notices = getToasts()
  server.fetchChannels.mockRejectedValueOnce(new Error('503'))
  // Deleting went well and only the fetch of the channels fails, which `deleteSection` swallows.
  // The toasts are compared with those from before because earlier tests may have left some.
  await deleteSection('s1')
  expect(getToasts()).toEqual(notices)
})

it("does not show one user's sections to the next, not even from an answer that was on its way", async () => {
  const loading = loadSections()
  // Falls between the question and its answer: the store is emptied and the load becomes stale, so
  // what it brings is dropped.
  announceUserChange()
  await loading
  expect(getSections()).toEqual([])
})

it('leaves channels in their sections while these cannot be loaded, and loads them with the next connection', async () => {
  // Forgets the sections loaded before the test, so that they count as unknown again.
  announceUserChange()
  const channels = [channel('site', { section_id: 's1' }), channel('lunch'), channel('notice')]
  useAppStore.getState().setChannels(channels)
  server.fetchChannels.mockResolvedValueOnce(channels)
  vi.spyOn(console, 'error').mockImplementationOnce(() => undefined)
  server.sections.list.mockRejectedValueOnce(new Error('offline'))
  const stop = followSections()
  // With no sections to show, site stands among the channels without one, although its record
  // still names s1.
  const layout = new Map<Bucket, string[]>([
    [pinnedBucket, ['notice']],
    [uncategorizedBucket, ['lunch', 'site']],
  ])
  await persistLayout(layout)
  // Site is left out of the order. Sent along under `section_id: null`, it would lose its section
  // merely because the list could not be loaded.
  expect(server.reorderChannels).toHaveBeenLastCalledWith({
    pinned_slugs: ['notice'],
    sections: [{ section_id: null, slugs: ['lunch'] }],
  })
  emit(api.onWelcome, { subscriptions: [] })
  await vi.waitFor(() => expect(names()).toEqual(['현장', '고객']))
  stop()
})

it('takes back an arrangement that the server refuses', async () => {
  useAppStore.getState().setChannels([channel('site')])
  server.reorderChannels.mockRejectedValue(new Error('500'))
  const done = persistLayout(new Map([[pinnedBucket, ['site']]]))
  // Pinned before the server has answered; after the refusal the fetched channel list takes its
  // place.
  expect(useAppStore.getState().channels).toMatchObject([{ subscription: { pinned: true } }])
  await done
  expect(useAppStore.getState().channels).toMatchObject([{ slug: 'from-server' }])
})

it('keeps an arrangement that a channel list made before it does not know yet', async () => {
  const site = channel('site')
  useAppStore.getState().setChannels([site])
  // Needed because the refusal of the test before is still set on this mock.
  server.reorderChannels.mockResolvedValue(undefined)
  const moving = persistLayout(new Map([[pinnedBucket, ['site']]]))
  // The answer arrives after the arrangement was accepted, yet carries the channel as it was
  // before, without the pin. Taken as it is, it would undo the move on screen.
  server.fetchChannels.mockImplementationOnce(async () => {
    await moving
    return [site]
  })
  await loadChannels()
  expect(useAppStore.getState().channels).toMatchObject([{ subscription: { pinned: true } }])
})
