import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { errorMessage } from '~/platform/bridge/errors'
import { type DiscoveredDevice, scannerEvents, scannerService } from '../scanner-service'
import { addDevice, sortScannedDevices } from './discovered-devices'

export const discoveryDurationMs = 6000

/** Searches at once, and again when it is asked to. Devices appear while the search runs. */
export function useDiscovery() {
  const [devices, setDevices] = useState<DiscoveredDevice[]>([])
  useSubscription(scannerEvents.onDevice, (found) => setDevices((known) => addDevice(known, found)))

  async function runDiscovery(): Promise<true> {
    setDevices([])
    const found = await scannerService.discoverDevices(discoveryDurationMs)
    if (found) setDevices(sortScannedDevices(found))
    return true
  }
  const search = useLoad('search', runDiscovery, { errorText: (failure) => errorMessage(failure, '검색 실패') })
  return { devices, search }
}
