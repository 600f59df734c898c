/*
 * Makes a part of the list a drop target and its channels a sortable list within it.
 */
import { useDroppable } from '@dnd-kit/core'
import { SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable'
import type { DropZoneProps } from '~/channels/sections/drag-pieces'
import { useSteadyList } from './steady-list'

/** A zone that takes channels anywhere between and beside its rows. */
export function DropZone({ zoneId, slugs, className, children }: DropZoneProps) {
  // The zone is a target of its own beside its rows, so one without channels can still be hit.
  const { setNodeRef } = useDroppable({ id: zoneId })
  return (
    <section ref={setNodeRef} className={className}>
      <SortableContext items={useSteadyList(slugs)} strategy={verticalListSortingStrategy}>
        {children}
      </SortableContext>
    </section>
  )
}
