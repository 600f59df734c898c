import { pause } from './pause'

/**
 * Runs the task one at a time. Calls made during a run are served together by one further run, which begins after the
 * rest; each call's answer settles with the run that serves it.
 */
export function oneAtATime(task: () => Promise<unknown>, restMs = 0): () => Promise<void> {
  let running: Promise<void> | null = null
  let following: Promise<void> | null = null

  const run = (): Promise<void> => {
    running = task()
      .then(() => undefined)
      .finally(() => {
        running = null
      })
    return running
  }
  const runAfter = async (current: Promise<void>): Promise<void> => {
    await current.catch(() => undefined)
    if (restMs) await pause(restMs)
    following = null
    await run()
  }
  return () => {
    if (following) return following
    if (!running) return run()
    following = runAfter(running)
    return following
  }
}
