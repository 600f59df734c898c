import { randomBytes, randomUUID } from 'node:crypto'
import type { World } from './world/world'

/** A browser profile or app that somebody signed in with. */
export interface Device {
  id: string
  token: string
  owner: string
  key: string
  platform: string
  name: string
  appVersion: string
  lastSeenAt: number
}

export interface Devices {
  /** The same device registering again keeps its id and gets a new token. */
  register(device: Pick<Device, 'owner' | 'key' | 'platform' | 'name' | 'appVersion'>): Device
  byToken(token: string): Device | undefined
  ofPerson(tag: string): Device[]
  /** Makes the tokens of a person invalid, as after a long absence. */
  expire(tag: string): void
}

export function createDevices(world: World): Devices {
  const devices = new Map<string, Device>()
  const ofPerson = (tag: string) => [...devices.values()].filter((device) => device.owner === tag)
  return {
    register(given) {
      const before = ofPerson(given.owner).find((device) => device.key === given.key)
      if (before) devices.delete(before.token)
      const device = { ...given, id: before?.id ?? randomUUID(), token: randomBytes(24).toString('base64url'), lastSeenAt: world.now() }
      devices.set(device.token, device)
      return device
    },
    byToken(token) {
      const device = devices.get(token)
      if (!device) return undefined
      device.lastSeenAt = world.now()
      const owner = world.people.get(device.owner)
      if (owner) owner.lastSeenAt = device.lastSeenAt
      return device
    },
    ofPerson,
    expire(tag) {
      for (const device of ofPerson(tag)) devices.delete(device.token)
    },
  }
}
