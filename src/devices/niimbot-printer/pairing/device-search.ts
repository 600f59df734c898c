import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { printerServiceUuid } from '../link/printer-client'

export interface DeviceCandidate {
  deviceId: string
  deviceName: string
}

const printerNamePrefixes = ['D11', 'D110', 'D101', 'B1', 'B18', 'B21', 'B203', 'B3S', 'JC', 'Niimbot', 'NIIMBOT']
const optionalServices = [printerServiceUuid]

const allDevices: RequestDeviceOptions = { acceptAllDevices: true, optionalServices }
const likelyPrinters: RequestDeviceOptions = {
  filters: [{ services: optionalServices }, ...printerNamePrefixes.map((namePrefix) => ({ namePrefix }))],
  optionalServices,
}

interface DeviceSearch {
  /** What the user picked; nothing when the search was ended before. */
  device: Promise<BluetoothDevice | undefined>
  /** Does nothing once there is a device. */
  end(): void
}

/** The platform takes one request at a time, so the next one waits for the end of the last. */
let lastEnd: Promise<unknown> = Promise.resolve()

/** Asks the platform for a device. The desktop host shows no list of its own: it reports what is near, and is told the choice. */
export function searchDevices(showAll: boolean, onCandidates: (candidates: DeviceCandidate[]) => void): DeviceSearch {
  let state: 'open' | 'ended' | 'settled' = 'open'
  // A listener of its own: the end of the last search must not take this one's away.
  const stopListening = api.bluetooth.onDevices((candidates) => onCandidates(candidates))

  async function request(): Promise<BluetoothDevice | undefined> {
    await lastEnd
    if (state === 'ended') return undefined
    try {
      const device = await navigator.bluetooth.requestDevice(showAll ? allDevices : likelyPrinters)
      return isOpen() ? device : undefined
    } catch (failure) {
      if (isOpen()) throw failure
      return undefined
    } finally {
      if (isOpen()) state = 'settled'
      stopListening()
    }
  }
  const isOpen = () => state === 'open'
  return {
    device: request(),
    end() {
      if (!isOpen()) return
      state = 'ended'
      stopListening()
      lastEnd = api.bluetooth.cancel().catch(() => undefined)
    },
  }
}

/** The user closed the platform's request, or the host did so for them. */
export function isCancellation(failure: unknown): boolean {
  return fieldsOf(failure).name === 'NotFoundError' || /cancel/i.test(errorMessage(failure))
}
