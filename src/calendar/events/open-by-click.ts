import type { MouseEvent } from 'react'

/** The handlers of what opens one more window at each click: a double click opens one, which keeps the focus. */
export const openByClick = (open: (click: MouseEvent) => void) => ({
  onMouseDown: (press: MouseEvent) => press.detail > 1 && press.preventDefault(),
  onClick: (click: MouseEvent) => click.detail < 2 && open(click),
})
