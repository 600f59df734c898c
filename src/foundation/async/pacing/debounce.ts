import { useEffect, useState } from 'react'
import { type PacedCall, usePacedCall } from './paced-call'
import type { PacedTask } from './paced-task'

/** Runs the task once it has not been asked for during `delayMs`. */
export function debounce(run: () => void, delayMs: number): PacedTask {
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    schedule() {
      clearTimeout(timer)
      timer = setTimeout(run, delayMs)
    },
    cancel: () => clearTimeout(timer),
  }
}

/** The value as it last stood still for `delayMs`; at first the value itself. */
export function useDebounced<Value extends string | number | boolean | null | undefined>(value: Value, delayMs: number): Value {
  const [settled, setSettled] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), delayMs)
    return () => clearTimeout(timer)
  }, [value, delayMs])
  return settled
}

/** Gives a function that runs the latest `run` once it has not been called for `delayMs`. What waits goes with the view. */
export function useDebouncedCall<Result>(run: () => Result, delayMs: number): PacedCall<Result> {
  return usePacedCall(run, (runLatest) => debounce(runLatest, delayMs))
}
