import { useEffect, useEffectEvent, useRef, useState } from 'react'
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
export function useDebouncedCall(run: () => unknown, delayMs: number): () => void {
  const task = useRef<PacedTask>(undefined)
  const runLatest = useEffectEvent(run)
  useEffect(() => {
    task.current = debounce(() => void runLatest(), delayMs)
    return task.current.cancel
  }, [delayMs])
  return () => task.current?.schedule()
}
