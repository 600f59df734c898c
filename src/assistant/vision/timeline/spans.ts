import { dayMs } from '~/foundation/dates/durations'
import { clamp } from '~/foundation/geometry/clamp'
import type { VisionItem } from '../data/records'

/** For an item that doesn't say how long it takes. */
const defaultEffortDays = 7
const shortestSpanMs = dayMs / 2

/** When an item is worked on, in milliseconds since the epoch. */
export interface VisionItemSpan {
  id: string
  start: number
  end: number
  /** 0 to 1. */
  progressRatio: number
  /** Nobody knows the end yet; it follows from the effort. */
  isEstimated: boolean
}

const effortPattern = /^([\d.]+)(?:\s*[~–-]\s*([\d.]+))?\s*(주|일|day|week)/i

/** "1~2일" is 1.5, "2주" is 14. Nothing for a text that doesn't begin with a number of days or weeks. */
export function parseEffortDays(effort: string | undefined): number | undefined {
  const [, from, to = from, unit = ''] = effort?.trim().match(effortPattern) ?? []
  const days = ((Number(from) + Number(to)) / 2) * (/주|week/i.test(unit) ? 7 : 1)
  return Number.isFinite(days) ? days : undefined
}

export function computeItemSpan(item: VisionItem, now: number): VisionItemSpan {
  /** A time that can't be read, as an old file may hold it, leaves the item today. */
  const timeOf = (text: string) => Date.parse(text) || now
  const created = timeOf(item.created_at)
  const firstProgress = item.updates.find(({ progress = 0 }) => progress > 0)
  const start = firstProgress ? Math.min(created, timeOf(firstProgress.at)) : created
  const isEstimated = item.status === 'todo' || item.status === 'blocked'
  const endOf = () => {
    if (isEstimated) return start + (parseEffortDays(item.effort) ?? defaultEffortDays) * dayMs
    if (item.status === 'in_progress') return Math.max(timeOf(item.updated_at), now)
    return timeOf((item.status === 'done' && item.completed_at) || item.updated_at)
  }
  return {
    id: item.id,
    start,
    end: Math.max(endOf(), start + shortestSpanMs),
    progressRatio: clamp(item.progress / 100, 0, 1),
    isEstimated,
  }
}
