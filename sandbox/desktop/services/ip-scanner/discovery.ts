/*
 * Plays the part of the office's devices that make themselves known, and finds a free address
 * among those in use. The discovery run fixes its list of heard devices at the start, emits one
 * description per device while the time passes, and returns the same descriptions at the end. The
 * address search reads the office anew at each call, so neither method leaves state behind for the
 * other.
 */
import { type ConnectedDevice, officeOf, officePrefix, prefixOf } from '../../../server/company/office'
import type { Desktop } from '../../process/desktop'
import { devicesInEarshot } from '../../process/local-network'

/** Cameras answer to ONVIF; whoever announces a service is heard too. */
const sourcesOf = ({ camera, announces }: ConnectedDevice) => [...(camera ? ['onvif'] : []), ...(announces ? ['mdns'] : [])]

function describe(device: ConnectedDevice) {
  const { ip, name, model, vendor, location, camera } = device
  return {
    ip,
    name,
    model,
    vendor,
    location,
    is_camera: camera !== undefined,
    off_subnet: prefixOf(ip) !== officePrefix,
    sources: sourcesOf(device),
    xaddrs: camera && [`http://${ip}/onvif/device_service`],
  }
}

export function createDiscovery(desktop: Desktop, emit: (event: string, payload?: unknown) => void, wait: (ms: number) => Promise<void>) {
  return {
    async discover(durationMs: number) {
      const heard = devicesInEarshot(desktop).filter((device) => sourcesOf(device).length > 0)
      for (const device of heard) {
        // One share more than there are devices leaves a pause after the last event: 3 devices in
        // 4000 ms are emitted at 1000, 2000 and 3000, and the result follows at 4000. With nothing
        // heard, the wait below takes the whole time.
        await wait(durationMs / (heard.length + 1))
        emit('device-found', describe(device))
      }
      await wait(durationMs / (heard.length + 1))
      return heard.map(describe)
    },

    /** The wanted end of the address when that is free. */
    suggestAddress(preferred = 200) {
      const taken = new Set(officeOf(desktop.world).map(({ ip }) => ip))
      // The wish comes first, then 200 to 249 in order, so the 250 that 'bridge-connect' takes is
      // not among the fallbacks.
      const ends = [preferred, ...Array.from({ length: 50 }, (_, place) => 200 + place)]
      const ip = ends.map((end) => `${officePrefix}.${end}`).find((address) => !taken.has(address))
      return ip ? { ok: true, ip, gateway: `${officePrefix}.1` } : { ok: false }
    },
  }
}
