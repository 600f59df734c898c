import type { CameraPayload } from '~/platform/bridge/card-records'
import { hasPluginServices } from '~/platform/bridge/host-part'
import { fieldsOf } from '~/platform/bridge/json-fields'

const playerService = 'rtsp-player'

/** The stream types that the player window takes without help, and what it calls them. */
const directModes = new Map([
  ['whep', 'whep'],
  ['mse', 'native'],
])

const codecs = new Map([
  ['h265', 'h265'],
  ['hevc', 'h265'],
  ['h264', 'h264'],
])

/** "뚝섬 선착장 · 승선장 입구", or the name alone. */
export function cameraTitle({ name = '', label }: CameraPayload): string {
  return label && label !== name ? `${name} · ${label}` : name
}

/** Plays the camera in a window of its own. Fails with a text for the user. */
export async function openCameraPlayer(camera: CameraPayload): Promise<void> {
  if (!hasPluginServices()) throw new Error('plugin service 브리지 없음')
  const { url, protocol = '', transport = 'auto', codec_hint = '' } = camera
  const name = cameraTitle(camera)
  const openWindow = (request: object) => api.plugin.service(playerService, 'open-window', request)

  const mode = directModes.get(protocol)
  if (mode) {
    const session_id = `card-${Math.random().toString(36).slice(2, 10)}`
    await openWindow({ src: url, name, session_id, mode })
    return
  }
  const options = { transport, codec_hint: codecs.get(codec_hint) ?? 'auto' }
  const stream = fieldsOf(await api.plugin.service(playerService, 'start', { rtsp_url: url, options }))
  const { ws_url, src, session_id, codec, mode: streamMode } = stream
  try {
    await openWindow({ ws_url, src, rtsp_url: url, name, session_id, codec, mode: streamMode })
  } catch (failure) {
    // A stream never runs without its window.
    void api.plugin.service(playerService, 'stop', { session_id }).catch(() => undefined)
    throw failure
  }
}
