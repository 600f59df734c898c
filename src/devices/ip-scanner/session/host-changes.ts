import { byAddress, type DeviceRow, type OpenPort, type ScannedHost } from '../store/records'

/** What becomes known of a host, from the network or from the user. */
export type HostChange =
  | { kind: 'found'; host: ScannedHost; at: number }
  | { kind: 'named'; ip: string; hostname: string; at: number }
  | { kind: 'ports'; ip: string; ports: OpenPort[] }
  /** The row as it stands in the database. */
  | { kind: 'stored'; device: DeviceRow }

const newDevice = ({ ip, mac, hostname }: Pick<ScannedHost, 'ip' | 'mac' | 'hostname'>, at: number): DeviceRow => ({
  ip,
  mac: mac ?? null,
  hostname: hostname ?? null,
  note: '',
  monitored: 0,
  open_ports: null,
  first_seen: at,
  last_seen: at,
  created_by: null,
  last_updated_by: null,
  last_updated_at: null,
  shared_updated_at: null,
  subscribers: [],
  am_i_subscribed: false,
  was_mine: false,
})

/** Undefined for a change that concerns only devices that are known. */
function changedDevice(device: DeviceRow | undefined, change: HostChange): DeviceRow | undefined {
  switch (change.kind) {
    case 'found':
      return device ? { ...device, last_seen: change.at } : newDevice(change.host, change.at)
    case 'named':
      return device ? { ...device, hostname: change.hostname } : newDevice(change, change.at)
    case 'ports':
      return device && { ...device, open_ports: JSON.stringify(change.ports) }
    case 'stored':
      return change.device
  }
}

function addressOf(change: HostChange): string {
  if (change.kind === 'found') return change.host.ip
  return change.kind === 'stored' ? change.device.ip : change.ip
}

export type Devices = ReadonlyMap<string, DeviceRow>

export function changeDevices(devices: Devices, changes: readonly HostChange[]): Devices {
  if (changes.length === 0) return devices
  const changed = new Map(devices)
  for (const change of changes) {
    const device = changedDevice(changed.get(addressOf(change)), change)
    if (device) changed.set(device.ip, device)
  }
  return changed
}

/** The hosts of the running scan in the order of their addresses. Of two reports the first stays. */
export function changeLiveHosts(hosts: ScannedHost[], changes: readonly HostChange[]): ScannedHost[] {
  const changed = new Map(hosts.map((host) => [host.ip, host]))
  for (const change of changes) {
    const host = changed.get(addressOf(change))
    if (change.kind === 'found' && !host) changed.set(change.host.ip, change.host)
    if (change.kind === 'named' && host) changed.set(host.ip, { ...host, hostname: change.hostname })
  }
  const list = [...changed.values()]
  return changed.size > hosts.length ? list.sort(byAddress) : list
}
