import type { BusyBlock, CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { assignLanes, countLanes, lastsADay, type Span, spanOf } from '../events/spans'

/** Something that takes a person's time: an event, or without `ev` a private one, of which only the time is known. */
export interface TimelineItem extends Span {
  key: string
  ev?: CalendarEvent
  isAllDay: boolean
}

/** Events first, then busy times, each in their given order. */
export function timelineItems(events: readonly CalendarEvent[], busy: readonly BusyBlock[]): TimelineItem[] {
  return [
    ...events.map((ev) => ({ ...spanOf(ev), key: ev.id, isAllDay: ev.all_day })),
    ...busy.map(({ start, end, all_day }, index) => ({
      start: Date.parse(start),
      end: Date.parse(end),
      key: `busy-${index}`,
      isAllDay: all_day,
    })),
  ]
}

const packTimelineLanes = (timed: readonly TimelineItem[]) => assignLanes(timed.toSorted((a, b) => a.start - b.start || a.end - b.end))

/** What goes into the strip above a person's lanes, and what into which lane. */
export function splitTimelineItems(events: readonly CalendarEvent[], busy: readonly BusyBlock[]) {
  const items = timelineItems(events, busy)
  const fillsDay = (item: TimelineItem) => item.isAllDay || lastsADay(item)
  const timed = packTimelineLanes(items.filter((item) => !fillsDay(item)))
  return { allDay: items.filter(fillsDay), timed, laneCount: countLanes(timed) }
}
