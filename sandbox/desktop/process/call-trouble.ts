import { setTimeout as wait } from 'node:timers/promises'
import { createPlans } from '../../server/trouble/plans'
import type { Call } from '../wire'

/** Which calls something happens to. What is left out matches everything. */
export interface CallPattern {
  /** "ssh.open", or "plugin:<plugin id>:<method>" for a plugin's service; a "*" at the end stands for any rest. */
  name?: string
  /** Tag of the person who is signed in there. */
  person?: string
}

export type CallMishap =
  { kind: 'answer'; result?: unknown } | { kind: 'fail'; message: string } | { kind: 'delay'; ms: number } | { kind: 'hold' }

export interface LoggedCall {
  name: string
  /** Of a plugin's service only the request. */
  args: unknown[]
  person: string | null
  /** Query and hash of the window that called. */
  window: string
}

export type CallTrouble = ReturnType<typeof createCallTrouble>

/** Lets planned trouble happen to what windows ask of the host's process, and remembers all they asked. */
export function createCallTrouble() {
  const plans = createPlans<CallPattern, CallMishap, LoggedCall>(matches)
  return {
    plans,
    async intercept(call: Call, caller: Pick<LoggedCall, 'person' | 'window'>, carryOut: () => unknown): Promise<unknown> {
      const trouble = plans.arrive({ ...named(call), ...caller })
      if (!trouble) return carryOut()
      const { mishap, released } = trouble
      if (mishap.kind === 'answer') return mishap.result
      if (mishap.kind === 'fail') throw new Error(mishap.message)
      await (mishap.kind === 'delay' ? wait(mishap.ms) : released)
      return carryOut()
    },
  }
}

function named({ member, args }: Call): Pick<LoggedCall, 'name' | 'args'> {
  const [pluginId, method, ...request] = args
  return member === 'plugin.service' ? { name: `plugin:${pluginId}:${method}`, args: request } : { name: member, args }
}

function matches({ name = '*', person }: CallPattern, call: LoggedCall): boolean {
  if (person && person !== call.person) return false
  return name.endsWith('*') ? call.name.startsWith(name.slice(0, -1)) : call.name === name
}
