import type { World } from './world'

/**
 * Records that are made at their first use, once for each world: what several families share, and what is costly to make.
 *
 *     export const mailboxesOf = perWorld(async (world) => (await import('./seed')).seedMailboxes(world))
 */
export function perWorld<State>(create: (world: World) => State): (world: World) => State {
  const made = new WeakMap<World, { state: State }>()
  return (world) => {
    const entry = made.get(world) ?? { state: create(world) }
    made.set(world, entry)
    return entry.state
  }
}

interface WorldEvent<Detail> {
  listen(world: World, listener: (detail: Detail) => void): void
  emit(world: World, detail: Detail): void
}

/** Something that happens in one family and concerns others, which it need not know. */
export function worldEvent<Detail>(): WorldEvent<Detail> {
  const listenersOf = perWorld((): ((detail: Detail) => void)[] => [])
  return {
    listen: (world, listener) => void listenersOf(world).push(listener),
    emit(world, detail) {
      for (const listener of listenersOf(world)) listener(detail)
    },
  }
}
