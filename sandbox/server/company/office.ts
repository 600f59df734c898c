import { type OfficeDevice, officeDevices } from '../../people/seeds/office-devices'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'

/** The first three numbers of every address in the office. */
export const officePrefix = '192.0.2'

export const prefixOf = (ip: string) => ip.split('.').slice(0, 3).join('.')

export interface ConnectedDevice extends OfficeDevice {
  isOn: boolean
}

/** The devices of the company's office, with their present addresses. All that asks the network goes by this one list. */
export const officeOf = perWorld((): ConnectedDevice[] => officeDevices.map((device) => ({ ...device, isOn: !device.comesLater })))

export const deviceAt = (world: World, ip: string) => officeOf(world).find((device) => device.isOn && device.ip === ip)

/** Gives the device another address. It keeps its own where that is none of a device, or somebody else's. */
export function moveDevice(world: World, device: ConnectedDevice, ip: string): boolean {
  const numbers = ip.split('.').map(Number)
  const isAddress =
    numbers.length === 4 && numbers.every((number) => number >= 0 && number <= 255) && numbers[3] !== 0 && numbers[3] !== 255
  if (!isAddress || officeOf(world).some((other) => other !== device && other.ip === ip)) return false
  device.ip = ip
  return true
}
