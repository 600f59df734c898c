/*
 * Lays grouped items out as rows beside a time axis and draws labels, grid, bars and arrows in one
 * scrolling section. Groups become rows, rows give the range of days, and range, scale and free
 * width give the axis by which the layers place things horizontally. The viewport then tells each
 * layer which stretch to draw. Pointer moves feed the hover, clicks feed the date pins; both are
 * drawn over the section, outside the scrolled content, and so work with positions in the visible
 * box.
 */
import { ChartGantt } from 'lucide-react'
import { type MouseEvent, type PointerEvent, useEffect, useState } from 'react'
import { ArrowLayer } from '~/foundation/arrows/ArrowLayer'
import { pointIn } from '~/foundation/geometry/measure'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { type Stretch, useViewport } from '~/foundation/scrolling/viewport'
import type { GanttLink } from '../records'
import { arrowStyles, routeArrows } from '../timeline/arrows'
import { dayAtX, daysWithin, ganttHeaderHeight, labelWidthFor, type TimeAxis, tickZoomOf, timeAxisOf } from '../timeline/axis'
import { computeRange } from '../timeline/days'
import type { Grouped } from '../timeline/grouping'
import { type DatePin, toggleDatePin } from '../timeline/pins'
import { centreOf, coversDay, layOutRows, type Rows, rowsWithin } from '../timeline/rows'
import { buildTicks, type Zoom, type ZoomChoice } from '../timeline/zoom'
import { DatePins } from './DatePins'
import { GanttBar, type Reschedule } from './GanttBar'
import { HoverReadout } from './HoverReadout'
import { GroupLabel, ItemLabel } from './LabelRows'
import { TickLabels, TickLines, TodayLine } from './Ticks'
import { useHover } from './use-hover'

interface GanttTimelineProps extends Grouped {
  links: GanttLink[]
  selectedId: string | null
  onSelect(id: string): void
  /** Hears where a bar was dropped; the chart keeps no dates itself. Without it nothing can be dragged. */
  onReschedule?: Reschedule
  /** The items of a finding. */
  highlight?: ReadonlySet<string>
  /** Marked in the titles. */
  search: string
  /**
   * Left out, it counts as 'auto'. Which zoom came of it is told through `onResolvedScale`.
   */
  scale?: ZoomChoice
  onResolvedScale(zoom: Zoom): void
}

/** Labels at the left, bars over a time axis at the right. Only the rows, ticks and arrows near the view are on the page. */
export function GanttTimeline(props: GanttTimelineProps) {
  const { groups, links, scale = 'auto', onResolvedScale } = props
  // State and not a ref: the section appears only once there are rows, and setting it must cause a
  // render in which `useViewport` gets the element.
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  // Kept before the early return below, so the pins survive a moment in which there are no rows.
  const [pins, setPins] = useState<DatePin[]>([])
  const { width, height, across, down } = useViewport(scroller)
  const [hover, trackHoverDay] = useHover()
  const { rows, range } = useRows(groups)
  const labelWidth = labelWidthFor(width)
  // The axis gets only the width that the labels leave: a view of 1000 px with labels of 240 px
  // gives it 760.
  const axis = useTimeAxis(range, scale, width - labelWidth)
  // Reported after rendering, since the owner may set state in answer. A callback with a new
  // identity on every render would make this run every time, so the owner should keep it stable.
  useEffect(() => onResolvedScale(axis.zoom), [axis.zoom, onResolvedScale])

  // Must stay below all hooks, whose number and order may not change between renders.
  if (rows.items.length === 0) return <EmptyState icon={<ChartGantt />} title="타임라인에 표시할 항목이 없습니다" />

  /** Nothing over the labels and beyond the time area. */
  function placeOf(event: MouseEvent<HTMLElement>) {
    const point = pointIn(event.currentTarget, event)
    // From the visible box to the time area: a pointer at 300 with 1000 scrolled away and labels
    // of 200 stands at 1100. The handlers must sit on the scrolling section itself, because
    // `currentTarget` supplies `scrollLeft`.
    const timeX = point.x + event.currentTarget.scrollLeft - labelWidth
    // The labels stay in place while the time area slides under them, so a pointer over them would
    // otherwise hit a hidden day. At the right the grid can be narrower than the view, and there
    // is no day beyond its end.
    return point.x > labelWidth && timeX <= axis.width ? { ...point, timeX, day: dayAtX(axis, timeX) } : null
  }
  // With a button held, as in dragging a bar, the readout goes away and stays away until the
  // button is released and the pointer moves again.
  const follow = (event: PointerEvent<HTMLElement>) => trackHoverDay(event.buttons === 0 ? placeOf(event) : null)
  const clearHover = () => trackHoverDay(null)
  function pinDay(event: MouseEvent<HTMLElement>) {
    const place = placeOf(event)
    // The header sticks to the top, so `y` is compared without the scroll offset. Clicks on the
    // header pin nothing, nor do clicks on labels, for which there is no place.
    if (place && place.y > ganttHeaderHeight) setPins(toggleDatePin(pins, axis, place.timeX))
  }

  return (
    <div className="relative isolate min-h-0 flex-1 overflow-hidden">
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: a pin is set where the pointer is; it only repeats what the rows say. */}
      <section
        ref={setScroller}
        aria-label="통합 타임라인"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard.
        tabIndex={0}
        className="absolute inset-0 isolate select-none overflow-auto overscroll-contain bg-sheet -outline-offset-2"
        onPointerMove={follow}
        onPointerDown={clearHover}
        onPointerLeave={clearHover}
        onScroll={clearHover}
        onClick={pinDay}
      >
        <div
          className="grid min-h-full"
          style={{
            gridTemplate: `${ganttHeaderHeight}px minmax(${rows.height}px, 1fr) / ${labelWidth}px ${axis.width}px`,
            width: labelWidth + axis.width,
          }}
        >
          <Header axis={axis} across={across} />
          <Labels chart={props} rows={rows} down={down} />
          <div className="relative isolate overflow-clip">
            <Grid axis={axis} across={across} />
            <Bars chart={props} rows={rows} axis={axis} down={down} pointedDay={hover?.day} />
            <Arrows rows={rows} links={links} axis={axis} across={across} down={down} />
          </div>
        </div>
      </section>
      {pins.length > 0 && (
        <DatePins pins={pins} onChange={setPins} rows={rows.items} axis={axis} scroller={scroller} containerWidth={width} />
      )}
      {hover && <HoverReadout hover={hover} rows={rows.items} container={{ width, height }} />}
    </div>
  )
}

