import { useSyncExternalStore } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import { dismissToast, toast, updateToast } from '~/foundation/toast/toast'
import { ScenarioEngine } from './scenario-engine'

let engine: ScenarioEngine | undefined

/** The one engine of this window, which all its views follow. */
export function getScenarioEngine(): ScenarioEngine {
  engine ??= new ScenarioEngine({
    ssh: api.ssh,
    app: { getState: useAppStore.getState, setCurrentPlugin: (id) => useAppStore.getState().setCurrentPlugin(id) },
    toast: { show: toast, update: updateToast, dismiss: dismissToast },
  })
  return engine
}

export function useScenarioEngine() {
  const shared = getScenarioEngine()
  return { engine: shared, snapshot: useSyncExternalStore(shared.subscribe, shared.getSnapshot) }
}
