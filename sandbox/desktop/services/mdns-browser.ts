/*
 * Turns the announcements of the devices in earshot into a flat list, one entry per service and
 * not per device, and plays it out over the requested time. The list is taken once at the start;
 * each entry is emitted after its wait, and the same list is the result.
 */
import type { Desktop, Service } from '../process/desktop'
import { devicesInEarshot } from '../process/local-network'

/** What the office's devices announce, heard one after the other. */
export function service(desktop: Desktop, emit: (event: string, payload?: unknown) => void): Service {
  const { world } = desktop
  const servicesHeard = () =>
    devicesInEarshot(desktop).flatMap(({ ip, hostname, announces = [] }) =>
      announces.map(({ type, label, port, txt }) => ({
        name: `${label}.${type}.local`,
        type,
        host: hostname && `${hostname.split('.')[0]}.local`,
        port,
        ipv4: ip,
        txt,
      })),
    )
  return {
    async discover({ duration_ms }: { duration_ms: number }) {
      const heard = servicesHeard()
      for (const found of heard) {
        // 4 services in 2000 ms come at 500, 1000, 1500 and 2000. An empty list skips the loop and
        // returns at once.
        await new Promise<void>((resolve) => world.at(world.now() + duration_ms / heard.length, resolve))
        emit('found', found)
      }
      return heard
    },
  }
}
