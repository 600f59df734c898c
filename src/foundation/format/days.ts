import { isDayBefore, isSameLocalDay } from './time'

export interface DayGroup<Item> {
  /** "오늘, 2026년 3월 5일 목요일" */
  label: string
  items: Item[]
}

const weekdayNames = ['일요일', '월요일', '화요일', '수요일', '목요일', '금요일', '토요일']

function dayLabel(ms: number, now: number): string {
  const date = new Date(ms)
  const prefix = isSameLocalDay(ms, now) ? '오늘, ' : isDayBefore(ms, now) ? '어제, ' : ''
  return `${prefix}${date.getFullYear()}년 ${date.getMonth() + 1}월 ${date.getDate()}일 ${weekdayNames[date.getDay()]}`
}

/** Groups by the local day of arrival. Groups stand in the order in which their day first occurs; nothing is sorted. */
export function groupByReceivedDay<Item extends { received_at: number }>(items: Item[]): DayGroup<Item>[] {
  const now = Date.now()
  const groups = new Map<number, DayGroup<Item>>()
  for (const item of items) {
    const day = new Date(item.received_at).setHours(0, 0, 0, 0)
    const group = groups.get(day)
    if (group) group.items.push(item)
    else groups.set(day, { label: dayLabel(item.received_at, now), items: [item] })
  }
  return [...groups.values()]
}
