// @vitest-environment happy-dom

import { beforeEach, expect, it, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from '../app-store'
import { loadChannels } from '../load-channels'
import { sampleMessage } from '../testing/sample-message'
import { announceUserChange } from '../user-change'
import { followChannelNumbers, noteReadHere, uncountedNumbers } from './uncounted'

/** The channel list of a company whose last message came then. */
const listUpTo = async (time: number) => [
  { slug: 'design', name: '디자인', unread_count: 3, last_activity_at: new Date(time).toISOString() },
]
const fetchChannels = vi.fn(() => listUpTo(5))
const onOutdated = vi.fn()
const onReadHere = vi.fn()

const later = sampleMessage({ id: 'later', received_at: 9, body: '@jiwoo 봐 주세요' })
const mine = sampleMessage({ id: 'mine', received_at: 9, read: true })
const reply = sampleMessage({ id: 'reply', received_at: 9, reply_to_id: 'later' })
const direct = sampleMessage({ id: 'direct', received_at: 9, channel_slug: null })

/** What the last list lacks: unread messages, all of them, and mentions. */
function added(): (number | undefined)[] {
  const { unread, total, mention } = uncountedNumbers()
  return [unread.design, total.design, mention.design]
}

beforeEach(async () => {
  vi.clearAllMocks()
  announceUserChange()
  useAppStore.setState(useAppStore.getInitialState())
  standInApi({ fetchChannels, getSettings: async () => ({ user_tag: 'jiwoo' }) })
  useAppStore.getState().setSettings(await api.getSettings())
  await loadChannels()
  const unfollow = followChannelNumbers(onOutdated, onReadHere)
  return unfollow
})

it('adds to the list what came since, once, without replies, and mine only to the total', () => {
  for (const message of [later, later, mine, reply, direct]) emit(api.onMessage, message)
  emit(api.onMessage, sampleMessage({ id: 'in the list', received_at: 5 }))
  expect(added()).toEqual([1, 2, 1])
})

it('leaves out what had come before a list was asked for, also where the user now gets less of a channel', async () => {
  emit(api.onMessage, later)
  await loadChannels()
  expect(added()).toEqual([undefined, undefined, undefined])
})

it.each<[string, () => void, (number | undefined)[]]>([
  ['read', () => emit(api.onReadSync, { notification_id: 'later' }), [undefined, 1, undefined]],
  ['edited', () => emit(api.onMessageEdited, { notification_id: 'later', body: '됐어요', edited_at: '' }), [1, 1, undefined]],
  [
    'deleted',
    () => emit(api.onMessageDeleted, { notification_id: 'later', deleted_at: 'now', channel_slug: 'design' }),
    [undefined, undefined, undefined],
  ],
])('follows a new message that is %s, and needs a new list when that may have counted it', async (_change, change, numbers) => {
  emit(api.onMessage, later)
  change()
  expect(added()).toEqual(numbers)
  expect(onOutdated).not.toHaveBeenCalled()

  announceUserChange()
  emit(api.onMessage, later)
  fetchChannels.mockImplementationOnce(async () => {
    change()
    return listUpTo(9)
  })
  await loadChannels()
  expect([added(), onOutdated.mock.calls.length]).toEqual([[undefined, undefined, undefined], 1])
})

it.each<[string, () => void, boolean]>([
  ['an older message was read', () => emit(api.onReadSync, { notification_ids: ['older'], channel: 'design' }), true],
  ['a whole channel was read', () => emit(api.onReadSync, { channel: 'design' }), true],
  ['direct messages were read', () => emit(api.onReadSync, { notification_ids: ['a', 'b'], channel: null }), false],
  ['a new direct message was read', () => emit(api.onReadSync, { notification_id: 'direct' }), false],
  ['a reply was deleted', () => emit(api.onMessageDeleted, { notification_id: 'reply', deleted_at: 'now', channel_slug: 'design' }), false],
  [
    'an older message now calls the user',
    () => emit(api.onMessageEdited, { notification_id: 'older', body: '@jiwoo', edited_at: '' }),
    true,
  ],
  [
    'an older message says something else',
    () => emit(api.onMessageEdited, { notification_id: 'older', body: '네!', edited_at: '' }),
    false,
  ],
])('asks for a new list only for what the last one has counted: %s', (_case, change, isOutdated) => {
  for (const message of [reply, direct]) emit(api.onMessage, message)
  change()
  expect(onOutdated.mock.calls.length > 0).toBe(isOutdated)
})

it('counts what is read here at once, and anew when the server announces it: until then a list or host may not know', () => {
  const refreshCounts = vi.fn(async () => {})
  useAppStore.setState({ refreshCounts })
  emit(api.onMessage, later)
  noteReadHere(later)
  noteReadHere(sampleMessage({ id: 'older' }))
  expect([added(), refreshCounts.mock.calls.length, onOutdated.mock.calls.length]).toEqual([[undefined, 1, undefined], 3, 0])
  refreshCounts.mockClear()
  emit(api.onReadSync, { notification_ids: ['later', 'older'], channel: 'design' })
  expect([refreshCounts.mock.calls.length, onOutdated.mock.calls.length, onReadHere.mock.calls.length]).toEqual([2, 0, 4])
})
