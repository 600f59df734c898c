import { useSyncExternalStore } from 'react'

type Update<State> = Partial<State> | ((state: State) => Partial<State>)
/** With `replace` the update is the whole new state. */
export type SetState<State> = (update: Update<State>, replace?: boolean) => void
export type GetState<State> = () => State
type Listener<State> = (state: State, previous: State) => void

export interface SelectorStore<State> {
  (): State
  /** Renders the component again only when the selected value is no longer identical. */
  <Selected>(selector: (state: State) => Selected): Selected
  setState: SetState<State>
  getState: GetState<State>
  getInitialState: GetState<State>
  subscribe(listener: Listener<State>): () => void
}

const selectAll = (state: unknown) => state

/** A store of one state object, data and actions together, read in components through a selector. */
export function createSelectorStore<State extends object>(
  initialise: (setState: SetState<State>, getState: GetState<State>) => State,
): SelectorStore<State> {
  const listeners = new Set<Listener<State>>()
  let state: State

  const getState = () => state
  const setState: SetState<State> = (update, replace = false) => {
    const next = typeof update === 'function' ? update(state) : update
    if (Object.is(next, state)) return
    const previous = state
    state = replace ? (next as State) : { ...state, ...next }
    for (const listener of [...listeners]) listener(state, previous)
  }
  const subscribe = (listener: Listener<State>) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }

  const initial = initialise(setState, getState)
  state = initial

  function useStore(): State
  function useStore<Selected>(selector: (state: State) => Selected): Selected
  function useStore(selector: (state: State) => unknown = selectAll): unknown {
    return useSyncExternalStore(
      subscribe,
      () => selector(state),
      () => selector(initial),
    )
  }
  return Object.assign(useStore, { setState, getState, getInitialState: () => initial, subscribe })
}
