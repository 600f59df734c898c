/** So long a press lasts before it takes hold. Whoever moves before that clicks, selects or scrolls. */
const holdMs = 220
const tolerancePx = 8

interface PressWatcher {
  /** The pointer has stayed pressed in its place. Whether it still is pressed can be asked later too. */
  onHold(isHeld: () => boolean): void
  onRelease(): void
}

export function watchPress(start: PointerEvent, { onHold, onRelease }: PressWatcher): void {
  const watch = new AbortController()
  let hasHold = false
  const timer = setTimeout(() => {
    hasHold = true
    onHold(() => !watch.signal.aborted)
  }, holdMs)
  const end = () => {
    clearTimeout(timer)
    watch.abort()
  }
  // Before the drag sees them, which ends with the same events.
  const early = { capture: true, signal: watch.signal }
  const move = ({ clientX, clientY }: PointerEvent) => {
    if (!hasHold && Math.hypot(clientX - start.clientX, clientY - start.clientY) > tolerancePx) end()
  }
  const release = () => {
    end()
    onRelease()
  }
  window.addEventListener('pointermove', move, early)
  window.addEventListener('pointerup', release, early)
  window.addEventListener('pointercancel', release, early)
}
