import type { LocalEventName, LocalEvents, Unsubscribe } from './events'

type Listener = (payload: never) => void

const listeners = new Map<LocalEventName, Set<Listener>>()

/** Calls the listener on every event of that name from now on; nothing is replayed. */
export function onWsEvent<Name extends LocalEventName>(name: Name, listener: (payload: LocalEvents[Name]) => void): Unsubscribe {
  const ofName = listeners.get(name) ?? new Set()
  listeners.set(name, ofName)
  // Each subscription is an entry of its own, so that one function subscribed twice is removed once.
  const entry: Listener = (payload) => listener(payload)
  ofName.add(entry)
  return () => void ofName.delete(entry)
}

export function emitWsEvent<Name extends LocalEventName>(name: Name, payload: LocalEvents[Name]): void {
  for (const listener of [...(listeners.get(name) ?? [])]) {
    try {
      listener(payload as never)
    } catch (failure) {
      console.error(`[web-ws] 리스너 오류(${name})`, failure)
    }
  }
}
