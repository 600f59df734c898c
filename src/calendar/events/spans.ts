import { dayMs, hourMs, minuteMs } from '~/foundation/dates/durations'
import { endOfDay, startOfDay } from '~/foundation/dates/local-days'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'

/** From and until, in epoch milliseconds. */
export interface Span {
  start: number
  end: number
}

/** An event with its times read once: views sort and compare thousands of them. */
export interface EventSpan extends Span {
  ev: CalendarEvent
}

export const spanOf = (ev: CalendarEvent): EventSpan => ({ ev, start: Date.parse(ev.start_at), end: Date.parse(ev.end_at) })

/** Equal starts keep their order. */
export const spansByStart = (events: readonly CalendarEvent[]): EventSpan[] => events.map(spanOf).sort((a, b) => a.start - b.start)

export const eventsOf = (spans: readonly EventSpan[]): CalendarEvent[] => spans.map(({ ev }) => ev)

/** Up to the day's last millisecond. */
export const spanOfDay = (day: Date): Span => ({ start: startOfDay(day).getTime(), end: endOfDay(day).getTime() })

/** For lists and the month: what ends at midnight still counts for the day that begins then. */
export const eventOverlapsDay = (span: Span, day: Span): boolean => span.start <= day.end && span.end >= day.start

/** For the hour grid: touching the day is not enough. */
export const runsDuring = (span: Span, day: Span): boolean => span.start < day.end && span.end > day.start

export const lastsADay = ({ start, end }: Span): boolean => end - start >= dayMs

/**
 * The hours from a midnight by the clock on the wall, as the lines of a grid count them: on a day when the clocks change,
 * 10:00 is not ten hours after midnight. Negative before that day, above 24 after it.
 */
export function hoursAfter(midnight: number, time: number): number {
  const onTheWall = (instant: number) => instant - new Date(instant).getTimezoneOffset() * minuteMs
  return (onTheWall(time) - Math.floor(onTheWall(midnight) / dayMs) * dayMs) / hourMs
}

/**
 * Gives each span, in the given order, the first lane that is free by its start; one may begin exactly where another
 * ends. The spans come sorted by their start. What finds none of the first `most` lanes free has `most` itself.
 */
export function assignLanes<Item extends Span>(items: readonly Item[], most = Number.POSITIVE_INFINITY): { item: Item; lane: number }[] {
  const laneEnds: number[] = []
  return items.map((item) => {
    const free = laneEnds.findIndex((end) => end <= item.start)
    const lane = free < 0 ? laneEnds.length : free
    if (lane < most) laneEnds[lane] = item.end
    return { item, lane }
  })
}

/** At least one. */
export const countLanes = (laid: readonly { lane: number }[]): number => laid.reduce((most, { lane }) => Math.max(most, lane + 1), 1)
