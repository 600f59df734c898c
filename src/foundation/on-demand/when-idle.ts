/** At the latest then it runs, also while the page is busy. */
const maxWaitMs = 1000

/** For what should not hold up the first screen. Returns what calls it off. */
export function whenIdle(run: () => void): () => void {
  if (!globalThis.requestIdleCallback) {
    const timer = setTimeout(run, maxWaitMs / 4)
    return () => clearTimeout(timer)
  }
  const request = requestIdleCallback(run, { timeout: maxWaitMs })
  return () => cancelIdleCallback(request)
}

/** For code that may come a moment after the first screen. */
export const idleTime = (): Promise<void> => new Promise((resolve) => void whenIdle(resolve))
