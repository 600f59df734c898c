import type { Unsubscribe } from '~/platform/bridge/events'

/** How every microphone of a call is opened. */
const micConstraints = {
  sampleRate: 48_000,
  channelCount: 1,
  echoCancellation: true,
  noiseSuppression: true,
  autoGainControl: true,
} satisfies MediaTrackConstraints

export interface AudioDeviceInfo {
  deviceId: string
  label: string
  kind: 'audioinput' | 'audiooutput'
}

/** Without a device id, the system's own choice. */
export function openMicrophone(deviceId?: string): Promise<MediaStream> {
  const audio = deviceId ? { ...micConstraints, deviceId: { exact: deviceId } } : micConstraints
  return navigator.mediaDevices.getUserMedia({ audio, video: false })
}

export async function listAudioDevices(): Promise<{ inputs: AudioDeviceInfo[]; outputs: AudioDeviceInfo[] }> {
  const devices = await navigator.mediaDevices.enumerateDevices()
  // Before the user has let the microphone be used, devices have no labels.
  const ofKind = (kind: AudioDeviceInfo['kind'], unnamed: string) =>
    devices.filter((device) => device.kind === kind).map(({ deviceId, label }) => ({ deviceId, label: label || unnamed, kind }))
  return { inputs: ofKind('audioinput', '기본 마이크'), outputs: ofKind('audiooutput', '기본 스피커') }
}

export function onAudioDevicesChanged(listener: () => void): Unsubscribe {
  const hear = () => listener()
  navigator.mediaDevices.addEventListener('devicechange', hear)
  return () => navigator.mediaDevices.removeEventListener('devicechange', hear)
}

/** False where the platform or the device refuses; playback then stays where it was. */
export async function setAudioOutput(element: HTMLMediaElement, deviceId: string): Promise<boolean> {
  if (!('setSinkId' in element)) return false
  try {
    await element.setSinkId(deviceId)
    return true
  } catch {
    return false
  }
}
