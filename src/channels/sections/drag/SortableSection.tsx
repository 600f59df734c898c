/*
 * Gives a section two roles in a drag: its outer box is sorted among the sections, and the zone
 * inside takes channels, each under its own id.
 */
import { useSortable } from '@dnd-kit/sortable'
import type { SectionBlockProps } from '~/channels/sections/drag-pieces'
import { sectionDragId, sectionZoneId } from '~/channels/sections/drop'
import { sortableStyle } from '~/channels/sidebar-kit/sortable-style'
import { DropZone } from './DropZone'

/** A section that is dragged by its name, and takes channels as a whole. */
export function SortableSection({ sectionId, slugs, className, children }: SectionBlockProps) {
  const item = useSortable({ id: sectionDragId(sectionId) })
  // Of the kit's attributes just the description is passed on, so the name keeps its own role as a
  // button.
  const handle = { ref: item.setActivatorNodeRef, ...item.listeners, 'aria-describedby': item.attributes['aria-describedby'] }
  return (
    <div ref={item.setNodeRef} style={sortableStyle(item)}>
      <DropZone zoneId={sectionZoneId(sectionId)} slugs={slugs} className={className}>
        {children(handle)}
      </DropZone>
    </div>
  )
}
