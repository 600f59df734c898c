import { formatWholeDate } from '~/foundation/dates/labels'
import { toYmd } from '~/foundation/dates/local-days'
import { nearDayName } from './time'

export interface DayGroup<Item> {
  /** "오늘, 2026년 3월 5일 목요일" */
  label: string
  items: Item[]
}

function dayLabel(date: Date, now: number): string {
  const day = formatWholeDate(date)
  const near = nearDayName(date, now)
  return near ? `${near}, ${day}` : day
}

/** Groups by the local day of arrival. Groups stand in the order in which their day first occurs; nothing is sorted. */
export function groupByReceivedDay<Item extends { received_at: number }>(items: Item[], now = Date.now()): DayGroup<Item>[] {
  const groups = new Map<string, DayGroup<Item>>()
  for (const item of items) {
    const date = new Date(item.received_at)
    const day = toYmd(date)
    const group = groups.get(day)
    if (group) group.items.push(item)
    else groups.set(day, { label: dayLabel(date, now), items: [item] })
  }
  return [...groups.values()]
}
