import { createWindowSignal } from '~/foundation/window/window-signal'
import { fieldOf, listOf, mustRead, numberOf, oneOf, optional, orElse, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import type { StreamCodec } from './stream-urls'

const call = (method: string, request?: object) => api.plugin.service('rtsp-player', method, request)

const readSession = recordOf({
  session_id: textOf,
  ws_url: '',
  src: '',
  codec: 'h264',
  mode: orElse(oneOf(['webcodecs', 'native']), 'webcodecs'),
})
/** A running stream, and how a window receives it: over a WebSocket, or as an address that a media element plays. */
type StreamSession = Read<typeof readSession>

interface StreamOptions {
  transport?: string
  codec_hint?: StreamCodec
}

/** `src` alone is an address that the window takes without a session of the host. */
interface PlayerWindowRequest extends Partial<Omit<StreamSession, 'mode'>> {
  session_id: string
  name: string
  rtsp_url?: string
  mode: 'webcodecs' | 'whep' | 'native'
}

const readRecording = recordOf({ name: textOf, path: textOf, size: 0, mtime: 0 })
export type RecordingFile = Read<typeof readRecording>

export interface GridCameraSpec {
  name: string
  rtsp_url: string
  codec_hint: StreamCodec
}

/** One picture of a grid. Its session is what it is known by. */
export type GridCellSpec = StreamSession & { name: string }
const readGridCell = (value: unknown): GridCellSpec | undefined => {
  const session = readSession(value)
  return session && { ...session, name: fieldOf('name', textOf)(value) ?? '' }
}

const readDiscoveryHit = recordOf({ ip: textOf, scopes: listOf(textOf), vendor_hint: optional(textOf), xaddrs: listOf(textOf) })
export type OnvifDiscoveryHit = Read<typeof readDiscoveryHit>

const readResolvedStream = recordOf({ rtsp_url: textOf, is_main: false, width: optional(numberOf), height: optional(numberOf) })
const readResolution = recordOf({ ok: false, needsAuth: false, error: '', streams: listOf(readResolvedStream) })
const readAddressChange = recordOf({ ok: false, needsAuth: false, reboot: false, error: '' })

interface CameraLogin {
  username?: string
  password?: string
}

/** For the camera player, which may be open in a window of its own. */
export const cameraAdded = createWindowSignal('camera-added')

/** Opens a window for the stream that the host sends, and answers its session, which never runs without its window. */
async function play(rtsp_url: string, name: string, options?: StreamOptions): Promise<string> {
  const session = await cameraService.start(rtsp_url, options)
  try {
    await cameraService.openWindow({ ...session, rtsp_url, name })
  } catch (failure) {
    void cameraService.stop(session.session_id).catch(() => undefined)
    throw failure
  }
  return session.session_id
}

/** The desktop host's camera service, for every tool that has to do with cameras. All other hosts refuse each call. */
export const cameraService = {
  start: async (rtsp_url: string, options: StreamOptions = {}) => mustRead(readSession, await call('start', { rtsp_url, options })),
  play,
  openWindow: (request: PlayerWindowRequest) => call('open-window', request),
  /** Also for sessions that have ended, or that the host never had. */
  stop: (session_id: string) => call('stop', { session_id }),

  snapshot: async (url: string) => fieldOf('dataUrl', textOf)(await call('snapshot', { url })),

  /** Records until `stopRecording`, also after the window that asked for it has closed. */
  startRecording: async (request: { rtsp_url?: string; session_id?: string; name: string }) =>
    mustRead(recordOf({ rec_id: textOf, output_dir: '' }), await call('record-start', { ...request, segment_minutes: 10 })),
  stopRecording: (rec_id: string) => call('record-stop', { rec_id }),
  listRecordings: async (camera_name: string) => listOf(readRecording)(await call('record-files', { camera_name })),
  recordingUrl: async (path: string) => mustRead(textOf, await call('record-play-url', { path })),
  revealRecording: (path: string) => call('record-reveal', { path }),
  deleteRecording: (path: string) => call('record-delete-file', { path }),
  openRecordingsFolder: () => call('record-open-folder'),

  /** Answers how many pictures the grid shows. */
  openGrid: async (cameras: GridCameraSpec[], cols: number) => fieldOf('cells', numberOf)(await call('open-grid', { cameras, cols })) ?? 0,
  getGrid: async (grid_id: string) => listOf(readGridCell)(await call('get-grid', { grid_id })),

  discoverOnvif: async (duration_ms: number) => listOf(readDiscoveryHit)(await call('onvif-discover', { duration_ms })),
  resolveOnvif: async (request: { device_xaddr: string; ip: string } & CameraLogin) =>
    mustRead(readResolution, await call('onvif-resolve', request)),
  setOnvifAddress: async (request: { device_xaddr: string; address: string; prefix: number; gateway?: string } & CameraLogin) =>
    mustRead(readAddressChange, await call('onvif-set-ip', request)),

  /** Adds a row to the camera player's own table. */
  async addCamera(
    camera: { name: string; rtsp_url: string; vendor: string | null; location: string | null; note: string } & CameraLogin,
  ): Promise<void> {
    await call('add-camera', camera)
    cameraAdded.send()
  },

  /** Answers nothing when the other side has no answer. */
  exchangeWhep: async (url: string, sdp: string) => fieldOf('sdp', textOf)(await call('whep-exchange', { url, sdp })),
}
