import { beforeEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { announceReminder } from './reminders'

const notify = vi.fn()
const remind = (title: string, minutes_before = 10) => announceReminder({ title, start_at: '2026-03-05T00:00:00Z', minutes_before })
const toastsOf = (title: string) =>
  getToasts()
    .map(({ message }) => message)
    .filter((text) => text.startsWith(title))

beforeEach(() => {
  notify.mockClear()
  // Without a granted permission `announceReminder` would stop before constructing anything. The
  // class passes on its options alone, since the tests look only at `tag` and `silent`.
  vi.stubGlobal(
    'Notification',
    class {
      static readonly permission = 'granted'
      constructor(_title: string, options: NotificationOptions) {
        notify(options)
      }
    },
  )
})

test('a reminder rounds its lead to hours and days', () => {
  // Both sides of the rounding: 90 / 60 = 1.5 gives 2 hours, 2159 / 1440 is just under 1.5 and
  // gives 1 day, 2160 / 1440 = 1.5 gives 2.
  for (const minutes of [0, 59, 90, 2159, 2160]) remind('회의', minutes)
  expect(toastsOf('회의')).toEqual(['지금', '59분 후', '2시간 후', '1일 후', '2일 후'].map((lead) => `회의 — ${lead} 시작`))
})

test('all tabs show one system notification of a reminder, and each appointment has its own', () => {
  for (const title of ['회의', '회의', '점심']) remind(title)
  const [tag, inOtherTab, ofOther] = notify.mock.calls.map(([options]) => options.tag)
  expect(inOtherTab).toBe(tag)
  expect(ofOther).not.toBe(tag)
})

test('reminders come and sound as notices do, and stay away from a screen for a whole room', () => {
  for (const [title, settings] of Object.entries({
    소리: { notification_sound: true },
    조용히: { notification_sound: false },
    없음: { mute_all: true },
    회의실: { display_mode: 'display' },
  })) {
    Object.assign(useAppStore.getState(), { settings })
    remind(title)
  }
  // Four reminders, two calls: the muted one and the room display return before either a toast or
  // a notification.
  expect(notify.mock.calls.map(([{ silent }]) => silent)).toEqual([false, true])
  expect([...toastsOf('없음'), ...toastsOf('회의실')]).toEqual([])
})
