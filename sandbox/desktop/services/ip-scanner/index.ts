import { officePrefix } from '../../../server/company/office'
import type { Desktop, Service } from '../../process/desktop'
import { secondAddressesOf } from '../../process/local-network'
import { createDiscovery } from './discovery'
import { createPinger } from './pinging'
import { createScanner } from './scanning'

/** A device's port answers, and to a second address of this machine, only the administrator can say yes: both take a while. */
const portScanMs = 700
const administratorMs = 600

/** What a host with access to the network would do, on the devices of the fictional office. Nothing leaves this machine. */
export function service(desktop: Desktop, emit: (event: string, payload?: unknown) => void): Service {
  const { world } = desktop
  const wait = (ms: number) => new Promise<void>((resolve) => world.at(world.now() + ms, resolve))
  const scanner = createScanner(desktop, emit, wait)
  const pinger = createPinger(desktop, emit)
  const discovery = createDiscovery(desktop, emit, wait)

  return {
    scan: ({ prefix }: { prefix: string }) => scanner.scan(prefix),
    async 'port-scan'({ ip }: { ip: string }) {
      await wait(portScanMs)
      return scanner.portsOf(ip)
    },
    'detect-subnet': () => officePrefix,

    ping: (request: { host: string; count: number; intervalMs: number }) => pinger.ping(request),
    'ping-stop': () => pinger.stop(),

    'discover-devices': ({ duration_ms }: { duration_ms: number }) => discovery.discover(duration_ms),
    async 'bridge-connect'({ device_ip }: { device_ip: string }) {
      await wait(administratorMs)
      const alias_ip = device_ip.replace(/\d+$/, '250')
      secondAddressesOf(desktop).add(alias_ip)
      return { ok: true, alias_ip, iface: 'en0' }
    },
    async 'bridge-disconnect'({ alias_ip }: { alias_ip: string }) {
      await wait(administratorMs)
      secondAddressesOf(desktop).delete(alias_ip)
    },
    'suggest-camera-ip': ({ prefer_octet }: { prefer_octet?: number }) => discovery.suggestAddress(prefer_octet),
  }
}
