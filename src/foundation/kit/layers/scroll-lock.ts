let locks = 0
let overflowBefore = ''

/** Stops the page behind from scrolling until every lock is released, in whatever order. */
export function lockPageScroll(): () => void {
  const { style } = document.body
  if (locks === 0) {
    overflowBefore = style.overflow
    style.overflow = 'hidden'
  }
  locks += 1
  return () => {
    locks -= 1
    if (locks === 0) style.overflow = overflowBefore
  }
}
