import { pause } from './pause'

/**
 * Runs the task one at a time. Calls made during a run, or during the rest that follows it, are served together by one
 * further run; each call's answer settles with the run that serves it.
 */
export function oneAtATime(task: () => Promise<unknown>, restMs = 0): () => Promise<void> {
  let turn: Promise<void> | null = null
  let following: Promise<void> | null = null

  const endTurn = () => {
    turn = null
  }
  const run = (): Promise<void> => {
    const answer = task().then(() => undefined)
    if (restMs) {
      turn = answer
        .catch(() => undefined)
        .then(() => pause(restMs))
        .then(endTurn)
      return answer
    }
    turn = answer.finally(endTurn)
    return turn
  }
  const runAfter = async (current: Promise<void>): Promise<void> => {
    await current.catch(() => undefined)
    following = null
    await run()
  }
  return () => {
    if (following) return following
    if (!turn) return run()
    following = runAfter(turn)
    return following
  }
}
