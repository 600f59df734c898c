const listeners = new WeakMap<Element, Set<() => void>>()
let observer: ResizeObserver | undefined

/** Calls back when the element has got another size. One observer serves all elements, since every message has one. */
export function watchResize(element: Element, onResize: () => void): () => void {
  observer ??= new ResizeObserver((entries) => {
    for (const { target } of entries) for (const listener of [...(listeners.get(target) ?? [])]) listener()
  })
  const watching = listeners.get(element) ?? new Set()
  listeners.set(element, watching.add(onResize))
  observer.observe(element)
  return () => {
    watching.delete(onResize)
    if (watching.size === 0) observer?.unobserve(element)
  }
}
