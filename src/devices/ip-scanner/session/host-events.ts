import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { inBursts } from '~/foundation/async/pacing/bursts'
import { type ScanProgress, scannerEvents } from '../scanner-service'
import { mergeSharedChange } from '../sharing/change-feed'
import { pullSharedInventory } from '../sharing/pull'
import { recordSighting, storeHostname, storePorts } from '../store/database'
import type { OpenPort, ScannedHost } from '../store/records'
import { burstMs, type ScannerSession } from './scanner-session'

/** Follows what the host and the colleagues tell, until the returned function is called. */
export function subscribeScannerEvents(session: ScannerSession): () => void {
  const { context, change, setState, reportedHosts, resolvedNames } = session
  const logged = (what: string) => (failure: unknown) => context.log.warn(`${what} failed`, failure)

  function onHost(host: ScannedHost): void {
    const at = Date.now()
    recordSighting(host, at).catch(logged('host-found INSERT'))
    reportedHosts.set(host.ip, host)
    change({ kind: 'found', host, at })
  }
  function onHostname({ ip, hostname, source }: { ip: string; hostname: string; source: string }): void {
    // The title of a device's web page is no name.
    if (source === 'http-title-meta') return
    resolvedNames.set(ip, hostname)
    storeHostname(ip, hostname).catch(logged('hostname-resolved UPDATE'))
    change({ kind: 'named', ip, hostname, at: Date.now() })
  }
  function onPorts({ ip, ports }: { ip: string; ports: OpenPort[] }): void {
    storePorts(ip, ports).catch(logged('ports-found UPDATE'))
    change({ kind: 'ports', ip, ports })
  }

  const progress = inBursts<ScanProgress>(burstMs, (reports) => setState({ progress: reports.at(-1) }))

  const subscriptions = [
    scannerEvents.onProgress(progress.add),
    scannerEvents.onHost(onHost),
    scannerEvents.onHostname(onHostname),
    scannerEvents.onPorts(onPorts),
    context.storage.shared?.onChange((event) => void mergeSharedChange(session, event)),
    catchUpAfterReconnect(() => pullSharedInventory(session), api.onWelcome),
  ]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
