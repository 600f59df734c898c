import { pause } from '~/foundation/async/pacing/pause'
import { sameUserGuard } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { scannerService } from '../scanner-service'
import { database, recordSighting } from '../store/database'
import { byAddress, type ScannedHost } from '../store/records'
import type { ScannerSession } from './scanner-session'

/** How many addresses a scan asks. */
const addressCount = 254

/** Names that are known by then still get into the stored scan. */
const lateNamesMs = 12_000

/** The first three numbers, also of an address or a whole subnet: "192.168.1.0/24". */
export const subnetPrefixOf = (typed: string): string => typed.trim().replace(/^((\d+\.){2}\d+)(\.\d*)?(\s*\/\s*24)?$/, '$1')

const withNames = (hosts: ScannedHost[], names: ReadonlyMap<string, string>): ScannedHost[] =>
  hosts.map((host) => ({ ...host, hostname: names.get(host.ip) ?? host.hostname }))

async function recordHosts({ context }: ScannerSession, hosts: ScannedHost[]): Promise<void> {
  const now = Date.now()
  const record = (host: ScannedHost) =>
    recordSighting(host, now).catch((failure) => context.log.warn(`device upsert failed for ${host.ip}`, failure))
  await Promise.all(hosts.map(record))
}

async function addLateNames(session: ScannerSession, id: number, hosts: ScannedHost[]): Promise<void> {
  const { context, resolvedNames, setState } = session
  const isSameUser = sameUserGuard()
  await pause(lateNamesMs)
  if (!isSameUser()) return
  try {
    const named = withNames(hosts, resolvedNames)
    const raw = JSON.stringify(named)
    await database.update('scans', id, { raw })
    setState(({ scans }) => ({ scans: scans.map((scan) => (scan.id === id ? { ...scan, raw } : scan)) }))
    const count = named.filter(({ hostname }) => hostname).length
    context.log.info(`scans #${id} raw enriched with ${count}/${named.length} hostnames`)
  } catch (failure) {
    context.log.warn('scans raw enrich failed', failure)
  }
}

async function storeScan(session: ScannerSession, prefix: string, started_at: number, hosts: ScannedHost[]): Promise<void> {
  const { context, resolvedNames, setState, flush, loadInventory } = session
  const completed_at = Date.now()
  const named = withNames(hosts, resolvedNames)
  try {
    const scan = { prefix, started_at, completed_at, host_count: named.length, raw: JSON.stringify(named) }
    const { lastInsertRowid } = await database.insert('scans', scan)
    if (lastInsertRowid === undefined) throw new Error('the new scan has no id')
    // Some hosts give a bigint.
    const id = Number(lastInsertRowid)
    flush()
    setState({ liveHosts: named })
    await loadInventory()
    // Whoever looks at an earlier scan by now is not taken away from it.
    setState(({ selection }) => ({ selection: selection === 'new' ? id : selection }))
    void addLateNames(session, id, hosts)
  } catch (failure) {
    context.log.error('scans INSERT failed', failure)
  }
}

async function askForHosts({ context }: ScannerSession, prefix: string): Promise<{ hosts: ScannedHost[]; failure?: unknown }> {
  try {
    return { hosts: await scannerService.scan(prefix) }
  } catch (failure) {
    context.log.warn('scan partially failed', failure)
    return { hosts: [], failure }
  }
}

async function scan(session: ScannerSession, prefix: string): Promise<void> {
  const { context, reportedHosts } = session
  const started_at = Date.now()
  const isSameUser = sameUserGuard()
  const { hosts: answered, failure } = await askForHosts(session, prefix)
  if (!isSameUser()) return
  // What was reported one by one has been recorded one by one.
  const hosts = answered.length > 0 ? answered : [...reportedHosts.values()].sort(byAddress)
  if (answered.length > 0) await recordHosts(session, answered)
  if (hosts.length > 0) await storeScan(session, prefix, started_at, hosts)
  if (failure === undefined) return
  const reason = errorMessage(failure)
  if (hosts.length > 0) context.notify(`스캔 중 일부 오류 — ${hosts.length}건만 저장됨 (${reason})`, 'info')
  else context.notify(`스캔 실패: ${reason}`, 'error')
}

export async function runScan(session: ScannerSession): Promise<void> {
  const { getState, setState, flush, reportedHosts } = session
  const prefix = subnetPrefixOf(getState().prefix)
  if (!prefix || getState().isScanning) return
  flush()
  reportedHosts.clear()
  setState({ isScanning: true, progress: { done: 0, total: addressCount }, liveHosts: [] })
  try {
    await scan(session, prefix)
  } finally {
    setState({ isScanning: false })
  }
}

export async function deleteScan({ getState, setState, loadInventory }: ScannerSession, id: number): Promise<void> {
  await database.remove('scans', id)
  await loadInventory()
  if (getState().selection === id) setState({ selection: 'new' })
}
