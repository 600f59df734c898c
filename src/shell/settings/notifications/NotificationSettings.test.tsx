import { act, cleanup, fireEvent, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { openPage, standInHost } from '../testing/stand-in-host'
import { NotificationSettings } from './NotificationSettings'

afterEach(cleanup)

const names = ['디자인', '점심', '공지사항']
const control = (name: string) => screen.getByRole('switch', { name })

it('mutes single channels, also while everything is muted', async () => {
  const muted = new Set(['점심'])
  // The places are 0, -1 and -2, so the expected order is the reverse of names and can't come from
  // the original order.
  const fetchChannels = async () =>
    names.map((name, place) => ({ slug: name, name, subscription: { subscribed: true, muted: muted.has(name), sort_order: -place } }))
  // Changes the set that fetchChannels reads, so the reload after the click sees the channel as
  // muted.
  const updateSubscription = vi.fn(async (slug: string) => void muted.add(slug))
  standInHost({ fetchChannels, updateSubscription })
  openPage(<NotificationSettings />, { mute_all: true })
  const channels = await fetchChannels()
  act(() => useAppStore.setState({ channels: channels.map((channel) => ({ ...channel, visibility: 'public' })) }))

  expect(control('알림 소리')).toHaveProperty('disabled', true)
  const order = screen.getAllByRole<HTMLInputElement>('switch').map((element) => element.labels?.[0]?.textContent)
  expect(order).toEqual(['알림 받기', '알림 소리', '공지사항', '점심', '디자인'])
  screen.getByText('채널별 알림 · 1개 꺼짐')

  fireEvent.click(control('디자인'))
  // Lets the pending update, reload and render finish before the assertions.
  await act(async () => {})
  expect(updateSubscription).toHaveBeenCalledWith('디자인', { muted: true })
  screen.getByText('채널별 알림 · 2개 꺼짐')
})
