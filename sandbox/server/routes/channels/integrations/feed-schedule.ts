import type { FeedIntegration } from '~/platform/bridge/namespaces/integrations'
import { Refusal } from '../../../refusal'
import { type Fields, textsOf } from '../../../request-fields'

const minuteMs = 60_000
const dayMs = 24 * 60 * minuteMs
/** Seoul keeps one time all year. */
const seoulOffsetMs = 9 * 60 * minuteMs

export type Schedule = Pick<FeedIntegration, 'schedule_kind' | 'interval_minutes' | 'daily_times'>

/** Minutes since midnight, for "9:00" and "09:00"; none for what is no time of day. */
function minutesOf(time: string): number | undefined {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})$/.exec(time)?.map(Number) ?? []
  return hours !== undefined && minutes !== undefined && hours < 24 && minutes < 60 ? hours * 60 + minutes : undefined
}

export function readSchedule({ schedule_kind, interval_minutes, daily_times }: Fields): Schedule {
  if (schedule_kind === 'interval' && typeof interval_minutes === 'number' && interval_minutes >= 1) {
    return { schedule_kind, interval_minutes, daily_times: null }
  }
  const times = textsOf(daily_times)
  if (schedule_kind === 'daily' && times.length > 0 && times.every((time) => minutesOf(time) !== undefined)) {
    return { schedule_kind, interval_minutes: null, daily_times: times }
  }
  throw new Refusal(400, '스케줄을 확인하세요.')
}

export function nextRunAfter(now: number, { interval_minutes, daily_times }: Schedule): number {
  if (interval_minutes) return now + interval_minutes * minuteMs
  const midnight = now - ((now + seoulOffsetMs) % dayMs)
  const today = (daily_times ?? []).map((time) => midnight + (minutesOf(time) ?? 0) * minuteMs)
  return Math.min(...today.map((time) => (time > now ? time : time + dayMs)))
}
