type Listener<Args extends unknown[]> = (...args: Args) => void

/** Named events with typed arguments, heard at once and in the order of subscription. `Events` lists each event's arguments. */
export class Emitter<Events extends Record<keyof Events, unknown[]>> {
  private readonly listeners = new Map<keyof Events, Set<unknown>>()

  on<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): this {
    const ofEvent = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, ofEvent)
    ofEvent.add(listener)
    return this
  }

  /** `off` does not know the listener itself, only what wraps it. */
  once<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): this {
    const wrapper = (...args: Events[Name]) => {
      this.off(event, wrapper)
      listener(...args)
    }
    return this.on(event, wrapper)
  }

  off<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): this {
    this.listeners.get(event)?.delete(listener)
    return this
  }

  /** False when nobody listens. A listener that throws does not keep the event from the others. */
  emit<Name extends keyof Events>(event: Name, ...args: Events[Name]): boolean {
    const ofEvent = this.listeners.get(event)
    if (!ofEvent?.size) return false
    for (const listener of [...ofEvent]) {
      try {
        if (typeof listener === 'function') Reflect.apply(listener, undefined, args)
      } catch (failure) {
        console.warn(`[emitter:${String(event)}]`, failure)
      }
    }
    return true
  }

  removeAllListeners(event?: keyof Events): this {
    if (event === undefined) this.listeners.clear()
    else this.listeners.delete(event)
    return this
  }
}
