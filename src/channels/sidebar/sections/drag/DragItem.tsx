import { useDroppable } from '@dnd-kit/core'
import { useSortable } from '@dnd-kit/sortable'
import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { flushSync } from 'react-dom'
import type { Grip } from '~/channels/sidebar/sections/DragArea'
import { type DragElement, findItem } from './drag-elements'

/** When something has been dropped, all others stand in their new places already. */
const noLayoutAnimation = () => false

function displace({ style }: HTMLElement, offset: number, transition = '', isHidden = false): void {
  style.transform = offset ? `translate3d(0, ${offset}px, 0)` : ''
  style.transition = transition
  style.opacity = isHidden ? '0' : ''
}

interface DragItemProps extends DragElement {
  grip: Grip
}

/** Ties an element of the dragged one's zone to the drag: it makes room, or is hidden if it is the dragged one itself. */
export function DragItem({ id, element, grip }: DragItemProps) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id, animateLayoutChanges: noLayoutAnimation })
  const offset = transform ? Math.round(transform.y) : 0

  useLayoutEffect(() => {
    // What was dropped into another zone has been rendered anew there.
    setNodeRef(element.isConnected ? element : findItem(grip.area, id))
  })
  useLayoutEffect(() => {
    displace(element, offset, transition, isDragging)
    return () => displace(element, 0)
  }, [element, offset, transition, isDragging])

  const start = useEffectEvent(() => {
    const { event, isHeld } = grip
    if (!isHeld()) return
    listeners?.[event instanceof KeyboardEvent ? 'onKeyDown' : 'onPointerDown']?.({ nativeEvent: event, preventDefault: () => undefined })
  })
  const isGripped = id === grip.id
  useEffect(() => {
    // The kit swallows the click of a press that has become a drag, and knows of the drag only once it is rendered. In one
    // step, so that no release comes between: it would neither drop nor click.
    if (isGripped) queueMicrotask(() => flushSync(start))
  }, [isGripped])
  return null
}

/** Something that can be dropped on and stays where it is. */
export function DropTarget({ id, element }: DragElement) {
  const { setNodeRef } = useDroppable({ id })
  useLayoutEffect(() => setNodeRef(element), [setNodeRef, element])
  return null
}
