export interface FrameTask {
  /** Runs the task before the next frame is drawn, once however often it is asked for. */
  schedule(): void
  cancel(): void
}

/** Turns a burst of events into one change a frame. Nothing shows later for it, since a frame draws no sooner. */
export function createFrameTask(run: () => void): FrameTask {
  let waiting = 0
  return {
    schedule: () => {
      waiting ||= requestAnimationFrame(() => {
        waiting = 0
        run()
      })
    },
    cancel: () => {
      cancelAnimationFrame(waiting)
      waiting = 0
    },
  }
}
