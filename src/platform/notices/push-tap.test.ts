// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { consumePendingPushTap, initPushTapNav, parsePushNav } from './push-tap'

// In the third case jiwoo is the sender, so the first other tag is the peer. In the fourth the
// broken JSON yields no tags, and without a sender the targets do not count.
test.each([
  [
    { channel_slug: 'lunch', sender_id: 'harin' },
    { kind: 'channel', slug: 'lunch' },
  ],
  [
    { channel_slug: '', sender_id: 'harin' },
    { kind: 'dm', peer: 'harin' },
  ],
  [
    { sender_id: 'jiwoo', target_users: '["jiwoo","subin"]' },
    { kind: 'dm', peer: 'subin' },
  ],
  [{ sender_id: 'jiwoo', target_users: '["jiwoo"' }, null],
  [{ target_users: '["subin"]' }, null],
])('a push with %j leads jiwoo to %j', (data, target) => {
  expect(parsePushNav(data, 'jiwoo')).toEqual(target)
})

test('the last tap waits until it is asked for, once', () => {
  let tap: (push: { data?: object }) => void = () => {}
  vi.stubGlobal('phoneShell', {
    plugins: {
      Push: {
        addListener: (_event: string, listener: typeof tap) => {
          tap = listener
        },
      },
    },
  })
  initPushTapNav()
  tap({ data: { channel_slug: 'lunch' } })
  // A tap without data still replaces the earlier one, as an empty record, which differs from the
  // null of no tap.
  tap({})
  expect([consumePendingPushTap(), consumePendingPushTap()]).toEqual([{}, null])
})
