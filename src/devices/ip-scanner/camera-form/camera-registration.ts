import { errorMessage } from '~/platform/bridge/errors'
import { cameraService } from '../../cameras/camera-service'

interface VendorPreset {
  key: string
  label: string
  /** What follows the camera's address. */
  path?: string
}

/** Where the cameras of common makes offer their main stream. */
export const rtspVendorPresets: VendorPreset[] = [
  { key: 'custom', label: 'Custom (직접 입력)' },
  { key: 'hikvision', label: 'Hikvision', path: ':554/Streaming/Channels/101' },
  { key: 'axis', label: 'Axis', path: '/axis-media/media.amp' },
  { key: 'dahua', label: 'Dahua', path: ':554/cam/realmonitor?channel=1&subtype=0' },
  { key: 'reolink/uniview', label: 'Reolink / Uniview', path: ':554/h264Preview_01_main' },
  { key: 'onvif_generic', label: 'ONVIF generic', path: ':554/onvif1' },
]

/** The login is no part of it: the camera player puts that in when it plays. */
export function presetUrl(key: string, ip: string): string {
  const path = rtspVendorPresets.find((preset) => preset.key === key)?.path
  return path ? `rtsp://${ip}${path}` : ''
}

interface CameraFormFields {
  name: string
  preset: string
  username: string
  password: string
  url: string
}

/** Answers the name under which the camera is registered; fails with the text for the form. */
export async function registerRtspCamera(ip: string, { name, preset, username, password, url }: CameraFormFields): Promise<string> {
  const camera = { name: name.trim(), rtsp_url: url.trim() }
  if (!camera.name) throw new Error('이름을 입력하세요')
  if (!camera.rtsp_url) throw new Error('RTSP URL 을 입력하세요')
  try {
    await cameraService.addCamera({
      ...camera,
      vendor: preset === 'custom' ? null : preset,
      location: null,
      note: `from ip-scanner ${ip}`,
      username: username.trim() || undefined,
      password: password || undefined,
    })
  } catch (failure) {
    throw new Error(`등록 실패: ${errorMessage(failure)}`)
  }
  return camera.name
}
