import { type PacedCall, usePacedCall } from './paced-call'
import type { PacedTask } from './paced-task'

interface Bursts<Item> {
  add(item: Item): void
  /** Hands over at once what is still waiting; with a test, only when one of those passes it. */
  flush(isNeeded?: (item: Item) => boolean): void
  /** Drops what is still waiting. */
  cancel(): void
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
    cancel: () => {
      clearTimeout(timer)
      timer = undefined
      waiting = []
    },
    add: (item) => {
      waiting.push(item)
      if (timer !== undefined) return
      flush()
      startInterval(intervalMs)
    },
  }
}

/** By then the answer to the user's own change has come, and one reading serves both. */
const answerMs = 250
const gatheredMs = 2000

function gathered(run: () => void): PacedTask {
  const bursts = inBursts<void>(gatheredMs, run)
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    schedule() {
      timer ??= setTimeout(() => {
        timer = undefined
        bursts.add()
      }, answerMs)
    },
    cancel() {
      clearTimeout(timer)
      timer = undefined
      bursts.cancel()
    },
  }
}

/**
 * Gives a function for the events of colleagues' changes, each of which has the same list read anew: the first has `read` run
 * soon after it, those of the next seconds have it run once together. What waits goes with the view.
 */
export const useGatheredCall = <Result>(read: () => Result): PacedCall<Result> => usePacedCall(read, gathered)
