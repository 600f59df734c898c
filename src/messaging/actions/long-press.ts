import type { MouseEvent, PointerEvent, SyntheticEvent } from 'react'

interface LongPressOptions {
  /** Milliseconds. */
  delay?: number
  /** Pixels a finger may move on either axis. */
  moveTolerance?: number
}

/** To be attached to one element. */
interface LongPressHandlers {
  onPointerDown(event: PointerEvent): void
  onPointerMove(event: PointerEvent): void
  onPointerUp(event: PointerEvent): void
  onPointerLeave(event: PointerEvent): void
  onPointerCancel(event: PointerEvent): void
  /** Keeps the click that ends a long press from what lies under the finger, also when that is what the press has opened. */
  onClickCapture(event: MouseEvent): void
}

interface Press {
  x: number
  y: number
  timer: ReturnType<typeof setTimeout>
  /** It lasted long enough, so the click at its end means nothing any more. */
  fired: boolean
}

/** One for the whole page: people press one thing at a time, and a conversation holds many rows. */
let press: Press | undefined

const stop = () => clearTimeout(press?.timer)

/** React also hands an element the events of what was opened from it. Held in there, a finger opens nothing more. */
const isInside = ({ currentTarget, target }: SyntheticEvent) => target instanceof Node && currentTarget.contains(target)

export function useLongPress(callback: () => void, { delay = 450, moveTolerance = 10 }: LongPressOptions = {}): LongPressHandlers {
  return {
    onPointerDown: (event) => {
      stop()
      press = undefined
      if (!isInside(event) || (event.pointerType === 'mouse' && event.button !== 0)) return
      const started: Press = {
        x: event.clientX,
        y: event.clientY,
        fired: false,
        timer: setTimeout(() => {
          started.fired = true
          callback()
        }, delay),
      }
      press = started
    },
    onPointerMove: ({ clientX, clientY }) => {
      if (press && (Math.abs(clientX - press.x) > moveTolerance || Math.abs(clientY - press.y) > moveTolerance)) stop()
    },
    onPointerUp: stop,
    onPointerLeave: stop,
    onPointerCancel: stop,
    onClickCapture: (event) => {
      if (!press?.fired) return
      press = undefined
      event.preventDefault()
      event.stopPropagation()
    },
  }
}
