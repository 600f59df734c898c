/*
 * Works out what a list of the shared inventory needs from the devices in memory: which ones are
 * shared, whose tags they carry, and which match a chosen author and a search text. Nothing is
 * stored, and the map passed in stays as it is.
 */
import { isFound } from '../hosts/host-list'
import type { Devices } from '../session/host-changes'
import type { DeviceRow } from '../store/records'

/** The last changed first. */
export const sharedDevicesOf = (devices: Devices): DeviceRow[] =>
  [...devices.values()]
    .filter(({ shared_updated_at }) => shared_updated_at)
    .sort((a, b) => (b.last_updated_at ?? 0) - (a.last_updated_at ?? 0))

const isBy = ({ created_by, last_updated_by }: DeviceRow, author: string) => author === created_by || author === last_updated_by

interface Author {
  tag: string
  /** Of how many devices they are the author or the last writer. */
  count: number
}

export function authorsOf(devices: DeviceRow[]): Author[] {
  const tags = new Set(devices.flatMap(({ created_by, last_updated_by }) => [created_by, last_updated_by].filter((tag) => tag !== null)))
  // Someone who both created and last wrote a device counts once for it. With different people in
  // the two columns it counts for both, so the counts can add up to more than the number of
  // devices.
  return [...tags].map((tag) => ({ tag, count: devices.filter((device) => isBy(device, tag)).length }))
}

export const filterShared = (devices: DeviceRow[], author: string | null, search: string): DeviceRow[] =>
  devices
    .filter((device) => author === null || isBy(device, author))
    .filter(({ ip, hostname, mac, note, created_by, last_updated_by }) =>
      isFound(search, [ip, hostname, mac, note, created_by, last_updated_by]),
    )
