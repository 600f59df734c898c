import { type FocusEvent, type PointerEvent, useState } from 'react'
import { isNarrow } from '~/foundation/window/viewport'

/** Rows that only pass under a resting pointer while the list scrolls get no tools. */
const restMs = 120
let timer: ReturnType<typeof setTimeout> | undefined
let waitingRow: Element | undefined

function stopWaiting(): void {
  clearTimeout(timer)
  waitingRow = undefined
}

function whenResting(row: Element, run: () => void): void {
  if (row === waitingRow) return
  stopWaiting()
  waitingRow = row
  const look = () => {
    if (row.closest('[data-scrolling]')) {
      timer = setTimeout(look, restMs)
      return
    }
    stopWaiting()
    run()
  }
  timer = setTimeout(look, restMs)
}

type Tools = 'none' | 'near' | 'used'

/**
 * A row holds its tools only while the pointer or the focus is on it. Once one of them was used they stay, because
 * what it opened (a picker, a question) hangs from it.
 */
export function useHoverTools() {
  const [tools, setTools] = useState<Tools>('none')
  const show = () => setTools((now) => (now === 'none' ? 'near' : now))
  const hide = () => setTools((now) => (now === 'near' ? 'none' : now))
  return {
    shown: tools !== 'none',
    keep: () => setTools('used'),
    handlers: {
      // Not on entering, which nothing tells a row that took the place of another under the pointer.
      onPointerOver: (event: PointerEvent) => {
        if (!isNarrow()) whenResting(event.currentTarget, show)
      },
      onPointerLeave: () => {
        stopWaiting()
        hide()
      },
      onFocus: () => {
        if (!isNarrow()) show()
      },
      onBlur: (event: FocusEvent<HTMLElement>) => {
        if (!event.currentTarget.contains(event.relatedTarget)) hide()
      },
    },
  }
}
