import { PrinterClient } from './printer-client'

/** The devices that the user has picked before; none where the platform does not keep them. */
async function grantedDevices(): Promise<BluetoothDevice[]> {
  try {
    return (await navigator.bluetooth?.getDevices?.()) ?? []
  } catch {
    return []
  }
}

/** The remembered printer when it can be reached, else the first other one that can. */
export async function reconnectKnownPrinter(rememberedId: string | undefined): Promise<PrinterClient | undefined> {
  const devices = await grantedDevices()
  const remembered = devices.filter(({ id }) => id === rememberedId)
  for (const device of [...remembered, ...devices.filter((other) => !remembered.includes(other))]) {
    try {
      return await PrinterClient.fromDevice(device)
    } catch (failure) {
      console.log('[BT] out of reach', device.id, failure)
    }
  }
  return undefined
}

/** The user has to pick the device again before its next connection. */
export async function forgetBluetoothDevice(id: string): Promise<void> {
  const device = (await grantedDevices()).find((granted) => granted.id === id)
  await device?.forget?.().catch(() => undefined)
}
