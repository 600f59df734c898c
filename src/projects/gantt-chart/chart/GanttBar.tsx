/*
 * Draws one item on the time axis, as a bar from its start to its end or as a diamond at its
 * start, and lets it be selected, moved or resized. The days come from the props until a drag
 * begins; from then on the preview of `useBarDrag` takes their place for position, width and hint.
 * A drop goes out through `onReschedule` as ISO dates and is not kept here, so the bar returns to
 * the days of its props until the owner passes new ones. The two look functions turn position and
 * state into inline styles.
 */
import type { CSSProperties } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { entryOf } from '~/foundation/store/entry-of'
import { type GanttNode, isEditable } from '../records'
import { type TimeAxis, xOfDay } from '../timeline/axis'
import { barHint, daysText, ganttHexToRgba, ganttMinBarWidth } from '../timeline/bars'
import { type DayRange, dayIndexToIso } from '../timeline/days'
import { useBarDrag } from './use-bar-drag'

export type Reschedule = (node: GanttNode, start: string, end: string) => void

interface GanttBarProps {
  node: GanttNode
  days: DayRange
  /** The middle of its row. */
  y: number
  axis: TimeAxis
  isSelected: boolean
  isHighlighted: boolean
  /** It covers the day under the pointer. */
  isPointed: boolean
  onSelect(id: string): void
  onReschedule?: Reschedule
}

/**
 * In pixels, and centred on `y`: a bar with `y` at 100 has its top at 91. The dates shown during a
 * drag sit at 72, clear of the bar.
 */
const barHeight = 18
const diamondSize = 14
const ganttBarBorderColors = { planned: '1px dashed rgba(15,23,42,0.35)', blocked: '1.5px solid #dc2626' }
/** Of a round edge the browser works out every dash, in view or not: a bar of mistyped years would hold up the page for seconds. */
const longestDashedWidth = 50_000
/**
 * Comes before the borders for status and pointer in both looks, so an item of a finding stands
 * out whatever its state.
 */
const highlightBorder = '2px solid #f59e0b'
/**
 * Spread over the look during a drag, so it replaces the pointer outline instead of adding to it.
 */
const dragOutline = '0 0 0 2px #4f46e5'
const pointerOutline = '0 0 0 1.5px rgba(79,70,229,0.55)'

/** An item's bar, or its diamond. The keyboard reaches the item through its label. */
export function GanttBar(props: GanttBarProps) {
  const { node, days, y, axis, isSelected, onSelect, onReschedule } = props
  // Undefined when the owner takes no changes or the node is not editable. The drag, the grab
  // cursor and the two handles all depend on this one value, so they cannot disagree.
  const onDrop =
    onReschedule && isEditable(node) ? (to: DayRange) => onReschedule(node, dayIndexToIso(to.start), dayIndexToIso(to.end)) : undefined
  // Called for bars that cannot be dragged too, because hooks must run on every render; without
  // `onDrop` a press just starts no drag.
  const { preview, handlers, isEndOfDrag } = useBarDrag(days, axis.pxPerDay, onDrop)
  const { start, end } = preview ?? days
  const x = xOfDay(axis, start)
  // A range that starts and ends on the same day would have no width, and one that ends before it
  // starts a negative one. Both get the minimum, so the bar can still be seen and pressed.
  const width = Math.max(ganttMinBarWidth, xOfDay(axis, end) - x)
  const hint = barHint(node, preview)
  const look = node.milestone ? diamondLook(props, x) : barLook(props, x, width)
  return (
    <>
      <button
        {...handlers}
        {...tooltip(hint)}
        type="button"
        tabIndex={-1}
        aria-label={hint}
        className={classes(
          'absolute flex items-center',
          node.milestone ? 'rotate-45 rounded-[2px]' : 'rounded-4',
          onDrop ? 'cursor-grab touch-pan-y active:cursor-grabbing' : 'cursor-pointer',
          isSelected && 'z-1 outline-2 outline-accent outline-offset-1',
        )}
        style={preview ? { ...look, boxShadow: dragOutline } : look}
        onClick={(event) => {
          // The bar lies inside the section that sets date pins on a click; without this,
          // selecting an item would also pin the day under it.
          event.stopPropagation()
          // The click after a drag must not open the item. Movement counts from half a day on: at
          // 20 px a day, 9 px still selects and 10 px does not.
          if (!isEndOfDrag()) onSelect(node.id)
        }}
      >
        {!node.milestone && <Progress node={node} showsFigure={width > 56} />}
        {!node.milestone && onDrop && (
          <>
            <span data-handle="start" className={classes(handle, 'left-0 pointer-coarse:-left-2.5')} />
            <span data-handle="end" className={classes(handle, 'right-0 pointer-coarse:-right-2.5')} />
          </>
        )}
      </button>
      {preview && !node.milestone && (
        <span
          className="pointer-events-none absolute z-1 whitespace-nowrap rounded-4 bg-ink px-1.5 text-micro text-white"
          style={{ left: x, top: y - barHeight - 10 }}
        >
          {daysText(preview)}
        </span>
      )}
    </>
  )
}

/** A fingertip gets more of it, outside the bar. */
const handle = 'absolute inset-y-0 w-1.5 cursor-ew-resize pointer-coarse:-inset-y-1.5 pointer-coarse:w-4'

function Progress({ node, showsFigure }: { node: GanttNode; showsFigure: boolean }) {
  // Finished items are filled completely, whatever progress they carry. Others are held to 0 to
  // 100, so a progress of 130 does not push the fill out of the bar.
  const percent = node.statusCategory === 'done' ? 100 : clamp(node.progress, 0, 100)
  return (
    <>
      {percent > 0 && (
        <span className="absolute inset-y-0 left-0 rounded-[3px]" style={{ width: `${percent}%`, backgroundColor: node.color }} />
      )}
      {showsFigure && (
        <span className="relative ml-1.5 rounded-[3px] bg-sheet/85 px-0.5 text-ink text-micro leading-3">{node.progress}%</span>
      )}
    </>
  )
}

/**
 * The border is chosen in order: highlight first, then the one for the status. A planned bar of
 * 60,000 px keeps its colour and width but gets a solid line. The pointer outline is left out when
 * a selection or highlight already marks the bar.
 */
function barLook({ node, y, isSelected, isHighlighted, isPointed }: GanttBarProps, x: number, width: number): CSSProperties {
  const border = entryOf(ganttBarBorderColors, node.statusCategory)
  return {
    left: x,
    top: y - barHeight / 2,
    width,
    height: barHeight,
    backgroundColor: ganttHexToRgba(node.color, 0.35),
    border: isHighlighted ? highlightBorder : width > longestDashedWidth ? border?.replace('dashed', 'solid') : border,
    opacity: node.statusCategory === 'planned' ? 0.85 : undefined,
    boxShadow: isPointed && !isSelected && !isHighlighted ? pointerOutline : undefined,
  }
}

/**
 * Centred on the start day, so the end has no influence: with `x` at 100 the box begins at 93, and
 * the rotation about its centre keeps the point on the day. Pointing changes the border here,
 * which leaves the shadow to the drag.
 */
function diamondLook({ node, y, isHighlighted, isPointed }: GanttBarProps, x: number): CSSProperties {
  const border = isPointed ? '2px solid #4f46e5' : '1px solid rgba(0,0,0,0.2)'
  return {
    left: x - diamondSize / 2,
    top: y - diamondSize / 2,
    width: diamondSize,
    height: diamondSize,
    backgroundColor: node.color,
    border: isHighlighted ? highlightBorder : border,
  }
}
