import { toYmd } from '~/foundation/dates/local-days'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { assignLanes, countLanes, type EventSpan, eventsOf, hoursAfter, lastsADay, runsDuring, type Span, spanOfDay } from '../events/spans'

export const weekGridMetrics = {
  leastHourHeight: 44,
  /** With more events side by side, the last column holds the overflow box. */
  mostColumns: 3,
  leastBlockHeight: 16,
  leastOverflowHeight: 18,
  /** A higher box has room for a second line. */
  oneLineHeight: 28,
}

/** In pixels from the top of the day. */
interface Extent {
  top: number
  height: number
}

export interface PlacedEvent extends Extent {
  ev: CalendarEvent
  col: number
  /** How many columns its group has. */
  cols: number
}

export interface OverflowBox extends Extent {
  key: string
  hiddenCount: number
  /** The first hidden event, which gives the box its colour. */
  sample: CalendarEvent
}

interface DayLayout {
  placed: PlacedEvent[]
  overflow: OverflowBox[]
}

/** What stands above the day's column, in the given order. */
export function allDayEvents(day: Date, spans: readonly EventSpan[]): CalendarEvent[] {
  const whole = spanOfDay(day)
  return eventsOf(spans.filter((span) => (span.ev.all_day || lastsADay(span)) && runsDuring(span, whole)))
}

/** Splits spans, sorted by start, wherever none of them is running. */
function overlappingGroups(spans: readonly EventSpan[]): EventSpan[][] {
  const groups: EventSpan[][] = []
  let groupEnd = Number.NEGATIVE_INFINITY
  for (const span of spans) {
    if (span.start >= groupEnd) groups.push([])
    groups.at(-1)?.push(span)
    groupEnd = Math.max(groupEnd, span.end)
  }
  return groups
}

export function layoutDayEvents(day: Date, spans: readonly EventSpan[], hourHeight: number): DayLayout {
  const { mostColumns, leastBlockHeight, leastOverflowHeight } = weekGridMetrics
  const whole = spanOfDay(day)
  const clipped = spans
    .filter((span) => !span.ev.all_day && runsDuring(span, whole))
    .sort((a, b) => a.start - b.start)
    .map(({ ev, start, end }) => ({ ev, start: Math.max(start, whole.start), end: Math.min(end, whole.end) }))

  const yOf = (time: number) => hoursAfter(whole.start, time) * hourHeight
  const extentOf = ({ start, end }: Span, leastHeight: number): Extent => ({
    top: yOf(start),
    height: Math.max(leastHeight, yOf(end) - yOf(start)),
  })

  const layout: DayLayout = { placed: [], overflow: [] }
  for (const group of overlappingGroups(clipped)) {
    const laid = assignLanes(group, mostColumns)
    const needed = countLanes(laid)
    const cols = Math.min(needed, mostColumns)
    const shownColumns = needed > mostColumns ? mostColumns - 1 : cols
    const hidden: EventSpan[] = []
    for (const { item, lane } of laid) {
      if (lane < shownColumns) layout.placed.push({ ev: item.ev, col: lane, cols, ...extentOf(item, leastBlockHeight) })
      else hidden.push(item)
    }

    const [first] = hidden
    if (!first) continue
    const end = Math.max(...hidden.map((span) => span.end))
    layout.overflow.push({
      key: `${toYmd(day)}-${first.start}-${hidden.length}`,
      hiddenCount: hidden.length,
      sample: first.ev,
      ...extentOf({ start: first.start, end }, leastOverflowHeight),
    })
  }
  return layout
}
