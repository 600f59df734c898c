import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { groupByReceivedDay } from '~/foundation/format/days'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import { MessageList } from './MessageList'

vi.mock('./MessageRow', () => ({ MessageRow: () => <p>row</p> }))

const onLoadOlder = vi.fn<() => Promise<{ inserted: number; has_more: boolean } | null>>()

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  onLoadOlder.mockReset()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/** A page too short to scroll: the list stands at its top from the start and never arrives there. */
async function openShortList() {
  const message = createTemporaryMessage({ received_at: 1000 }, null)
  const { container } = render(
    <MessageList
      grouped={groupByReceivedDay([message])}
      channelName={null}
      selfUserTag={null}
      searchQuery=""
      activeMatchIdx={0}
      firstUnreadId={null}
      firstUnreadCount={0}
      onUnreadDismiss={() => {}}
      onMessageRead={() => {}}
      onRetry={() => {}}
      onLoadOlder={onLoadOlder}
    />,
  )
  await act(() => vi.advanceTimersByTimeAsync(400))
  expect(onLoadOlder).not.toHaveBeenCalled()
  await act(() => vi.advanceTimersByTimeAsync(200))
  expect(onLoadOlder).toHaveBeenCalledOnce()
  await act(() => vi.advanceTimersByTimeAsync(50))
  return container.querySelector('.overflow-y-auto')
}

it('loads older messages without being scrolled, until there are none', async () => {
  onLoadOlder.mockResolvedValue({ inserted: 0, has_more: false })
  const box = await openShortList()
  expect(screen.queryByText('- 채널의 시작 -')).not.toBeNull()
  await act(async () => box?.dispatchEvent(new Event('scroll', { bubbles: true })))
  expect(onLoadOlder).toHaveBeenCalledOnce()
})

it('does not take a failure for the beginning, and tries again later', async () => {
  onLoadOlder.mockRejectedValue(new Error('offline'))
  const box = await openShortList()
  expect(screen.queryByText('- 채널의 시작 -')).toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(5000))
  await act(async () => box?.dispatchEvent(new Event('scroll', { bubbles: true })))
  expect(onLoadOlder).toHaveBeenCalledTimes(2)
})
