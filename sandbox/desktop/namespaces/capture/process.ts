import type { CaptureBridge } from '~/platform/bridge/namespaces/desktop/capture'
import type { Desktop } from '../../process/desktop'

/** The operating system's permission to record the screen: given, unless a test answers otherwise. */
export function members({ log }: Desktop): Pick<CaptureBridge, 'permission' | 'primePermission' | 'openSystemPreferences'> {
  return {
    permission: async () => ({ status: 'granted', appName: 'Parlora', executableName: 'Parlora', isPackaged: true }),
    primePermission: async () => log('capture: asked for the permission'),
    openSystemPreferences: async () => log('capture: opened the privacy settings'),
  }
}
