interface Bursts<Item> {
  add(item: Item): void
  /** Hands over at once what is still waiting; with a test, only when one of those passes it. */
  flush(isNeeded?: (item: Item) => boolean): void
}

/** The interval doubles while a burst goes on, up to this many times its length. */
const longestInterval = 4

/** Hands an item over at once, and what follows together at the end of each interval. */
export function inBursts<Item>(intervalMs: number, handle: (items: Item[]) => void): Bursts<Item> {
  let waiting: Item[] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  const flush = (isNeeded: (item: Item) => boolean = () => true) => {
    if (!waiting.some(isNeeded)) return
    const items = waiting
    waiting = []
    handle(items)
  }
  const startInterval = (ms: number) => {
    timer = setTimeout(() => {
      timer = undefined
      if (!waiting.length) return
      flush()
      startInterval(Math.min(2 * ms, longestInterval * intervalMs))
    }, ms)
  }
  return {
    flush,
    add: (item) => {
      waiting.push(item)
      if (timer !== undefined) return
      flush()
      startInterval(intervalMs)
    },
  }
}
