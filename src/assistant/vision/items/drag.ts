import type { DragEvent } from 'react'
import { pointIn, rectOf } from '~/foundation/geometry/measure'
import type { VisionItem } from '../data/records'

const idType = 'application/x-vision-item-id'
const priorityType = 'application/x-vision-from-priority'

/** Where a dragged card goes, seen from the card that it is dropped on. */
export type DropPosition = 'before' | 'after'

export interface DraggedItem {
  id: string
  /** Its priority when the drag began. */
  fromPriority: string
}

export function startItemDrag({ dataTransfer }: DragEvent, { id, priority }: VisionItem): void {
  dataTransfer.setData(idType, id)
  dataTransfer.setData(priorityType, priority)
  dataTransfer.effectAllowed = 'move'
}

/** Lets the pointer drop an item here. False for anything else that is dragged, such as a file. */
export function acceptItemDrag(event: DragEvent): boolean {
  if (!event.dataTransfer.types.includes(idType)) return false
  event.preventDefault()
  event.dataTransfer.dropEffect = 'move'
  return true
}

/** What was dropped. The browser tells it only now. */
export function droppedItem({ dataTransfer }: DragEvent): DraggedItem | undefined {
  const id = dataTransfer.getData(idType)
  return id ? { id, fromPriority: dataTransfer.getData(priorityType) } : undefined
}

export function dropPositionOf(event: DragEvent<HTMLElement>): DropPosition {
  return pointIn(event.currentTarget, event).y < rectOf(event.currentTarget).height / 2 ? 'before' : 'after'
}

/** False while the pointer only goes on to another part of the same element. */
export function leavesElement({ currentTarget, relatedTarget }: DragEvent<HTMLElement>): boolean {
  return !(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))
}

/** The section's order once the dragged item stands beside the target; nothing when one of the two isn't in it. */
export function reorderedIds(ids: readonly string[], dragged: string, target: string, position: DropPosition): string[] | undefined {
  if (dragged === target || !ids.includes(dragged) || !ids.includes(target)) return undefined
  const others = ids.filter((id) => id !== dragged)
  return others.toSpliced(others.indexOf(target) + (position === 'after' ? 1 : 0), 0, dragged)
}
