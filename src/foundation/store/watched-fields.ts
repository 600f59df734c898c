import { useSyncExternalStore } from 'react'
import { useAppStore } from './app-store'
import type { AppState } from './state'

/**
 * A hook like `useAppStore` that looks again only after one of the named fields has changed. For what every row of a
 * list reads: every subscription of the store itself costs a little with each of its changes.
 */
export function watchFields<Key extends keyof AppState>(
  ...keys: Key[]
): <Selected>(selector: (state: Pick<AppState, Key>) => Selected) => Selected {
  const listeners = new Set<() => void>()
  useAppStore.subscribe((state, previous) => {
    if (keys.every((key) => state[key] === previous[key])) return
    for (const listener of listeners) listener()
  })
  const subscribe = (listener: () => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  return function useWatchedFields(selector) {
    return useSyncExternalStore(
      subscribe,
      () => selector(useAppStore.getState()),
      () => selector(useAppStore.getInitialState()),
    )
  }
}
