import {
  fieldsOf,
  jsonOf,
  listOf,
  numberOf,
  numberOrNull,
  optional,
  type Read,
  type Reader,
  recordOf,
  textOf,
  textOrNull,
} from '~/platform/bridge/json-fields'

export const readScannedHost = recordOf({
  ip: textOf,
  mac: optional(textOf),
  hostname: optional(textOf),
  /** It answered. */
  alive: false,
  rtt_ms: optional(numberOf),
})
/** One host as a scan reports it. */
export type ScannedHost = Read<typeof readScannedHost>

export interface OpenPort {
  port: number
  /** Empty when unknown. */
  service: string
}

/** A port with the service behind it, or its bare number. */
export const readOpenPort: Reader<OpenPort> = (value) => {
  const port = numberOf(value) ?? numberOf(fieldsOf(value).port)
  return port === undefined ? undefined : { port, service: textOf(fieldsOf(value).service) ?? '' }
}

/** The ports of a stored list, in ascending order. */
export const parseOpenPorts = (stored: string | null | undefined): OpenPort[] =>
  jsonOf(listOf(readOpenPort))(stored).sort((a, b) => a.port - b.port)

export const readSubscribers = listOf(textOf)

export const readDeviceRow = recordOf({
  ip: textOf,
  mac: textOrNull,
  hostname: textOrNull,
  note: '',
  /** 0 or 1. Nothing here sets it; it travels with the shared device. */
  monitored: 0,
  /** A list as JSON, which is shared as it stands. */
  open_ports: textOrNull,
  first_seen: 0,
  last_seen: 0,
  /** Who first shared the device, and who wrote it last. */
  created_by: textOrNull,
  last_updated_by: textOrNull,
  last_updated_at: numberOrNull,
  /** The version that the shared store gave it. A device that has one is in the shared inventory. */
  shared_updated_at: textOrNull,
  subscribers: jsonOf(readSubscribers),
  /** The user's own changes go on to the shared inventory. */
  am_i_subscribed: false,
  /** The user has subscribed to it at some time. */
  was_mine: false,
})
/** An address that was ever seen or shared, with all that is known of it. */
export type DeviceRow = Read<typeof readDeviceRow>

/** What the user writes of such a device stays with them until they share it again themselves. */
export const hasWithdrawn = (device: DeviceRow | undefined): boolean => Boolean(device?.was_mine && !device.am_i_subscribed)

export const readScanRecord = recordOf({
  id: numberOf,
  /** The first three numbers of the scanned addresses. */
  prefix: '',
  started_at: 0,
  completed_at: 0,
  host_count: 0,
  /** Its hosts as JSON. There can be hundreds of scans, so each is read when it is shown. */
  raw: '',
})
export type ScanRecord = Read<typeof readScanRecord>

export const hostsOf = ({ raw }: ScanRecord): ScannedHost[] => jsonOf(listOf(readScannedHost))(raw)

/** The address as one number, for sorting; 0 for what has no four parts. */
function ipv4ToNumber(ip: string): number {
  const parts = ip.split('.')
  return parts.length === 4 ? parts.reduce((sum, part) => sum * 256 + Number(part), 0) : 0
}

export const byAddress = (a: { ip: string }, b: { ip: string }) => ipv4ToNumber(a.ip) - ipv4ToNumber(b.ip)
