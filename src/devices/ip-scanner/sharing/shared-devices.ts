import { fieldsOf, numberOf, orElse, type Read, recordOf, textOf, textOrNull } from '~/platform/bridge/json-fields'
import { type DeviceRow, readSubscribers } from '../store/records'

const keyPrefix = 'device:'

export const sharedKeyOf = (ip: string): string => keyPrefix + ip

/** The device's address; null for a key of something else. */
export const addressOfKey = (key: unknown): string | null =>
  (typeof key === 'string' && key.startsWith(keyPrefix) && key.slice(keyPrefix.length)) || null

/** The note in a shared value of any version. */
export const sharedNoteOf = (value: unknown): string => textOf(fieldsOf(value).note) ?? ''

const readSharedValue = recordOf({
  ip: textOf,
  mac: textOrNull,
  hostname: textOrNull,
  note: '',
  monitored: orElse(numberOf, 0),
  open_ports: textOrNull,
})
/** What colleagues get to know of a device. */
type SharedDeviceValue = Read<typeof readSharedValue>

export const sharedValueOf = ({ ip, mac, hostname, note, monitored, open_ports }: DeviceRow): SharedDeviceValue => ({
  ip,
  mac,
  hostname,
  note,
  monitored,
  open_ports,
})

/** An entry of the shared store, or an event about one, which has the same fields. */
export const readSharedDevice = recordOf({
  key: textOf,
  value: readSharedValue,
  created_by: textOrNull,
  last_updated_by: textOrNull,
  updated_at: textOrNull,
  subscribers: readSubscribers,
})
export type SharedDevice = Read<typeof readSharedDevice>
