import { useRef, useState } from 'react'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { oneOf } from '~/platform/bridge/json-fields'
import { draggedDays } from '../timeline/bars'
import type { DayRange } from '../timeline/days'

const handleOf = oneOf(['start', 'end'])

/** Moving a bar, or resizing it by a child with `data-handle`, in whole days. Without `onDrop` nothing can be dragged. */
export function useBarDrag(days: DayRange, pxPerDay: number, onDrop: ((days: DayRange) => void) | undefined) {
  const [preview, setPreview] = useState<DayRange>()
  const hasMoved = useRef(false)

  const handlers = usePointerDrag(({ target }) => {
    hasMoved.current = false
    if (!onDrop) return undefined
    const mode = handleOf(target instanceof HTMLElement && target.dataset.handle) ?? 'move'
    const daysAfter = (x: number) => draggedDays(days, mode, Math.round(x / pxPerDay))
    setPreview(days)
    return {
      onMove({ x }) {
        if (Math.round(x / pxPerDay) !== 0) hasMoved.current = true
        setPreview(daysAfter(x))
      },
      onEnd({ x }, isCancelled) {
        setPreview(undefined)
        if (hasMoved.current && !isCancelled) onDrop(daysAfter(x))
      },
    }
  })

  /** A mouse ends its drag with a click, which selects nothing. A finger does not, so every press starts afresh. */
  const isEndOfDrag = () => hasMoved.current
  return { preview, handlers, isEndOfDrag }
}
