/*
 * Draws a vertical line with the date at the pointer and a card with the items of that day. It
 * covers the visible box of the chart and does not scroll with it, so `hover.x` is used as it is.
 * It takes no pointer events, or it would get between the pointer and the bars.
 */
import type { Size } from '~/foundation/geometry/measure'
import { formatDayIndexLong } from '../timeline/days'
import { placeReadout, readoutWidth } from '../timeline/pins'
import { type ItemRow, itemsOfDay } from '../timeline/rows'
import { DayItems } from './DayItems'
import type { Hover } from './use-hover'

/** The day under the pointer, and its items. Its pieces move by transforms, which repaint nothing of the chart. */
export function HoverReadout({ hover, rows, container }: { hover: Hover; rows: ItemRow[]; container: Size }) {
  const { day } = hover
  // The card's head shows the full count while the list stops at 14: for 20 items it says 20, then
  // lists 14 and "+6".
  const nodes = itemsOfDay(rows, day)
  const date = formatDayIndexLong(day)
  const card = placeReadout(hover, container)
  return (
    <div aria-hidden="true" className="pointer-events-none absolute inset-0 z-1">
      <div className="absolute inset-y-0 w-px bg-accent/50 will-change-transform" style={{ transform: `translateX(${hover.x}px)` }}>
        <span className="absolute top-2 -translate-x-1/2 whitespace-nowrap rounded-4 bg-accent px-1.5 py-px text-caption text-white">
          {date}
        </span>
      </div>
      <div
        className="absolute max-h-75 overflow-hidden rounded-8 bg-sheet shadow-2 will-change-transform"
        style={{ width: readoutWidth, transform: `translate(${card.x}px, ${card.y}px)` }}
      >
        <div className="flex justify-between border-line border-b px-2.5 py-1.5 text-small">
          <span className="font-semibold text-ink">{date}</span>
          <span className="text-muted">{nodes.length}건</span>
        </div>
        <DayItems nodes={nodes} most={14} showsSource emptyText="이 날짜에 걸친 항목이 없습니다" />
      </div>
    </div>
  )
}
