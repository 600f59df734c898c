import { type Collision, type CollisionDetection, closestCenter, pointerWithin, type UniqueIdentifier } from '@dnd-kit/core'
import { sectionDragPrefix } from '~/channels/sections/drop'

const isSection = (id: UniqueIdentifier) => String(id).startsWith(sectionDragPrefix)

/** A section only ever meets sections, a channel everything else. */
export const canDropOn = (draggedId: UniqueIdentifier, targetId: UniqueIdentifier): boolean => isSection(draggedId) === isSection(targetId)

/** So far above or below a target the pointer may be, outside the list's width as well. */
const reachPx = 48

/** What lies under the dragged item. */
export const sidebarCollision: CollisionDetection = (drag) => {
  const targets = drag.droppableContainers.filter(({ id }) => canDropOn(drag.active.id, id))
  const closest = (droppableContainers: typeof targets): Collision[] => closestCenter({ ...drag, droppableContainers })
  const { pointerCoordinates: pointer } = drag
  if (isSection(drag.active.id) || !pointer) return closest(targets)

  const underPointer = pointerWithin({ ...drag, droppableContainers: targets })
  if (underPointer.length) return underPointer
  return closest(
    targets.filter(({ id }) => {
      const box = drag.droppableRects.get(id)
      return box && pointer.y >= box.top - reachPx && pointer.y <= box.bottom + reachPx
    }),
  )
}
