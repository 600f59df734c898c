import { randomUUID } from 'node:crypto'
import type { FastifyInstance } from 'fastify'

export interface Plan<Pattern, Mishap> {
  pattern: Pattern
  mishap: Mishap
  /** How many it catches; without it, all until the trouble is cleared. */
  times?: number
}

export interface Trouble<Mishap> {
  mishap: Mishap
  released: Promise<void>
}

interface RunningPlan<Pattern, Mishap> extends Plan<Pattern, Mishap> {
  caught: number
  firstCatch: Signal
  release: Signal
}

const longestLog = 5000

/** The trouble that tests have planned for requests or calls, and the log of all that came. */
export function createPlans<Pattern, Mishap, Entry>(matches: (pattern: Pattern, entry: Entry) => boolean) {
  const planned = new Map<string, RunningPlan<Pattern, Mishap>>()
  let log: Entry[] = []

  function release(id: string): void {
    planned.get(id)?.release.settle()
    planned.delete(id)
  }

  /** Ends all trouble and lets go what it holds. */
  function clear(): void {
    for (const id of planned.keys()) release(id)
  }

  return {
    clear,

    /** Notes what has come, and answers the trouble that catches it. */
    arrive(entry: Entry): Trouble<Mishap> | undefined {
      log.push(entry)
      if (log.length > longestLog) log = log.slice(-longestLog / 2)
      const plan = [...planned.values()].find(({ pattern, caught, times = Infinity }) => caught < times && matches(pattern, entry))
      if (!plan) return undefined
      plan.caught += 1
      plan.firstCatch.settle()
      return { mishap: plan.mishap, released: plan.release.promise }
    },

    /** Lets `control` plan trouble and read the log below "/sandbox/<subject>/". */
    serve(app: FastifyInstance, subject: 'requests' | 'calls'): void {
      const path = `/sandbox/${subject}`
      app.post<{ Body: { plan: Plan<Pattern, Mishap> } }>(`${path}/trouble`, async ({ body }) => {
        const id = randomUUID()
        planned.set(id, { ...body.plan, caught: 0, firstCatch: signal(), release: signal() })
        return { id }
      })
      app.get<ById>(`${path}/trouble/:id/caught`, async ({ params }) => {
        await planned.get(params.id)?.firstCatch.promise
        return {}
      })
      app.delete<ById>(`${path}/trouble/:id`, async ({ params }) => {
        release(params.id)
        return {}
      })
      app.delete(`${path}/trouble`, async () => {
        clear()
        return {}
      })
      app.post<{ Body: { pattern: Pattern } }>(`${path}/log`, async ({ body }) => log.filter((entry) => matches(body.pattern, entry)))
      app.delete(`${path}/log`, async () => {
        log = []
        return {}
      })
    },
  }
}

interface ById {
  Params: { id: string }
}

type Signal = ReturnType<typeof signal>

function signal() {
  let settle = () => {}
  const promise = new Promise<void>((resolve) => {
    settle = resolve
  })
  return { promise, settle }
}
