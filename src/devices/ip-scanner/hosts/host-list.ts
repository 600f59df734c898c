import type { Devices } from '../session/host-changes'
import type { ScanSelection } from '../session/scanner-session'
import { type DeviceRow, hostsOf, type ScannedHost, type ScanRecord } from '../store/records'

export interface ListedHost {
  host: ScannedHost
  device: DeviceRow | undefined
  /** The scan before did not find it. */
  isNew: boolean
}

/** The hosts that were not found by the scan before this one, whatever that scanned; none for the first scan of all. */
export function newHostsOf(scans: ScanRecord[], selection: ScanSelection): Set<string> {
  const place = scans.findIndex(({ id }) => id === selection)
  const scan = scans[place]
  const before = scans[place + 1]
  if (!scan || !before) return new Set()
  const known = new Set(hostsOf(before).map(({ ip }) => ip))
  // A scan always holds hosts, so one without any can't be read, and tells nothing.
  return new Set(known.size > 0 ? hostsOf(scan).flatMap(({ ip }) => (known.has(ip) ? [] : [ip])) : [])
}

export const listHosts = (hosts: ScannedHost[], devices: Devices, newHosts: Set<string>): ListedHost[] =>
  hosts.map((host) => ({ host, device: devices.get(host.ip), isNew: newHosts.has(host.ip) }))

/** The device's name may have come after the scan. */
export const hostnameOf = ({ host, device }: Pick<ListedHost, 'host' | 'device'>) => device?.hostname ?? host.hostname
export const macOf = ({ host, device }: Pick<ListedHost, 'host' | 'device'>) => device?.mac ?? host.mac

export const hostFilters = {
  all: () => true,
  alive: ({ host }: ListedHost) => host.alive,
  new: ({ isNew }: ListedHost) => isNew,
  noted: ({ device }: ListedHost) => Boolean(device?.note.trim()),
}
export type HostFilter = keyof typeof hostFilters

/** Whether one of the texts contains what was searched for. */
export function isFound(search: string, texts: readonly (string | null | undefined)[]): boolean {
  const wanted = search.trim().toLowerCase()
  return !wanted || texts.some((text) => text?.toLowerCase().includes(wanted))
}

export const filterHosts = (hosts: ListedHost[], filter: HostFilter, search: string): ListedHost[] =>
  hosts
    .filter(hostFilters[filter])
    .filter((listed) => isFound(search, [listed.host.ip, hostnameOf(listed), macOf(listed), listed.device?.note]))