/* Hooks, so that the compiler keeps their results apart from what changes with every move of the pointer. */

function useRows(groups: Grouped['groups']) {
  'use memo'
  const rows = layOutRows(groups)
  // Items without dates are passed on too; they keep their row and label but get no bar.
  return { rows, range: computeRange(rows.items.map(({ days }) => days)) }
}

function useTimeAxis(range: TimeAxis['range'], scale: ZoomChoice, room: number) {
  'use memo'
  return timeAxisOf(range, scale, room)
}

/**
 * Layers pick only what they use: the header and the grid take no `down`, so scrolling vertically
 * leaves their props as they were.
 */
interface LayerProps {
  chart: GanttTimelineProps
  rows: Rows
  axis: TimeAxis
  across: Stretch
  down: Stretch
}

/**
 * Shared by header and grid, so that each label stands at its line.
 */
const ticksWithin = (axis: TimeAxis, across: Stretch) => buildTicks(axis.range, tickZoomOf(axis), daysWithin(axis, across))

/**
 * The corner sticks in both directions and lies above the tick labels, which in turn lie above the
 * item labels; otherwise one would slide over the other while scrolling.
 */
function Header({ axis, across }: Pick<LayerProps, 'axis' | 'across'>) {
  return (
    <>
      <div className="sticky top-0 left-0 z-4 flex items-center border-line border-r border-b bg-sheet px-3 font-medium text-muted text-small">
        통합 타임라인
      </div>
      <div className="sticky top-0 z-3 overflow-clip border-line border-b bg-sheet">
        <TickLabels ticks={ticksWithin(axis, across)} axis={axis} />
      </div>
    </>
  )
}

/**
 * Comes first in the time area, so bars and arrows are painted over the lines.
 */
function Grid({ axis, across }: Pick<LayerProps, 'axis' | 'across'>) {
  return (
    <>
      <TickLines ticks={ticksWithin(axis, across)} axis={axis} />
      <TodayLine axis={axis} />
    </>
  )
}

function Labels({ chart, rows, down }: Pick<LayerProps, 'chart' | 'rows' | 'down'>) {
  const { depthById, search, selectedId, highlight, onSelect } = chart
  // Groups and items are cut to the view separately and then merged by position. `top` alone would
  // place them correctly, but the keyboard and screen readers follow the order in the page.
  const inOrder = [...rowsWithin(rows.groups, down), ...rowsWithin(rows.items, down)].sort((a, b) => a.top - b.top)
  return (
    <div className="@container sticky left-0 z-2 border-line border-r bg-sheet">
      {inOrder.map((row) =>
        'group' in row ? (
          <GroupLabel key={`group ${row.group.key}`} top={row.top} group={row.group} />
        ) : (
          <ItemLabel
            key={row.node.id}
            top={row.top}
            node={row.node}
            depth={depthById?.get(row.node.id) ?? 0}
            search={search}
            isSelected={row.node.id === selectedId}
            isHighlighted={highlight?.has(row.node.id) ?? false}
            onSelect={onSelect}
          />
        ),
      )}
    </div>
  )
}

/**
 * Compared with undefined and not tested for truth, because 0 is a day index as well.
 */
function Bars({ chart, rows, axis, down, pointedDay }: Omit<LayerProps, 'across'> & { pointedDay?: number }) {
  const { selectedId, highlight, onSelect, onReschedule } = chart
  return rowsWithin(rows.items, down).map(
    (row) =>
      row.days && (
        <GanttBar
          key={row.node.id}
          node={row.node}
          days={row.days}
          y={centreOf(row)}
          axis={axis}
          isSelected={row.node.id === selectedId}
          isHighlighted={highlight?.has(row.node.id) ?? false}
          isPointed={pointedDay !== undefined && coversDay(row, pointedDay)}
          onSelect={onSelect}
          onReschedule={onReschedule}
        />
      ),
  )
}

function Arrows({ rows, links, axis, across, down }: Omit<LayerProps, 'chart'> & { links: GanttLink[] }) {
  // Gets all item rows, not just those in view: an arrow may cross the view while the items at its
  // ends lie outside. The layer is given both stretches to choose what to draw.
  return <ArrowLayer styles={arrowStyles} arrows={routeArrows(rows.items, links, axis)} across={across} down={down} />
}
