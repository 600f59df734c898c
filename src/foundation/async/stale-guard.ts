export interface StaleGuard {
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
