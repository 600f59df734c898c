interface StaleGuard {
  /** Call as a request starts. The function it returns says whether that request is still the latest. */
  begin(): () => boolean
  /** Makes every request under way stale. */
  invalidate(): void
}

/** Drops overtaken answers in a store. Components have `useLoad`. */
export function createStaleGuard(): StaleGuard {
  let latest = 0
  return {
    begin() {
      const request = ++latest
      return () => request === latest
    },
    invalidate() {
      latest += 1
    },
  }
}

/**
 * Drops only what a newer answer has overtaken, so that an older one still counts when the latest request fails. Call it as a
 * request starts, and the function it returns as the answer arrives.
 */
export function createArrivalGuard(): () => () => boolean {
  let asked = 0
  let newest = 0
  return () => {
    const request = ++asked
    return () => {
      if (request < newest) return false
      newest = request
      return true
    }
  }
}

/**
 * For changes that show at once and may follow each other quickly, each of one thing among many: only the answer to its last
 * change counts. Call it with the thing as a change starts, and the function it returns as the answer arrives.
 */
export function createChangeGuard<Key>(): (key: Key) => () => boolean {
  const latest = new Map<Key, symbol>()
  return (key) => {
    const change = Symbol()
    latest.set(key, change)
    return () => latest.get(key) === change && latest.delete(key)
  }
}
