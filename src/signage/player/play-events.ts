import type { SignagePlayEvent } from '../digital-signage/records'
import type { DeviceClient } from './service'
import { signageEventBatchSize } from './timings'

/** How many wait for the server at most; the oldest are given up first. */
const mostWaiting = 200

/** The server is only away, or wants another sign-in or more time. Any other refusal would meet the same events again. */
const isWorthAnotherTry = (status: number) => status >= 500 || [401, 408, 429].includes(status)

/** What was shown and is still to be reported, oldest first. */
export function createPlayEventQueue({ postPlayEvents }: Pick<DeviceClient, 'postPlayEvents'>) {
  let waiting: SignagePlayEvent[] = []
  /** What a failed sending has left goes with the next one, and asks for none by itself. */
  let addedSinceSending = 0

  /** The last one, as the player closes, outlives the page. */
  async function flush(isLast = false): Promise<void> {
    if (waiting.length === 0) return
    const batch = waiting
    waiting = []
    addedSinceSending = 0
    const [posted] = await Promise.allSettled([postPlayEvents(batch, isLast)])
    if (posted.status === 'rejected' || isWorthAnotherTry(posted.value.status)) waiting = [...batch, ...waiting].slice(-mostWaiting)
  }

  return {
    add(event: SignagePlayEvent): void {
      waiting = [...waiting, event].slice(-mostWaiting)
      addedSinceSending += 1
      if (addedSinceSending >= signageEventBatchSize) void flush()
    },
    flush,
  }
}
