/*
 * Plays a scan of the 254 host addresses behind one prefix, on the wait function it is given. Each
 * address is asked in turn; a device that answers is reported by events at once and collected for
 * the final result, and progress is emitted either way. Names can follow later than the rest, even
 * after the scan has returned. The port lookup is shared with callers that ask about a single
 * address.
 */
import { type ConnectedDevice, officeOf } from '../../../server/company/office'
import type { Desktop } from '../../process/desktop'
import { reachDevice } from '../../process/local-network'

const serviceNames: Record<number, string> = {
  22: 'ssh',
  53: 'dns',
  80: 'http',
  443: 'https',
  445: 'smb',
  515: 'printer',
  554: 'rtsp',
  631: 'ipp',
  5432: 'postgresql',
  7000: 'airplay',
  8009: 'googlecast',
  8080: 'http-alt',
  8443: 'https-alt',
  9100: 'jetdirect',
}

/**
 * 1 to 254, since 0 and 255 are the network and broadcast addresses of such a range.
 */
const addresses = Array.from({ length: 254 }, (_, place) => place + 1)
const scanMs = 3000
/** Some names are only heard when a device speaks up by itself. */
const lateNameMs = 4000

const hostOf = ({ ip, mac, rtt }: ConnectedDevice) => ({ ip, mac, alive: rtt !== undefined, rtt_ms: rtt })

export function createScanner(desktop: Desktop, emit: (event: string, payload?: unknown) => void, wait: (ms: number) => Promise<void>) {
  const { world } = desktop

  function report(device: ConnectedDevice): void {
    const { ip, hostname, namedBy: source, ports } = device
    emit('host-found', hostOf(device))
    if (ports.length > 0) emit('ports-found', { ip, open_ports: portsOf(ip) })
    if (!hostname) return
    const isLate = source === 'netbios' || source === 'http-title-meta'
    // Not awaited by the scan: a late name of a device found at 1500 ms arrives at 5500, though
    // the scan itself is over after about 3000.
    world.at(world.now() + (isLate ? lateNameMs : 0), () => emit('hostname-resolved', { ip, hostname, source }))
  }

  // An address that nothing answers at gives an empty list, and a port without an entry in
  // serviceNames gives an empty service name.
  const portsOf = (ip: string) => (reachDevice(desktop, ip)?.ports ?? []).map((port) => ({ port, service: serviceNames[port] ?? '' }))

  return {
    portsOf,
    async scan(prefix: string) {
      const found: ConnectedDevice[] = []
      for (const address of addresses) {
        await wait(scanMs / addresses.length)
        const device = reachDevice(desktop, `${prefix}.${address}`)
        if (device) {
          found.push(device)
          report(device)
        }
        emit('scan-progress', { done: address, total: addresses.length })
      }
      // Comes after the loop, so what this scan has found does not change by it.
      for (const device of officeOf(world)) device.isOn = true
      return found.map(hostOf)
    },
  }
}
