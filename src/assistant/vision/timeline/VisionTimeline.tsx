/*
 * Draws the roadmap as one scrolling grid, with the labels fixed at the left, the ticks at the top
 * and the bars with their arrows in the rest. On each render the items are grouped and laid out
 * into rows with spans, and the spans set the time range. Labels, bars, ticks and arrows then
 * share these rows, this range and one chart width, which keeps them aligned. The viewport's
 * `down` stretch picks the rows to draw, while the grid's height counts all of them, so the scroll
 * length doesn't depend on what is drawn.
 */
import { ChartGantt } from 'lucide-react'
import { useState } from 'react'
import { ArrowLayer } from '~/foundation/arrows/ArrowLayer'
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { minuteMs } from '~/foundation/dates/durations'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { type Stretch, useViewport } from '~/foundation/scrolling/viewport'
import type { VisionItem, VisionProject } from '../data/records'
import { groupByPriority } from '../items/groups'
import { useRevealSelected } from '../items/reveal'
import { dependencyArrow, dependencyArrows, layOutTimeline, rowsWithin, type TimelineRows, timelineRowHeight } from './rows'
import { type TimelineRange, visionTimelineRange } from './scale'
import { TimelineBar } from './TimelineBar'
import { TimelineGroupLabel, TimelineItemLabel } from './TimelineLabels'
import { TickLabels, TickLines, TodayLine } from './TimelineTicks'

interface VisionTimelineProps {
  /** Those that pass the search and the filters, in the order of the list. */
  items: VisionItem[]
  /**
   * Only names the corner above the labels; without a project a general word stands there.
   */
  project: VisionProject | undefined
  /**
   * May name an item that the filters have taken out; then no row is marked.
   */
  selectedId: string | undefined
  onSelect(id: string): void
  /** Marked in the titles. */
  searchQ: string
}

const labelWidth = 280
const headerHeight = 36
const smallestChart = 400

/** One bar for each item over a common time scale, with arrows from what it waits for. Only the rows near the view are on the page. */
export function VisionTimeline(props: VisionTimelineProps) {
  const { items, project, selectedId } = props
  // Kept in state and not in a ref object, so that the element's arrival causes a render and the
  // viewport hook gets to see it. It is null on the first render and while the empty state is
  // shown.
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  const { width, down } = useViewport(scroller)
  const now = useClockTick(minuteMs)
  const rows = layOutTimeline(groupByPriority(items), now)
  const range = visionTimelineRange(
    rows.items.map(({ span }) => span),
    now,
  )
  // What the labels leave over, but no less than 400: a view of 1000 px gives 720, while one of
  // 600 gives 400 and scrolls sideways.
  const chartWidth = Math.max(smallestChart, width - labelWidth)
  // Searches all rows, not just the drawn ones, so a selected item far outside the view is found
  // too. Row tops count from below the header, hence the added height.
  const placeOf = (id: string) => {
    const row = rows.items.find(({ item }) => item.id === id)
    return row && { top: headerHeight + row.top, height: timelineRowHeight }
  }
  // Has to stay above the early return, since hooks must run in the same order on every render.
  useRevealSelected(scroller, selectedId, placeOf, headerHeight)

  if (rows.items.length === 0) return <EmptyState icon={<ChartGantt size={20} />} title="timeline 에 표시할 항목 없음" />
  // The corner lies at z 4, the header at 3 and the labels at 2, so each covers what scrolls
  // beneath it. `isolate` on the chart's cell keeps the layers of captions and today's line from
  // rising above them.
  return (
    <section
      ref={setScroller}
      aria-label="타임라인"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard.
      tabIndex={0}
      className="isolate min-h-0 flex-1 overflow-auto overscroll-contain bg-sheet -outline-offset-2"
    >
      <div
        className="grid min-h-full"
        style={{
          gridTemplate: `${headerHeight}px minmax(${rows.height}px, 1fr) / ${labelWidth}px ${chartWidth}px`,
          width: labelWidth + chartWidth,
        }}
      >
        <div className="sticky top-0 left-0 z-4 flex items-center border-line border-r border-b bg-sheet px-3 font-medium text-muted text-small">
          <span className="truncate">{project?.name ?? '항목'}</span>
        </div>
        <div className="sticky top-0 z-3 overflow-clip border-line border-b bg-sheet">
          <TickLabels range={range} chartWidth={chartWidth} />
        </div>
        <Labels chart={props} rows={rows} down={down} />
        <div className="relative isolate overflow-clip">
          <TickLines range={range} chartWidth={chartWidth} />
          <Bars chart={props} rows={rows} range={range} chartWidth={chartWidth} down={down} />
          <TodayLine range={range} chartWidth={chartWidth} now={now} />
          <ArrowLayer
            arrows={dependencyArrows(rows.items, range, chartWidth)}
            styles={[dependencyArrow]}
            across={{ from: 0, to: chartWidth }}
            down={down}
          />
        </div>
      </div>
    </section>
  )
}

interface LayerProps {
  chart: VisionTimelineProps
  rows: TimelineRows
  down: Stretch
}

function Labels({ chart, rows, down }: LayerProps) {
  const { searchQ, selectedId, onSelect } = chart
  // Headers and items are cut to the view apart and then merged by `top`, so that the order on the
  // page, and with it that of the Tab key, is the one seen.
  const inOrder = [...rowsWithin(rows.groups, down), ...rowsWithin(rows.items, down)].sort((a, b) => a.top - b.top)
  return (
    <div className="sticky left-0 z-2 border-line border-r bg-sheet">
      {inOrder.map((row) =>
        'group' in row ? (
          <TimelineGroupLabel key={`group ${row.group.priority}`} {...row} />
        ) : (
          <TimelineItemLabel key={row.item.id} row={row} searchQ={searchQ} isSelected={row.item.id === selectedId} onSelect={onSelect} />
        ),
      )}
    </div>
  )
}

/**
 * Goes through the items only, so the chart stays empty beside a group's header.
 */
function Bars({ chart, rows, range, chartWidth, down }: LayerProps & { range: TimelineRange; chartWidth: number }) {
  const { selectedId, onSelect } = chart
  return rowsWithin(rows.items, down).map((row) => (
    <RowBoundary key={row.item.id} record={row.item}>
      <TimelineBar row={row} range={range} chartWidth={chartWidth} isSelected={row.item.id === selectedId} onSelect={onSelect} />
    </RowBoundary>
  ))
}
