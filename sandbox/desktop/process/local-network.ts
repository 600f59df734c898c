import { type ConnectedDevice, deviceAt, officeOf, officePrefix, prefixOf } from '../../server/company/office'
import type { Desktop } from './desktop'

/** The ranges in which each machine has a temporary second address. */
const secondAddresses = new WeakMap<Desktop, Set<string>>()

export function secondAddressesOf(desktop: Desktop): Set<string> {
  const addresses = secondAddresses.get(desktop) ?? new Set()
  secondAddresses.set(desktop, addresses)
  return addresses
}

/** Every machine is in the office, so that it reaches another range only with a second address there. */
export function isInReach(desktop: Desktop, ip: string): boolean {
  return [officePrefix, ...[...secondAddressesOf(desktop)].map(prefixOf)].includes(prefixOf(ip))
}

/** The device that answers at the address, as far as this machine reaches it. */
export function reachDevice(desktop: Desktop, ip: string): ConnectedDevice | undefined {
  return isInReach(desktop, ip) ? deviceAt(desktop.world, ip) : undefined
}

/** Multicast reaches whatever is plugged in, also in other ranges. */
export const devicesInEarshot = (desktop: Desktop) => officeOf(desktop.world).filter(({ isOn }) => isOn)
