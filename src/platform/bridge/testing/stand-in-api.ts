import { vi } from 'vitest'
import type { Bridge } from '../bridge'
import type { Subscribe } from '../events'

/** A type with every field optional, down to what its functions answer: a test gives only what it is about. */
type Sketch<Whole> = Whole extends (...args: infer Args) => infer Answer
  ? Method<Args, Sketch<Answer>>
  : Whole extends Promise<infer Value>
    ? Promise<Sketch<Value> | undefined>
    : Whole extends object
      ? { [Field in keyof Whole]?: Sketch<Whole[Field]> }
      : Whole

/** Declared as a method, so that a stand-in may take only the kind of arguments that its test passes. */
type Method<Args extends unknown[], Answer> = { call(...args: Args): Answer }['call']

export type ApiMembers = Sketch<Bridge>

/** What nearly every screen asks for in passing. */
const incidental: ApiMembers = {
  unreadByChannel: async () => ({}),
  totalByChannel: async () => ({}),
  resolveProfiles: async () => [],
  subscribePresence: async () => ({ ok: true }),
}

type Listener = (payload: unknown) => void

const listenersOf = new WeakMap<object, Set<Listener>>()

function createSubscription(): Subscribe<unknown> {
  const listeners = new Set<Listener>()
  const subscribe: Subscribe<unknown> = (listener) => {
    // An entry of its own, so that one function subscribed twice is removed once.
    const entry: Listener = (payload) => listener(payload)
    listeners.add(entry)
    return () => void listeners.delete(entry)
  }
  listenersOf.set(subscribe, listeners)
  return subscribe
}

/** Reads from the test's own object, so that a member which the test replaces later is the one that is called. */
function withSubscriptions(members: object): object {
  const added = new Map<string, object>()
  return new Proxy(members, {
    get(_members, name) {
      const member: unknown = Reflect.get(members, name)
      if (typeof name === 'symbol') return member
      const isNamespace = typeof member === 'object' && member !== null
      const isSubscription = !(name in members) && /^on[A-Z]/.test(name)
      if (!isNamespace && !isSubscription) return member
      if (!added.has(name)) added.set(name, isNamespace ? withSubscriptions(member) : createSubscription())
      return added.get(name)
    },
  })
}

/**
 * Puts an `api` there for the length of one test. It has the given members, and every subscription (`onMessage`,
 * `mail.onNewMail` once `mail` is given) for `emit` to fire. All else is missing, as on an older host.
 */
export function standInApi(members: ApiMembers = {}): void {
  vi.stubGlobal('api', withSubscriptions({ ...incidental, ...members }))
}

function listenersTo(subscription: object | undefined): Set<Listener> {
  const listeners = subscription && listenersOf.get(subscription)
  if (!listeners) throw new Error('This is no subscription of the stand-in: call standInApi() first, and leave the member out.')
  return listeners
}

/** Plays an event of the host: `emit(api.onMessage, message)`. */
export function emit<Payload>(subscription: Subscribe<Payload> | undefined, payload: NoInfer<Payload>): void {
  for (const listener of [...listenersTo(subscription)]) listener(payload)
}

/** How many still listen; none should once a view has gone. */
export function listenerCount<Payload>(subscription: Subscribe<Payload> | undefined): number {
  return listenersTo(subscription).size
}
