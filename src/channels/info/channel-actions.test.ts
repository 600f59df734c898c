// @vitest-environment happy-dom

import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { leaveChannel, useChannelActions } from './channel-actions'

/**
 * A subscribed, public channel that is not archived. `more` replaces whole fields, so a
 * `subscription` given there drops the `sort_order` too.
 */
const channel = (slug: string, sort_order: number, more: Partial<ChannelRecord> = {}): ChannelRecord => ({
  slug,
  name: slug,
  visibility: 'public',
  subscription: { subscribed: true, sort_order },
  ...more,
})

// The store is shared by the cases, so what one leaves behind must not reach the next.
beforeEach(() => useAppStore.setState(useAppStore.getInitialState()))

// The first list still holds 'left' at place 0, which must be skipped by its slug; 'early' at 1
// then wins over 'late' at 2 despite coming later in the list. The closed channel is passed over
// although it sorts first. With none left, `currentChannel` stays 'left' and just the view
// changes.
it.each([
  ['the first of those that remain', [channel('left', 0), channel('late', 2), channel('early', 1)], 'early', 'channel'],
  ['no closed channel', [channel('closed', 0, { archived: true }), channel('open', 1)], 'open', 'channel'],
  ['the list of all channels when none remains', [channel('other', 0, { subscription: { subscribed: false } })], 'left', 'browse'],
])('leads from a channel that was left to %s', async (_where, channels, current, view) => {
  standInApi({
    unsubscribeChannel: async () => undefined,
    fetchChannels: async () => channels,
  })
  useAppStore.setState({ currentChannel: 'left', view: 'channel' })
  await leaveChannel('left')
  expect(useAppStore.getState()).toMatchObject({ currentChannel: current, view })
})

it('keeps the channels and says why when an action is refused, and forgets that with the next one', async () => {
  const fetchChannels = vi.fn(async () => [channel('hall', 0)])
  standInApi({ fetchChannels })
  const { result } = renderHook(useChannelActions)
  // The rejected work ends `change` before the toast and the count, and `run` before the channels
  // are loaded.
  await act(() => result.current.change('rename', () => Promise.reject(new Error('채널 멤버만 할 수 있습니다.')), '변경됨'))
  expect(result.current).toMatchObject({ busy: null, error: '채널 멤버만 할 수 있습니다.', changeCount: 0 })
  expect(fetchChannels).not.toHaveBeenCalled()

  await act(() => result.current.change('rename', async () => undefined, '변경됨'))
  expect(result.current).toMatchObject({ busy: null, error: '', changeCount: 1 })
  // The successful run stored the fetched list.
  expect(useAppStore.getState().channels).toHaveLength(1)
})
