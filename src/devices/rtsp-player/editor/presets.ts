import { type CameraStreamProfile, randomShortId } from '../store/records'

interface StreamHint {
  label: string
  /** With the places "{user}", "{pass}" and "{host}". */
  template: string
  codec?: string
}

/** Where the cameras of common makes offer their streams. */
export const vendorStreamPresets: Record<string, StreamHint[]> = {
  Axis: [
    { label: 'Main', template: 'rtsp://{user}:{pass}@{host}/axis-media/media.amp', codec: 'h264' },
    { label: 'MJPEG', template: 'http://{user}:{pass}@{host}/axis-cgi/mjpg/video.cgi', codec: 'mjpeg' },
  ],
  Hikvision: [
    { label: 'Main', template: 'rtsp://{user}:{pass}@{host}:554/Streaming/Channels/101', codec: 'h264' },
    { label: 'Sub', template: 'rtsp://{user}:{pass}@{host}:554/Streaming/Channels/102', codec: 'h264' },
  ],
  Dahua: [
    { label: 'Main', template: 'rtsp://{user}:{pass}@{host}:554/cam/realmonitor?channel=1&subtype=0', codec: 'h264' },
    { label: 'Sub', template: 'rtsp://{user}:{pass}@{host}:554/cam/realmonitor?channel=1&subtype=1', codec: 'h264' },
  ],
  'ONVIF (대부분)': [
    { label: 'Profile_1', template: 'rtsp://{user}:{pass}@{host}:554/onvif1', codec: 'h264' },
    { label: 'Profile_2', template: 'rtsp://{user}:{pass}@{host}:554/onvif2', codec: 'h264' },
  ],
}

interface PresetInputs {
  user: string
  password: string
  host: string
}

/** Stand in the address for what was left empty, for the user to see and replace. */
export const presetFallbacks: PresetInputs = {
  user: import.meta.env.VITE_CAMERA_PRESET_USER || 'USER',
  password: import.meta.env.VITE_CAMERA_PRESET_PASSWORD || 'PASSWORD',
  host: '192.168.1.100',
}

export function presetStreams(vendor: string, { user, password, host }: PresetInputs): CameraStreamProfile[] {
  const values: Record<string, string> = {
    user: encodeURIComponent(user || presetFallbacks.user),
    pass: encodeURIComponent(password || presetFallbacks.password),
    host: host || presetFallbacks.host,
  }
  return (vendorStreamPresets[vendor] ?? []).map(({ label, template, codec }) => ({
    id: randomShortId(),
    label,
    protocol: template.startsWith('http') ? 'http-mjpeg' : 'rtsp',
    url: template.replace(/\{(user|pass|host)\}/g, (_place, name) => values[name] ?? ''),
    transport: 'tcp',
    codec_hint: codec ?? 'h264',
  }))
}
