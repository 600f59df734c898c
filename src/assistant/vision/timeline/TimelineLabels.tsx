/*
 * Draws the left column of the timeline: a header for each priority group and a button for each
 * item. Both sit absolutely at the `top` from the layout and are one row high, so they line up
 * with the bars, which use the same numbers. The selection lives with the caller; a press only
 * hands over the item's id.
 */
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { priorityLabels } from '../data/vocabulary'
import { highlightFirstMatch } from '../items/highlight'
import { ItemIdChip } from '../items/ItemIdChip'
import { type TimelineGroupRow, type TimelineItemRow, timelineRowHeight } from './rows'

const rowLook = 'absolute inset-x-0 flex items-center gap-2 px-3 text-left'

export function TimelineGroupLabel({ top, group }: TimelineGroupRow) {
  return (
    <div className={classes(rowLook, 'bg-sunken text-small')} style={{ top, height: timelineRowHeight }}>
      <h2 className="font-semibold text-ink">{priorityLabels[group.priority]}</h2>
      <span className="text-muted">{group.items.length}</span>
    </div>
  )
}

interface TimelineItemLabelProps {
  row: TimelineItemRow
  searchQ: string
  isSelected: boolean
  onSelect(id: string): void
}

/**
 * The scroll margin of 9 is 36 px at the usual root size, as high as the chart's sticky header, so
 * a label scrolled into view doesn't end up beneath it.
 */
export function TimelineItemLabel({ row: { item, top }, searchQ, isSelected, onSelect }: TimelineItemLabelProps) {
  return (
    <button
      {...tooltip(item.title)}
      type="button"
      aria-current={isSelected || undefined}
      className={classes(
        rowLook,
        'scroll-mt-9 -outline-offset-2',
        isSelected ? 'bg-accent-row font-semibold text-accent-ink' : 'text-body hover:bg-hover',
      )}
      style={{ top, height: timelineRowHeight }}
      onClick={() => onSelect(item.id)}
    >
      <ItemIdChip item={item} />
      <span className="min-w-0 flex-1 truncate">{highlightFirstMatch(item.title, searchQ)}</span>
    </button>
  )
}
