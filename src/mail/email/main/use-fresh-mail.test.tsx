import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useMailStore } from '../store/mail-store'
import { useFreshMail } from './use-fresh-mail'

afterEach(() => void vi.useRealTimers())

function openView() {
  standInApi({ mail: { accounts: { list: async () => [] } } })
  const calls = { backgroundSync: vi.fn(), loadMessages: vi.fn(), loadAccounts: vi.fn(), refreshFolders: vi.fn() }
  useMailStore.setState({ selectedAccountId: 'work', ...calls })
  const notify = vi.fn()
  return { ...calls, notify, ...renderHook(() => useFreshMail(notify)) }
}

test('returning syncs once in three seconds; a reconnection and the interval always do, until the view closes', () => {
  vi.useFakeTimers()
  const { backgroundSync, unmount } = openView()
  window.dispatchEvent(new Event('focus'))
  // One millisecond short of the 3000 ms throttle, so the visibilitychange that follows is still
  // swallowed.
  vi.advanceTimersByTime(2999)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(backgroundSync).toHaveBeenCalledTimes(1)
  emit(api.onWsReconnected, {})
  vi.advanceTimersByTime(90_000)
  // One call each from the focus, the reconnection and the interval: 92,999 ms after mounting, the
  // 90,000 ms timer has ticked once.
  expect(backgroundSync).toHaveBeenCalledTimes(3)
  unmount()
  vi.advanceTimersByTime(90_000)
  window.dispatchEvent(new Event('focus'))
  expect(backgroundSync).toHaveBeenCalledTimes(3)
})

// Columns are the changed event fields, the expected loadMessages calls and the expected notices.
// openView sets no folder, so the first row relies on the store starting at INBOX.
test.each([
  [{}, 1, [['새 메일 2통', 'info']]],
  [{ silent: true }, 1, []],
  [{ folder: 'Junk' }, 0, [['새 메일 2통', 'info']]],
  [{ account_id: 'home' }, 0, []],
])('new mail with %o', (event, loads, notices) => {
  const { loadMessages, notify } = openView()
  emit(api.mail?.onNewMail, { type: 'mail.new', account_id: 'work', folder: 'INBOX', new_count: 2, ...event })
  expect(loadMessages).toHaveBeenCalledTimes(loads)
  expect(notify.mock.calls).toEqual(notices)
})
