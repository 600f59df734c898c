import { useEffect, useEffectEvent, useState } from 'react'

export type StartState = 'running' | 'failed' | 'done'

/** Runs what a window needs before it can show anything, and on request again when that failed. */
export function useStart(task: () => Promise<void>): [state: StartState, retry: () => void] {
  const [state, setState] = useState<StartState>('running')
  const run = async () => {
    setState('running')
    try {
      await task()
      setState('done')
    } catch (failure) {
      console.error('[boot]', failure)
      setState('failed')
    }
  }
  const runFirst = useEffectEvent(run)
  useEffect(() => void runFirst(), [])
  return [state, () => void run()]
}
