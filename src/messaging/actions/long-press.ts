import type { MouseEvent, PointerEvent } from 'react'
import { notYetBuilt } from '~/foundation/not-yet-built'

export interface LongPressOptions {
  /** Milliseconds. */
  delay?: number
  /** Pixels a finger may move on either axis. */
  moveTolerance?: number
}

/** To be attached to one element. */
export interface LongPressHandlers {
  onPointerDown(event: PointerEvent): void
  onPointerMove(event: PointerEvent): void
  onPointerUp(event: PointerEvent): void
  onPointerLeave(event: PointerEvent): void
  onPointerCancel(event: PointerEvent): void
  /** Keeps the click that ends a long press from what lies under the finger. */
  onClickCapture(event: MouseEvent): void
}

export function useLongPress(_callback: () => void, _options?: LongPressOptions): LongPressHandlers {
  return {
    onPointerDown: notYetBuilt,
    onPointerMove: notYetBuilt,
    onPointerUp: notYetBuilt,
    onPointerLeave: notYetBuilt,
    onPointerCancel: notYetBuilt,
    onClickCapture: notYetBuilt,
  }
}
