import { type PointerEvent, useRef } from 'react'
import { type Point, pointOf } from './measure'

type DragEvent = PointerEvent<HTMLElement>

/** One drag, from the press on. `moved` is the pointer's way since then, in the pixels of styles. */
export interface Drag {
  onMove(moved: Point, event: DragEvent): void
  /** `isCancelled` when the system took the pointer away, to scroll for instance. */
  onEnd?(moved: Point, isCancelled: boolean): void
}

/**
 * Handlers to spread onto what can be dragged, which also needs `touch-none`; in a list that scrolls, what only goes sideways
 * takes `touch-pan-y`. `begin` hears a press of the main button and answers with the drag that it starts, or with nothing. The
 * element keeps the pointer until it is let go.
 */
export function usePointerDrag(begin: (event: DragEvent) => Drag | undefined) {
  const running = useRef<{ drag: Drag; pointerId: number; start: Point; moved: Point }>(undefined)
  const end = (event: DragEvent) => {
    if (running.current?.pointerId !== event.pointerId) return
    const { drag, moved } = running.current
    running.current = undefined
    drag.onEnd?.(moved, event.type !== 'pointerup')
  }
  return {
    onPointerDown(event: DragEvent) {
      // A second finger does not take over.
      if (event.button !== 0 || (running.current && !event.isPrimary)) return
      const drag = begin(event)
      if (!drag) return
      event.currentTarget.setPointerCapture(event.pointerId)
      running.current = { drag, pointerId: event.pointerId, start: pointOf(event), moved: { x: 0, y: 0 } }
    },
    onPointerMove(event: DragEvent) {
      if (running.current?.pointerId !== event.pointerId) return
      const { drag, start } = running.current
      const { x, y } = pointOf(event)
      const moved = { x: x - start.x, y: y - start.y }
      running.current.moved = moved
      drag.onMove(moved, event)
    },
    onPointerUp: end,
    onPointerCancel: end,
  }
}

/** A press on a button or field in a title bar or card is meant for that, and starts no drag; a key there is none for the view. */
export function isOnControl({ target }: { target: EventTarget | null }): boolean {
  return target instanceof Element && target.closest('button, input, select, textarea, a, [data-no-drag]') !== null
}
