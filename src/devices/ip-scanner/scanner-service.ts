import {
  fieldsOf,
  listOf,
  numberOf,
  optional,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
} from '~/platform/bridge/json-fields'
import { readOpenPort, readScannedHost } from './store/records'

const call = (method: string, request?: object) => api.plugin.service('ip-scanner', method, request)

const readProgress = recordOrDefaults({ done: 0, total: 0 })
export type ScanProgress = Read<typeof readProgress>

const readPingResult = recordOrDefaults({ sent: 0, received: 0, avg: optional(numberOf), min: optional(numberOf), max: optional(numberOf) })
export type PingResult = Read<typeof readPingResult>

const readPingTick = recordOf({ seq: numberOf, alive: false, rtt_ms: optional(numberOf) })
export type PingTick = Read<typeof readPingTick>

const readDiscoveredDevice = recordOf({
  ip: textOf,
  name: optional(textOf),
  model: optional(textOf),
  vendor: optional(textOf),
  location: optional(textOf),
  is_camera: false,
  /** Its address is none of this machine's network. */
  off_subnet: false,
  /** By what it was heard, such as ONVIF. */
  sources: listOf(textOf),
  xaddrs: listOf(textOf),
})
export type DiscoveredDevice = Read<typeof readDiscoveredDevice>

const readConnection = recordOrDefaults({ ok: false, alias_ip: textOrNull, iface: '', error: '' })
const readSuggestion = recordOrDefaults({ ok: false, ip: '', gateway: '' })

/** The desktop host's work in the local network. */
export const scannerService = {
  scan: async (prefix: string) => listOf(readScannedHost)(await call('scan', { prefix })),
  scanPorts: async (ip: string) => listOf(readOpenPort)(await call('port-scan', { ip })),
  /** The first three numbers of this machine's network; nothing when it has none. */
  detectSubnet: async () => textOf(await call('detect-subnet')),

  /** Answers when the series has ended, also by `stopPing`. */
  ping: async (host: string, count: number, intervalMs: number) => readPingResult(await call('ping', { host, count, intervalMs })),
  stopPing: () => call('ping-stop'),

  /** Nothing when the host has only told of devices by events. */
  async discoverDevices(duration_ms: number): Promise<DiscoveredDevice[] | undefined> {
    const answer = await call('discover-devices', { duration_ms })
    return Array.isArray(answer) ? listOf(readDiscoveredDevice)(answer) : undefined
  },
  /** Gives this machine a second address from the device's range. The system asks for an administrator. */
  connectDevice: async (device_ip: string) => readConnection(await call('bridge-connect', { device_ip })),
  disconnectDevice: (alias_ip: string, iface: string) => call('bridge-disconnect', { alias_ip, iface }),
  /** An address that is free in this network, if possible with the given end. */
  suggestAddress: async (prefer_octet: number | undefined) => readSuggestion(await call('suggest-camera-ip', { prefer_octet })),
}

const onEvent = <T>(event: string, read: (payload: unknown) => T | undefined) => {
  return (listener: (payload: T) => void) =>
    api.plugin.onEvent('ip-scanner', event, (payload) => {
      const known = read(payload)
      if (known !== undefined) listener(known)
    })
}

/** They come during a scan, a ping or a search, whoever began it, and names also long after. */
export const scannerEvents = {
  onProgress: onEvent('scan-progress', readProgress),
  onHost: onEvent('host-found', readScannedHost),
  onHostname: onEvent('hostname-resolved', recordOf({ ip: textOf, hostname: textOf, source: '' })),
  onPorts: onEvent('ports-found', (payload) => {
    const ip = textOf(fieldsOf(payload).ip)
    return ip ? { ip, ports: listOf(readOpenPort)(fieldsOf(payload).open_ports) } : undefined
  }),
  onPingTick: onEvent('ping-tick', readPingTick),
  onDevice: onEvent('device-found', readDiscoveredDevice),
}
