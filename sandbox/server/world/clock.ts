/** The server's time. It runs like the machine's, but a test can move it, so no rule asks `Date.now()` or `setTimeout`. */
export interface Clock {
  /** In epoch milliseconds. */
  now(): number
  /** Runs the task when that time comes or the clock is moved past it, unless the returned function was called or the world has ended. */
  at(time: number, task: () => unknown): () => void
}

export interface MovableClock extends Clock {
  /** The clock runs on from there. Settles when the tasks that fell due are done, the earliest first. */
  set(time: number): Promise<void>
  stop(): void
}

interface Timer {
  time: number
  task(): unknown
}

/** `setTimeout` takes a longer wait for none. */
const longestWait = 2 ** 31 - 1

export function createClock(): MovableClock {
  /** The earliest first. */
  let timers: Timer[] = []
  let offset = 0
  let alarm: NodeJS.Timeout | undefined
  let isStopped = false
  const now = () => Date.now() + offset

  function setAlarm(): void {
    clearTimeout(alarm)
    const [next] = timers
    if (next && !isStopped) alarm = setTimeout(runDue, Math.min(Math.max(next.time - now(), 0), longestWait))
  }

  async function runDue(): Promise<void> {
    const running: Promise<void>[] = []
    for (let next = timers[0]; next && next.time <= now(); next = timers[0]) {
      timers.shift()
      running.push(run(next))
    }
    setAlarm()
    await Promise.all(running)
  }

  return {
    now,
    at(time, task) {
      const timer = { time, task }
      timers.splice(timers.findLastIndex((other) => other.time <= time) + 1, 0, timer)
      setAlarm()
      return () => {
        timers = timers.filter((other) => other !== timer)
      }
    },
    set(time) {
      offset = time - Date.now()
      return runDue()
    },
    stop() {
      isStopped = true
      timers = []
      clearTimeout(alarm)
    },
  }
}

async function run({ task }: Timer): Promise<void> {
  try {
    await task()
  } catch (failure) {
    console.error('[sandbox]', failure)
  }
}
