import { cameraService } from '../../cameras/camera-service'
import type { DiscoveredDevice } from '../scanner-service'
import { type DeviceLogin, displayNameOf, onvifAddressOf, withRtspCredentials } from './discovered-devices'

type PlayOutcome = { kind: 'playing'; size: string } | { kind: 'needs-login' } | { kind: 'unresolved' }

/** Asks the camera for its streams, plays the main one in a window of its own, and registers it. */
export async function resolveAndPlay(device: DiscoveredDevice, login: DeviceLogin | undefined): Promise<PlayOutcome> {
  const { ip, vendor = null, location = null } = device
  const name = displayNameOf(device)
  const { needsAuth, ok, streams } = await cameraService.resolveOnvif({ device_xaddr: onvifAddressOf(device), ip, ...login })
  if (needsAuth) return { kind: 'needs-login' }
  const stream = streams.find(({ is_main }) => is_main) ?? streams[0]
  if (!ok || !stream) return { kind: 'unresolved' }

  const rtsp_url = login ? withRtspCredentials(stream.rtsp_url, login) : stream.rtsp_url
  await cameraService.play(rtsp_url, name)
  const camera = { name, rtsp_url: stream.rtsp_url, vendor, location, note: `발견 ${ip}`, ...login }
  // It plays all the same.
  await cameraService.addCamera(camera).catch((failure) => console.warn('[ip-scanner] the camera could not be registered', failure))
  return { kind: 'playing', size: `${stream.width ?? '?'}×${stream.height ?? '?'}` }
}

/** Gives the camera another address for good. It may have to restart first. */
export const setCameraAddress = (device: DiscoveredDevice, login: DeviceLogin, address: string, gateway: string) =>
  cameraService.setOnvifAddress({ device_xaddr: onvifAddressOf(device), ...login, address, prefix: 24, gateway: gateway || undefined })
