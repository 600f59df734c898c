import { createTurns } from '~/foundation/async/pacing/in-turn'
import { readLocalList, removeLocal, writeLocal } from '~/foundation/storage/local-storage'
import { createSelectorStore, type GetState, type SelectorStore, type SetState } from './selector-store'

/** What lies on the device goes only with a user who `leavesDevice`. */
type Listener = (leavesDevice: boolean) => void

const listeners = new Set<Listener>()
let changes = 0

/**
 * Tells when the user has signed out, or somebody else has signed in after an expired session, and in the windows beside the
 * main one when it expires: the moment to forget what was theirs. A cache at the top of its module needs one line:
 * `onUserChange(() => cache.clear())`.
 */
export function onUserChange(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** A `createSelectorStore` that starts afresh for the next user. For the top of a module: it listens for good. */
export function createUserStore<State extends object>(
  initialise: (setState: SetState<State>, getState: GetState<State>) => State,
): SelectorStore<State> {
  const store = createSelectorStore(initialise)
  onUserChange(() => store.setState(initialise(store.setState, store.getState), true))
  return store
}

/** Taken before a request, it tells afterwards whether the answer is still for the user who asked. */
export function sameUserGuard(): () => boolean {
  const before = changes
  return () => changes === before
}

/** `createTurns` for the top of a module: what still waits when its user leaves fails, and is not sent for the next one. */
export function createUserTurns(): ReturnType<typeof createTurns> {
  const inTurn = createTurns()
  return (task) => {
    const isSameUser = sameUserGuard()
    return inTurn(async () => {
      if (!isSameUser()) throw new Error('The user has signed out')
      return task()
    })
  }
}

/** The keys are listed in the storage itself, because the tool that wrote one may not be loaded when its user leaves. */
const userKeysKey = 'parlora.user-keys.v1'
const userKeys = () => readLocalList(userKeysKey).filter((key) => typeof key === 'string')

/** A `writeLocal` for what the next user at this device must not find. */
export function writeUserLocal(key: string, value: string): boolean {
  const keys = userKeys()
  const isListed = keys.includes(key) || writeLocal(userKeysKey, JSON.stringify([...keys, key]))
  return isListed && writeLocal(key, value)
}

/** For signing in and out alone. */
export function announceUserChange(): void {
  for (const key of [...userKeys(), userKeysKey]) removeLocal(key)
  forgetUser(true)
}

/** For the windows beside the main one, which leave what lies on the device to it: it alone learns whether the same user is back. */
export function forgetUser(leavesDevice = false): void {
  changes++
  for (const listener of [...listeners]) {
    try {
      listener(leavesDevice)
    } catch (failure) {
      // The others must forget all the same.
      console.error('[user-change]', failure)
    }
  }
}
