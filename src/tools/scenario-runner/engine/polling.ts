/*
 * Waits that a signal can cut short: a single sleep, and a loop that repeats a probe with such
 * sleeps in between. A stop surfaces as `ScenarioAbortError` and a passed deadline as
 * `ScenarioTimeoutError`, so callers can tell the two apart.
 */
import { ScenarioAbortError, ScenarioTimeoutError } from './errors'

export interface PollOptions {
  timeoutMs?: number
  pollMs?: number
  signal?: AbortSignal
}

export const defaultTimeoutMs = 30_000
export const defaultPollMs = 800

/** Rejects with a `ScenarioAbortError` as soon as the signal fires. */
export function abortableSleep(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const stop = () => {
      clearTimeout(timer)
      reject(new ScenarioAbortError())
    }
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', stop)
      resolve()
    }, ms)
    // Looked at after the timer exists, because `stop` clears it.
    if (signal?.aborted) stop()
    else signal?.addEventListener('abort', stop, { once: true })
  })
}

/** Asks again and again until there is a value, at least once. A probe that fails has none yet. */
export async function pollUntil<Value>(
  probe: (signal: AbortSignal) => Value | Promise<Value>,
  { timeoutMs = defaultTimeoutMs, pollMs = defaultPollMs, signal = new AbortController().signal }: PollOptions = {},
): Promise<NonNullable<Value>> {
  const deadline = Date.now() + timeoutMs
  for (;;) {
    if (signal.aborted) throw new ScenarioAbortError()
    const value = await probed(probe, signal)
    if (value !== null && value !== undefined) return value
    const left = deadline - Date.now()
    if (left <= 0) throw new ScenarioTimeoutError()
    // The sleep is cut to what is left: with 2000 ms, polls of 800 ms and instant probes, the
    // probe runs at 0, 800, 1600 and 2000.
    await abortableSleep(Math.min(pollMs, left), signal)
  }
}

async function probed<Value>(probe: (signal: AbortSignal) => Value | Promise<Value>, signal: AbortSignal): Promise<Value | undefined> {
  try {
    return await probe(signal)
  } catch (failure) {
    // Swallowed, an abort would pass for a missing value.
    if (failure instanceof ScenarioAbortError) throw failure
    return undefined
  }
}
