import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { barColor, barHint, progressFillColor } from './bars'
import { placeBar, type TimelineItemRow, timelineRowHeight } from './rows'
import type { TimelineRange } from './scale'

interface TimelineBarProps {
  row: TimelineItemRow
  range: TimelineRange
  chartWidth: number
  isSelected: boolean
  onSelect(id: string): void
}

/** A wider bar has room for its caption. */
const captionFrom = 60

/** An item's row of the chart, pressed as a whole. The keyboard reaches the item through its label. */
export function TimelineBar({ row, range, chartWidth, isSelected, onSelect }: TimelineBarProps) {
  const { item, span, top } = row
  const { left, width } = placeBar(span, range, chartWidth)
  const hint = barHint(row)
  return (
    <button
      type="button"
      tabIndex={-1}
      aria-label={hint}
      className={classes('absolute inset-x-0', isSelected ? 'bg-accent-tint' : 'hover:bg-hover')}
      style={{ top, height: timelineRowHeight }}
      onClick={() => onSelect(item.id)}
    >
      <span
        {...tooltip(hint)}
        className={classes(
          'absolute top-2.25 flex h-4.5 items-center overflow-hidden rounded-4',
          span.isEstimated && 'border border-ink/60 border-dashed',
          isSelected && 'outline-2 outline-accent outline-offset-1',
        )}
        style={{ left, width, backgroundColor: barColor(row) }}
      >
        {item.status === 'in_progress' && (
          <span
            className="absolute inset-y-0 left-0"
            style={{ width: `${span.progressRatio * 100}%`, backgroundColor: progressFillColor }}
          />
        )}
        {/* Above the arrows, so no bar may have a stacking context of its own. */}
        {width > captionFrom && (
          <span className="relative z-2 ml-0.5 truncate rounded-[3px] bg-ink/60 px-1 text-micro text-white leading-3.5">
            {item.id} · {item.progress}%
          </span>
        )}
      </span>
    </button>
  )
}
