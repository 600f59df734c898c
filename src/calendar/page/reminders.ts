import { formatHm } from '~/foundation/dates/local-days'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { roomModeOf } from '~/foundation/window/room-mode'
import { type CalendarReminderEvent, readCalendarReminder } from '~/platform/bridge/tool-records/calendar'

const minutesPerDay = 1440

function formatLead(minutes: number): string {
  if (minutes === 0) return '지금'
  if (minutes >= minutesPerDay) return `${Math.round(minutes / minutesPerDay)}일 후`
  return minutes >= 60 ? `${Math.round(minutes / 60)}시간 후` : `${minutes}분 후`
}

/** Only where the user has allowed it already: the calendar never asks. */
function notifySystem({ title, start_at, minutes_before, location }: CalendarReminderEvent, silent: boolean) {
  if (globalThis.Notification?.permission !== 'granted') return
  const body = [`${formatHm(new Date(start_at))} 시작`, location].filter(Boolean).join(' · ')
  try {
    // Every tab shows it; by its tag they show one.
    new Notification(`📅 ${title}`, { body, silent, tag: `${title} ${start_at} ${minutes_before}` })
  } catch {
    // Some browsers let only service workers notify; the toast is there.
  }
}

export function announceReminder(pushed: unknown): void {
  const reminder = readCalendarReminder(pushed)
  const { settings } = useAppStore.getState()
  if (!reminder || settings?.mute_all || roomModeOf(settings)) return
  toast(`${reminder.title} — ${formatLead(reminder.minutes_before)} 시작`, 'info', { title: '📅 일정 알림', duration: 8000 })
  notifySystem(reminder, settings?.notification_sound === false)
}
