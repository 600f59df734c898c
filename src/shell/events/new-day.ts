import { minuteMs } from '~/foundation/dates/durations'
import { useAppStore } from '~/foundation/store/app-store'
import type { Unsubscribe } from '~/platform/bridge/events'
import { refreshTaskBadge } from './bridge-events'

/** The badges of what is due today, which change over midnight without any event. */
export function followDays(): Unsubscribe {
  let day = new Date().toDateString()
  const timer = setInterval(() => {
    const today = new Date().toDateString()
    if (today === day || !useAppStore.getState().settings?.user_tag) return
    day = today
    void useAppStore.getState().refreshCalendarTodayCount()
    void refreshTaskBadge()
  }, minuteMs)
  return () => clearInterval(timer)
}
