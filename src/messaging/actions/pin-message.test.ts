/*
 * Checks how a pin shows in the store before the server answers, how it returns after a refusal,
 * and which notice the user gets. The tests put one message into the real store, replace the two
 * API calls and go through toggleMessagePin, which turns failures into toasts instead of
 * rejecting.
 */
import { expect, it } from 'vitest'
import { pause } from '~/foundation/async/pacing/pause'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { toggleMessagePin } from './pin-message'

const limitText = '채널당 최대 5개까지 고정 가능합니다. 다른 메시지의 고정을 먼저 해제하세요.'
const pinned = { pinned_at: '2026-03-12T01:00:00Z', pinned_by: 'lee' }
const free = { pinned_at: null, pinned_by: null }

// Both the Korean limit text and a bare 409 lead to the same warning. Other reasons become an
// error that names the direction, as in '고정 해제 실패: HTTP 500' for a release.
it.each([
  [free, '최대 5개까지 고정할 수 있습니다.', 'warn', limitText],
  [free, 'HTTP 409', 'warn', limitText],
  [free, '삭제된 메시지입니다.', 'error', '고정 실패: 삭제된 메시지입니다.'],
  [pinned, 'HTTP 500', 'error', '고정 해제 실패: HTTP 500'],
])('takes back a change of %j that the server refuses with "%s"', async (pin, reason, level, text) => {
  const message = createTemporaryMessage({ id: 'm1', ...pin }, null)
  useAppStore.setState({ messages: [message] })
  const refuse = () => Promise.reject(new Error(reason))
  standInApi({ pinMessage: refuse, unpinMessage: refuse })
  const toggled = toggleMessagePin(message, pin === pinned, 'me')
  // Read before awaiting, because the change has to be in the store as soon as the call returns
  // its promise.
  expect(useAppStore.getState().messages[0]?.pinned_by).toBe(pin === pinned ? null : 'me')
  await toggled
  expect(useAppStore.getState().messages[0]).toMatchObject(pin)
  expect(getToasts().at(-1)).toMatchObject({ level, message: text })

  // A later success for the same message withdraws its error toast. The filter looks at the toasts
  // of all rows so far, so an error left behind by one row would fail the next as well.
  const accept = async () => ({})
  standInApi({ pinMessage: accept, unpinMessage: accept })
  await toggleMessagePin(message, pin === pinned, 'me')
  expect(getToasts().filter((notice) => notice.level === 'error')).toEqual([])
})

it('keeps a pin released when the server refuses it only after that, and asks in this order', async () => {
  const asked: string[] = []
  const message = createTemporaryMessage({ id: 'm1', ...free }, null)
  useAppStore.setState({ messages: [message] })
  standInApi({
    pinMessage: async () => {
      // The delay makes the order meaningful: if the two requests ran side by side, 'unpin' would
      // be noted first.
      await pause(5)
      asked.push('pin')
      throw new Error('HTTP 500')
    },
    unpinMessage: async () => void asked.push('unpin'),
  })
  const pinning = toggleMessagePin(message, false, 'me')
  // The second call gets the message as the store shows it now, already pinned, just as a user
  // would see it.
  const shown = useAppStore.getState().messages[0] ?? message
  await Promise.all([pinning, toggleMessagePin(shown, true, 'me')])
  // The refused pin must not hold up the release that waits behind it.
  expect(asked).toEqual(['pin', 'unpin'])
  expect(useAppStore.getState().messages[0]).toMatchObject(free)
})
