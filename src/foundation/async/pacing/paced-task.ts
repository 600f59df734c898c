export interface PacedTask {
  /** Runs the task soon, once however often it is asked for. */
  schedule(): void
  cancel(): void
}

/** Between two runs: about a frame, since nobody would see more. */
const restMs = 16

/**
 * Turns a burst of events into one change a frame. It runs between frames rather than in one, where rendering what it changed
 * and painting that would keep keys and clicks waiting for both together.
 */
export function createPacedTask(run: () => void): PacedTask {
  let timer: ReturnType<typeof setTimeout> | undefined
  let ranAt = Number.NEGATIVE_INFINITY
  const cancel = () => {
    clearTimeout(timer)
    timer = undefined
  }
  const runNow = () => {
    cancel()
    ranAt = performance.now()
    run()
  }
  return {
    schedule: () => {
      timer ??= setTimeout(runNow, Math.max(0, ranAt + restMs - performance.now()))
    },
    cancel,
  }
}
