/*
 * Stands in for the browser's Bluetooth objects, with the radio itself played in the host's
 * process. Requests go out through `radio` and come back as device objects kept in `devices`;
 * notifications and lost links arrive by device id and become DOM events on those same objects. A
 * page must connect through `gatt` and start notifications before it hears anything useful.
 */
import { fromBase64 } from '~/foundation/files/base64'
import type { Subscribe } from '~/platform/bridge/events'
import { inProcess } from '../../page/process'
import type { DeviceName, Radio } from './process'

interface RadioEvents {
  onNotification: Subscribe<{ id: string; frame: string }>
  onDisconnected: Subscribe<string>
}

const radio = inProcess<Radio & RadioEvents>('bluetooth.radio')

/** What crosses from the process is a text; the browser's own failures have a name too. */
async function asked<Result>(answer: Promise<Result>): Promise<Result> {
  try {
    return await answer
  } catch (failure) {
    // "Error: NotFoundError: No device" gives the name NotFoundError and the text "No device"; the
    // leading "Error" does not match, as `\w+` needs a character before it. Without a match the
    // whole text is kept under the default name.
    const [, name, text] = String(failure).match(/(\w+Error): (.*)$/) ?? []
    throw new DOMException(text ?? String(failure), name)
  }
}

const base64Of = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

class PlayedCharacteristic extends EventTarget {
  readonly uuid: string
  readonly properties: { read: boolean; writeWithoutResponse: boolean; notify: boolean }
  value: DataView | undefined
  isNotifying = false
  readonly #deviceId: string

  constructor(deviceId: string, uuid: string, canTalk: boolean) {
    super()
    this.#deviceId = deviceId
    this.uuid = uuid
    this.properties = { read: true, writeWithoutResponse: canTalk, notify: canTalk }
  }

  async startNotifications() {
    this.isNotifying = true
    return this
  }

  async writeValueWithoutResponse(value: Uint8Array) {
    await asked(radio.write(this.#deviceId, base64Of(value)))
  }

  hear(frame: string) {
    // A frame names only its device and is offered to each characteristic, so this flag decides
    // who hears it. Frames that come before `startNotifications` are dropped, not stored.
    if (!this.isNotifying) return
    this.value = new DataView(fromBase64(frame).buffer)
    this.dispatchEvent(new Event('characteristicvaluechanged'))
  }
}

class PlayedDevice extends EventTarget {
  readonly id: string
  readonly name: string | undefined
  readonly characteristics: PlayedCharacteristic[]
  readonly gatt: object
  isConnected = false

  constructor({ id, name }: DeviceName) {
    super()
    this.id = id
    // An empty name becomes undefined, so a page can tell that the device has none.
    this.name = name || undefined
    this.characteristics = [
      new PlayedCharacteristic(id, 'be8d0001-7a1c-4f3e-9a55-0f6a3f1b2c4d', false),
      new PlayedCharacteristic(id, 'be8d0002-7a1c-4f3e-9a55-0f6a3f1b2c4d', true),
    ]
    const device = this
    this.gatt = {
      device,
      get connected() {
        return device.isConnected
      },
      async connect() {
        if (!device.isConnected) await asked(radio.connect(id))
        device.isConnected = true
        return device.gatt
      },
      disconnect() {
        // The link ends here before the process is told. If `onDisconnected` reports it later,
        // `endLink` finds it closed and sends no second event.
        device.endLink()
        void radio.disconnect(id)
      },
      getPrimaryService: async () => ({ getCharacteristics: async () => device.characteristics }),
    }
  }

  endLink() {
    if (!this.isConnected) return
    this.isConnected = false
    // A new connection starts silent: the page has to call `startNotifications` again.
    for (const characteristic of this.characteristics) characteristic.isNotifying = false
    this.dispatchEvent(new Event('gattserverdisconnected'))
  }

  async forget() {
    this.endLink()
    devices.delete(this.id)
    await radio.forget(this.id)
  }
}

/** A page sees each device as one object. */
const devices = new Map<string, PlayedDevice>()

function deviceOf(named: DeviceName): PlayedDevice {
  // A known id returns the object the page already holds, with its listeners and connection state;
  // a new one would receive the events in its place.
  const device = devices.get(named.id) ?? new PlayedDevice(named)
  devices.set(named.id, device)
  return device
}

radio.onNotification(({ id, frame }) => {
  for (const characteristic of devices.get(id)?.characteristics ?? []) characteristic.hear(frame)
})
radio.onDisconnected((id) => devices.get(id)?.endLink())

/** As much of the browser's `navigator.bluetooth` as a page needs to talk to one device. */
export const playedBluetooth = {
  async requestDevice({
    acceptAllDevices = false,
    filters = [],
  }: Partial<Record<'acceptAllDevices', boolean>> & { filters?: BluetoothLEScanFilter[] }) {
    const services = filters.flatMap((filter) => filter.services ?? []).map(String)
    // A filter without a prefix adds nothing, since `flatMap` flattens the empty array away.
    const prefixes = filters.flatMap(({ namePrefix }) => namePrefix ?? [])
    return deviceOf(await asked(radio.requestDevice({ acceptsAll: acceptAllDevices, services, prefixes })))
  },
  getDevices: async () => (await radio.grantedDevices()).map(deviceOf),
}
