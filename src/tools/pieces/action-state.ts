import { useEffect, useState } from 'react'

export type ActionState = 'idle' | 'busy' | 'done' | 'fail'

const shownMs: Partial<Record<ActionState, number>> = { done: 1500, fail: 2200 }

/** For a button that says for a moment how its work went: "done" and "fail" turn into "idle" by themselves. */
export function useActionState(): [state: ActionState, setState: (next: ActionState) => void] {
  const [current, setCurrent] = useState<{ state: ActionState }>({ state: 'idle' })
  useEffect(() => {
    const ms = shownMs[current.state]
    if (ms === undefined) return
    const timer = setTimeout(() => setCurrent({ state: 'idle' }), ms)
    return () => clearTimeout(timer)
  }, [current])
  return [current.state, (state) => setCurrent({ state })]
}
