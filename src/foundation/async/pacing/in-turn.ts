/** A queue for writes that must not overtake each other: each task begins when those before it have ended, well or badly. */
export function createTurns(): <Result>(task: () => Promise<Result>) => Promise<Result> {
  let last: Promise<unknown> = Promise.resolve()
  return (task) => {
    const turn = last.then(task)
    last = turn.catch(() => undefined)
    return turn
  }
}

/** The same for all windows of this user's browser or host, which know the queue by its name. */
export function createSharedTurns(name: string): <Result>(task: () => Promise<Result>) => Promise<Result> {
  const inTurn = createTurns()
  return (task) => inTurn(() => underLock(name, task))
}

async function underLock<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  let hasBegun = false
  const begin = () => {
    hasBegun = true
    return task()
  }
  try {
    return await navigator.locks.request(name, begin)
  } catch (failure) {
    if (hasBegun) throw failure
    // Where there are no locks, each window is left to itself.
    return task()
  }
}
