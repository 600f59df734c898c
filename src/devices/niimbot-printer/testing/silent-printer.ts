/*
 * Builds a Bluetooth printer out of plain objects and connects a real PrinterClient to it. A
 * packet that is written gets parsed, kept in heard and passed to reply, and the answer comes back
 * as an event before the write has settled.
 */
import { vi } from 'vitest'
import { NiimbotPacket } from '../link/packet'
import { PrinterClient } from '../link/printer-client'

/** As the platform shows a printer; it writes down what it hears, and `reply` answers for it. Give "bytes" to answer with a broken frame. */
export function createDevice(reply: (request: NiimbotPacket) => number[] | { bytes: number[] } | undefined, name = 'D110-4C1E') {
  const heard: NiimbotPacket[] = []
  const properties = { read: true, writeWithoutResponse: true, notify: true }
  const characteristic = Object.assign(new EventTarget(), {
    uuid: 'talks',
    properties,
    value: undefined as DataView | undefined,
    startNotifications: vi.fn(),
    async writeValueWithoutResponse(bytes: Uint8Array) {
      // Thrown before the packet is kept, so heard holds only what arrived over an open
      // connection.
      if (!gatt.connected) throw new Error('GATT Server is disconnected')
      const request = NiimbotPacket.fromBytes(bytes)
      heard.push(request)
      const answer = reply(request)
      // Undefined means silence, while an empty array still sends a packet without data. Plain
      // numbers are packed under the type of the request; with "bytes" they go out as they are.
      if (answer) characteristic.notify('bytes' in answer ? answer.bytes : new NiimbotPacket(request.type, answer).toBytes())
    },
    notify(bytes: ArrayLike<number>) {
      // The value has to be set before the event, because listeners read it from the
      // characteristic.
      characteristic.value = new DataView(Uint8Array.from(bytes).buffer)
      characteristic.dispatchEvent(new Event('characteristicvaluechanged'))
    },
  })
  const gatt = {
    connected: false,
    connect: async () => Object.assign(gatt, { connected: true }),
    disconnect() {
      gatt.connected = false
      device.dispatchEvent(new Event('gattserverdisconnected'))
    },
    getPrimaryService: async () => ({
      // The first entry cannot notify, so a client has to choose by the properties and not by
      // position.
      getCharacteristics: async () => [{ uuid: 'listens', properties: { ...properties, notify: false } }, characteristic],
    }),
  }
  const device = Object.assign(new EventTarget(), { id: `id of ${name}`, name, gatt, characteristic, heard })
  return device
}

/** As the tests use it, in the type that the platform's has. */
export const asBluetoothDevice = (device: ReturnType<typeof createDevice>) => device as unknown as BluetoothDevice

/** On a faked clock. */
export async function connectClient(device: ReturnType<typeof createDevice>): Promise<PrinterClient> {
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  // Not awaited yet: on a faked clock the timers stand still until the next line moves them, and
  // waiting here first could hang. The caller must have faked the timers.
  const connecting = PrinterClient.fromDevice(asBluetoothDevice(device))
  await vi.advanceTimersByTimeAsync(400)
  return connecting
}
