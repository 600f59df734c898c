/*
 * Connects this window to the host's process over one WebSocket, which carries calls, their
 * answers and pushed events as JSON. A call gets a number and waits in `calls` until the answer
 * with that number settles it. An event goes to the listeners of its name instead. `inProcess`
 * puts both behind an ordinary object, so other code need not know of the link.
 */
import type { Unsubscribe } from '~/platform/bridge/events'
import type { Call, Told } from '../wire'

interface OpenCall {
  resolve(result: unknown): void
  reject(failure: Error): void
}

type Listener = (payload: never) => void

const calls = new Map<number, OpenCall>()
const listeners = new Map<string, Set<Listener>>()
let lastId = 0

const link = new WebSocket(
  `${location.origin.replace(/^http/, 'ws')}/desktop/link?${new URLSearchParams({ window: location.search + location.hash })}`,
)
/**
 * Calls made before the link is open wait here; later ones pass at once.
 */
const opened = new Promise((resolve) => link.addEventListener('open', resolve))

link.addEventListener('message', ({ data }) => {
  const told: Told = JSON.parse(data)
  if ('event' in told) {
    for (const listener of listeners.get(told.event) ?? []) listener(told.payload as never)
    return
  }
  const call = calls.get(told.id)
  calls.delete(told.id)
  if ('failure' in told) call?.reject(new Error(told.failure))
  else call?.resolve(told.result)
})

// Without its process the application is gone; the window comes back with the next one.
link.addEventListener('close', () => {
  setInterval(async () => {
    // A refused connection becomes undefined, so the next second simply asks again.
    const answer = await fetch(location.pathname).catch(() => undefined)
    if (answer?.ok) location.reload()
  }, 1000)
})

async function call(member: string, args: unknown[]): Promise<unknown> {
  await opened
  const id = ++lastId
  const order: Call = { id, member, args }
  return new Promise((resolve, reject) => {
    calls.set(id, { resolve, reject })
    link.send(JSON.stringify(order))
  })
}

export function listen<Payload>(event: string, listener: (payload: Payload) => void): Unsubscribe {
  // A set holds the same function once per event, however often it is added.
  const ofEvent = listeners.get(event) ?? new Set()
  listeners.set(event, ofEvent)
  ofEvent.add(listener)
  return () => void ofEvent.delete(listener)
}

/** A namespace whose members stand in the host's process: those named "on…" subscribe, the others call. */
export function inProcess<Namespace extends object>(name: string): Namespace {
  return new Proxy(Object.create(null), {
    get(_target, member) {
      // Whoever awaits a namespace asks it for `then`.
      if (typeof member !== 'string' || member === 'then') return undefined
      const path = `${name}.${member}`
      // The capital matters: `onData` of "ssh" listens for "ssh.onData", while a member named
      // `once` would be a call. Subscribing sends nothing to the host.
      if (/^on[A-Z]/.test(member)) return (listener: Listener) => listen(path, listener)
      return (...args: unknown[]) => call(path, args)
    },
  })
}
