/*
 * Keeps one engine for the window, made when a view first asks for it, and connects it to the app
 * store, toasts and the host's ssh. Views follow its snapshot through `useScenarioEngine`.
 */
import { useSyncExternalStore } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import { onUserChange } from '~/foundation/store/user-change'
import { dismissToast, toast, updateToast } from '~/foundation/toast/toast'
import { keepViewsInPlace } from '~/foundation/window/app-window'
import { hostPart } from '~/platform/bridge/host-part'
import { isLeading } from '../snapshot'
import { ScenarioEngine } from './scenario-engine'

let engine: ScenarioEngine | undefined
// Dismisses the run when the user changes. If no view has asked for an engine yet, none is made.
onUserChange(() => engine?.reset())

/** The one engine of this window, which all its views follow. */
function getScenarioEngine(): ScenarioEngine {
  engine ??= createWindowEngine()
  return engine
}

function createWindowEngine(): ScenarioEngine {
  const created = new ScenarioEngine({
    // A getter, so the host part is looked up when a context is built, not when the engine is.
    get ssh() {
      return hostPart('ssh')
    },
    app: { getState: useAppStore.getState, setCurrentPlugin: (id) => useAppStore.getState().setCurrentPlugin(id) },
    toast: { show: toast, update: updateToast, dismiss: dismissToast },
  })
  created.subscribe(() => keepViewsInPlace(isLeading(created.getSnapshot())))
  return created
}

export function useScenarioEngine() {
  const shared = getScenarioEngine()
  return { engine: shared, snapshot: useSyncExternalStore(shared.subscribe, shared.getSnapshot) }
}
