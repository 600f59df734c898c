import { inBursts } from '~/foundation/async/pacing/bursts'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import type { PluginContext } from '~/foundation/plugins/context'
import { createSelectorStore } from '~/foundation/store/selector-store'
import type { ScanProgress } from '../scanner-service'
import { createDeviceTurns } from '../sharing/device-turns'
import type { SharedDevice } from '../sharing/shared-devices'
import { listDevices, listScans } from '../store/database'
import type { ScannedHost, ScanRecord } from '../store/records'
import { changeDevices, changeLiveHosts, type Devices, type HostChange } from './host-changes'

/** A new scan, or the id of a stored one. */
export type ScanSelection = 'new' | number

export interface ScannerState {
  /** Newest first. */
  scans: ScanRecord[]
  selection: ScanSelection
  /** Every device that was ever seen or shared, by address. */
  devices: Devices
  /** As it stands in the field. */
  prefix: string
  isScanning: boolean
  progress: ScanProgress
  /** The hosts of the running or latest scan. */
  liveHosts: ScannedHost[]
  /** The user wants to share a device that a colleague shares already. */
  conflict: { ip: string; existing: SharedDevice } | null
}

/** A scan tells of hundreds of hosts within seconds; nobody sees more than a few changes a second. */
export const burstMs = 100

export type MyTag = string | null

export type ScannerSession = ReturnType<typeof createScannerSession>

/** One opening of the scanner. The operations beside this file work on it, and report their own failures. */
export function createScannerSession(context: PluginContext) {
  const store = createSelectorStore<ScannerState>(() => ({
    scans: [],
    selection: 'new',
    devices: new Map(),
    prefix: '',
    isScanning: false,
    progress: { done: 0, total: 0 },
    liveHosts: [],
    conflict: null,
  }))
  /** What came while the rows were being read: they may lack it. */
  let sinceReading: HostChange[] = []

  const changes = inBursts<HostChange>(burstMs, (burst) =>
    store.setState(({ devices, liveHosts }) => ({
      devices: changeDevices(devices, burst),
      liveHosts: changeLiveHosts(liveHosts, burst),
    })),
  )

  return {
    context,
    getState: store.getState,
    setState: store.setState,
    subscribe: store.subscribe,
    /** The user's tag, null while it can't be read: what is theirs then stays as it was known. */
    get myTag(): Promise<MyTag> {
      return api.getSettings().then(
        ({ user_tag }) => user_tag || null,
        () => null,
      )
    },
    /** The latest report of each host since the scan began. */
    reportedHosts: new Map<string, ScannedHost>(),
    /** Names come late, also for hosts of an earlier scan. */
    resolvedNames: new Map<string, string>(),

    /** Shows what the database has already, or is about to get. */
    change(change: HostChange): void {
      sinceReading.push(change)
      changes.add(change)
    },
    /** Shows at once what still waits. */
    flush: () => changes.flush(),
    inTurn: createDeviceTurns(),

    loadInventory: oneAtATime(async () => {
      changes.flush()
      sinceReading = []
      const [rows, scans] = await Promise.all([listDevices(), listScans()])
      const devices = changeDevices(new Map(rows.map((row) => [row.ip, row])), sinceReading)
      store.setState({ devices, scans })
    }),
  }
}
