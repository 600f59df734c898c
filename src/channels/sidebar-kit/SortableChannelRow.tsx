import { useSortable } from '@dnd-kit/sortable'
import { classes } from '~/foundation/kit/classes'
import { ChannelRow, type ChannelRowProps } from './ChannelRow'
import { sortableStyle } from './sortable-style'

/** A channel that can be dragged, and dropped on. */
export function SortableChannelRow(row: ChannelRowProps) {
  const item = useSortable({ id: row.slug })
  // Rows make room within their own zone only; elsewhere a line shows where the channel would go.
  const isTargetFromOutside = item.isOver && item.activeIndex < 0
  return (
    <ChannelRow
      {...row}
      dragHandle={{
        ref: item.setNodeRef,
        ...item.listeners,
        'aria-describedby': item.attributes['aria-describedby'],
        style: sortableStyle(item),
        className: classes(
          isTargetFromOutside && 'before:absolute before:inset-x-0 before:-top-px before:h-0.5 before:rounded-full before:bg-accent',
        ),
      }}
    />
  )
}
