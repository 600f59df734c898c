const listeners = new WeakMap<Element, () => void>()
let observer: ResizeObserver | undefined

/** Calls back when the element has got another size. One observer serves all elements, since every message has one. */
export function watchResize(element: Element, onResize: () => void): () => void {
  observer ??= new ResizeObserver((entries) => {
    for (const { target } of entries) listeners.get(target)?.()
  })
  listeners.set(element, onResize)
  observer.observe(element)
  return () => {
    listeners.delete(element)
    observer?.unobserve(element)
  }
}
