import {
  type Collision,
  type CollisionDetection,
  closestCenter,
  type KeyboardCoordinateGetter,
  pointerWithin,
  type UniqueIdentifier,
} from '@dnd-kit/core'
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import { sectionOfDragId, zoneBucketOf } from '~/channels/sections/drop'

const isSection = (id: UniqueIdentifier) => sectionOfDragId(String(id)) !== null

/** A section only ever meets sections, a channel everything else. */
const canDropOn = (draggedId: UniqueIdentifier, targetId: UniqueIdentifier) => isSection(draggedId) === isSection(targetId)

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

/** The arrow keys go from row to row, and into zones that have none. */
export const coordinateGetter: KeyboardCoordinateGetter = (event, { context, ...step }) => {
  const dragged = context.active?.id ?? ''
  const hasRows = (id: UniqueIdentifier) => context.droppableContainers.get(id)?.node.current?.querySelector('[data-drag-item]')
  const isStep = (id: UniqueIdentifier) => canDropOn(dragged, id) && (zoneBucketOf(String(id)) === null || !hasRows(id))
  const droppableRects = new Map([...context.droppableRects].filter(([id]) => isStep(id)))
  return sortableKeyboardCoordinates(event, { ...step, context: { ...context, droppableRects } })
}
