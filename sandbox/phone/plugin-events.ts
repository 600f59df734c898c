type Listener = (payload: never) => void

const listeners = new Map<string, Set<Listener>>()
/** What the app was told before it listened. */
const waiting = new Map<string, unknown>()

/** The events by which one plugin speaks to the app. */
export function pluginEvents(plugin: string) {
  const ofEvent = (event: string) => {
    const name = `${plugin} ${event}`
    const known = listeners.get(name) ?? new Set<Listener>()
    listeners.set(name, known)
    return known
  }
  return {
    addListener(event: string, listener: Listener) {
      ofEvent(event).add(listener)
      const name = `${plugin} ${event}`
      if (waiting.has(name)) {
        const payload = waiting.get(name)
        waiting.delete(name)
        queueMicrotask(() => listener(payload as never))
      }
      return { remove: () => void ofEvent(event).delete(listener) }
    },
    /** Answers whether anybody listens. */
    emit(event: string, payload?: unknown): boolean {
      const heard = [...ofEvent(event)]
      for (const listener of heard) listener(payload as never)
      return heard.length > 0
    },
    /** The same, but an app that isn't ready to listen hears it when it is. */
    emitOrKeep(event: string, payload: unknown): void {
      if (!this.emit(event, payload)) waiting.set(`${plugin} ${event}`, payload)
    },
  }
}

/** The listeners end with the app that added them. */
export function forgetListeners(): void {
  listeners.clear()
}
