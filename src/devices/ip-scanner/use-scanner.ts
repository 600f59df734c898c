import { useEffect, useState, useSyncExternalStore } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { subscribeScannerEvents } from './session/host-events'
import { catchUpWithNetwork, initScannerStore } from './session/opening'
import { createScannerSession } from './session/scanner-session'

/** An opening of the scanner: first what this machine remembers, then what the network and the colleagues tell. */
export function useScanner(context: PluginContext) {
  const [session] = useState(() => createScannerSession(context))
  const state = useSyncExternalStore(session.subscribe, session.getState)
  useEffect(() => subscribeScannerEvents(session), [session])
  const load = useLoad('inventory', () => initScannerStore(session), { onLoaded: () => void catchUpWithNetwork(session) })
  return { session, state, load }
}
