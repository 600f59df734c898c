import { pause } from '~/foundation/async/pacing/pause'
import { isGone } from '~/platform/bridge/errors'

const retryLimit = 3
const retryAfterMs = 1000

/** For a request without which a call would be dead: tried again a few times, a second apart, as long as the call lasts. */
export async function persist<Result>(ask: () => Promise<Result>, call: AbortSignal): Promise<Result> {
  for (let retries = 0; ; retries += 1) {
    call.throwIfAborted()
    try {
      return await ask()
    } catch (failure) {
      if (retries === retryLimit || isGone(failure)) throw failure
      await pause(retryAfterMs, call)
    }
  }
}
