import type { DiscoveredDevice } from '../scanner-service'
import { byAddress } from '../store/records'

/** Those that need help come first, then the cameras. */
export const sortScannedDevices = (devices: readonly DiscoveredDevice[]): DiscoveredDevice[] =>
  devices.toSorted((a, b) => Number(b.off_subnet) - Number(a.off_subnet) || Number(b.is_camera) - Number(a.is_camera) || byAddress(a, b))

/** The latest report of a device counts. */
export const addDevice = (devices: readonly DiscoveredDevice[], found: DiscoveredDevice): DiscoveredDevice[] =>
  sortScannedDevices([...devices.filter(({ ip }) => ip !== found.ip), found])

export const displayNameOf = ({ name, model, is_camera }: DiscoveredDevice): string => name ?? model ?? (is_camera ? '카메라' : '장치')

/** What the form for a new camera suggests as its name. */
export const registrationHintOf = ({ name, model, vendor, ip }: DiscoveredDevice): string => name ?? model ?? vendor ?? ip

/** Where the device takes ONVIF calls; unencrypted where it can, since few have a certificate. */
export const onvifAddressOf = ({ xaddrs, ip }: DiscoveredDevice): string =>
  xaddrs.find((address) => address.startsWith('http://')) ?? xaddrs[0] ?? `http://${ip}/onvif/device_service`

export interface DeviceLogin {
  username: string
  password: string
}

/** For a stream that the camera has just told, whose address never holds a login. */
export const withRtspCredentials = (url: string, { username, password }: DeviceLogin): string =>
  username ? url.replace(/^rtsp:\/\//i, (scheme) => `${scheme}${encodeURIComponent(username)}:${encodeURIComponent(password)}@`) : url

/** The last number of the address, for a new one that people recognise; 0 says nothing. */
export const lastOctetOf = (ip: string): number | undefined => Number(ip.split('.').at(-1)) || undefined

export const isIpv4Form = (text: string): boolean => /^\d{1,3}(\.\d{1,3}){3}$/.test(text)
