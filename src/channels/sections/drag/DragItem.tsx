import { useDroppable } from '@dnd-kit/core'
import { useSortable } from '@dnd-kit/sortable'
import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import type { Grip } from '~/channels/sections/DragArea'
import { type DragElement, findItem } from './drag-elements'

interface DragItemProps extends DragElement {
  grip: Grip
}

/** Ties an element of the list to the drag: it can be dropped on, makes room, and is hidden while it is the one dragged. */
export function DragItem({ id, element, grip }: DragItemProps) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id })
  const offset = transform ? Math.round(transform.y) : 0

  useLayoutEffect(() => {
    // What was dropped into another zone has been drawn anew there.
    setNodeRef(element.isConnected ? element : findItem(grip.area, id))
  })
  useLayoutEffect(() => {
    const { style } = element
    style.transform = offset ? `translate3d(0, ${offset}px, 0)` : ''
    style.transition = transition ?? ''
    style.opacity = isDragging ? '0' : ''
    return () => void Object.assign(style, { transform: '', transition: '', opacity: '' })
  }, [element, offset, transition, isDragging])

  const start = useEffectEvent(() => {
    const { event } = grip
    listeners?.[event instanceof KeyboardEvent ? 'onKeyDown' : 'onPointerDown']?.({ nativeEvent: event, preventDefault: () => undefined })
  })
  const isGripped = id === grip.id
  useEffect(() => {
    if (isGripped) start()
  }, [isGripped])
  return null
}

/** Ties a zone to the drag, so that channels can be dropped beside its rows. */
export function DropTarget({ id, element }: DragElement) {
  const { setNodeRef } = useDroppable({ id })
  useLayoutEffect(() => setNodeRef(element), [setNodeRef, element])
  return null
}
