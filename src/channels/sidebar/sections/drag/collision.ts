import { type CollisionDetection, closestCenter, type KeyboardCoordinateGetter, pointerWithin, type UniqueIdentifier } from '@dnd-kit/core'
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import { sectionOfDragId, zoneBucketOf } from '~/channels/sidebar/sections/drop'

/** So far above or below a target the pointer may be, outside the list's width as well. */
const reachPx = 48

/** What lies under the dragged item. */
export const sidebarCollision: CollisionDetection = (drag) => {
  const { active, pointerCoordinates: pointer, droppableRects } = drag
  if (sectionOfDragId(String(active.id)) !== null || !pointer) return closestCenter(drag)

  const underPointer = pointerWithin(drag)
  if (underPointer.length) return underPointer
  const isNear = ({ id }: { id: UniqueIdentifier }) => {
    const box = droppableRects.get(id)
    return box !== undefined && pointer.y >= box.top - reachPx && pointer.y <= box.bottom + reachPx
  }
  return closestCenter({ ...drag, droppableContainers: drag.droppableContainers.filter(isNear) })
}

/** The arrow keys go from row to row, and into zones that have none. */
export const coordinateGetter: KeyboardCoordinateGetter = (event, { context, ...step }) => {
  const hasRows = (id: UniqueIdentifier) => context.droppableContainers.get(id)?.node.current?.querySelector('[data-drag-item]')
  const isStep = (id: UniqueIdentifier) => zoneBucketOf(String(id)) === null || !hasRows(id)
  const droppableRects = new Map([...context.droppableRects].filter(([id]) => isStep(id)))
  return sortableKeyboardCoordinates(event, { ...step, context: { ...context, droppableRects } })
}
