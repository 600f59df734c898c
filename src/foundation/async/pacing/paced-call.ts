import { useEffect, useEffectEvent, useRef } from 'react'
import type { PacedTask } from './paced-task'

/** Asks for a run that comes later. `now` runs at once, which serves what waits too. */
export interface PacedCall<Result> {
  (): void
  now(): Result
}

/** Paces the latest `run` for the life of a view. */
export function usePacedCall<Result>(run: () => Result, pace: (run: () => void) => PacedTask): PacedCall<Result> {
  const task = useRef<PacedTask>(undefined)
  const runLatest = useEffectEvent(run)
  const start = useEffectEvent(() => pace(() => void runLatest()))
  useEffect(() => {
    task.current = start()
    return task.current.cancel
  }, [])

  const call = () => task.current?.schedule()
  call.now = () => {
    task.current?.cancel()
    return run()
  }
  return call
}
