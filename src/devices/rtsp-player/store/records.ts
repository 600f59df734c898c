import { idOf, jsonOf, listOf, numberOf, oneOf, optional, orElse, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import type { CameraPassword } from '../../cameras/stored-password'

/** In the order in which the editor offers them. */
export const streamProtocols = ['rtsp', 'rtmp', 'http-mjpeg', 'hls', 'file', 'whep', 'mse'] as const
export type StreamProtocol = (typeof streamProtocols)[number]

export const streamProtocolLabels: Record<StreamProtocol, string> = {
  rtsp: 'RTSP',
  rtmp: 'RTMP',
  'http-mjpeg': 'MJPEG (HTTP)',
  hls: 'HLS (m3u8)',
  file: '로컬 파일',
  whep: 'WebRTC (WHEP)',
  mse: 'MSE (fMP4)',
}

/** What a player window takes as it is; the camera service never gets these. */
export const isDirectProtocol = (protocol: StreamProtocol) => protocol === 'whep' || protocol === 'mse'

export const randomShortId = () => Math.random().toString(36).slice(2, 10)

const positiveOf = (value: unknown) => {
  const number = numberOf(value)
  return number !== undefined && number > 0 ? number : undefined
}

const readStream = recordOf({
  /** Unique within its camera. */
  id: orElse(idOf, ''),
  label: '',
  protocol: orElse(oneOf(streamProtocols), 'rtsp'),
  /** An address, or a path for "file". It may carry a login of its own. */
  url: '',
  transport: optional(oneOf(['tcp', 'udp', 'auto'])),
  width: optional(positiveOf),
  height: optional(positiveOf),
  fps: optional(positiveOf),
  bitrate_kbps: optional(positiveOf),
  codec_hint: optional(textOf),
  /** A data address. */
  thumbnail: optional(textOf),
})
export type CameraStreamProfile = Read<typeof readStream>

/** Of a row without streams, and of a new camera until it is saved. */
const mainStreamId = 'main'

/** A stream without an id is known by its place, so that it has the same one each time. */
const readStreams = (value: unknown): CameraStreamProfile[] =>
  listOf(readStream)(value).map((stream, place) => ({ ...stream, id: stream.id || `stream-${place}` }))

const shared = {
  id: idOf,
  name: '',
  vendor: optional(textOf),
  location: optional(textOf),
  note: '',
}

const readRow = recordOf({
  ...shared,
  username: optional(textOf),
  /** Protected, unless an earlier version or the host has written it. */
  password: optional(textOf),
  streams: jsonOf(readStreams),
  rtsp_url: '',
  created_at: 0,
})

/** The first stream is the camera's main one. */
export type CameraRecord = Omit<Read<typeof readRow>, 'rtsp_url'> & Pick<CameraPassword, 'storedPassword'>

/** Rows of the first version, and those that the host adds, have one address and no streams. */
export function readCameraRow(value: unknown): CameraRecord | undefined {
  const row = readRow(value)
  if (!row) return undefined
  const { rtsp_url, ...camera } = row
  if (camera.streams.length || !rtsp_url) return camera
  return { ...camera, streams: [{ id: mainStreamId, label: 'Main', protocol: 'rtsp', url: rtsp_url, transport: 'tcp' }] }
}

/** What the user's other devices know of a camera: no login, neither apart nor in an address. */
export const readSyncedCamera = recordOf({
  ...shared,
  streams: readStreams,
  created_at: (value) => numberOf(value) ?? Date.now(),
})
export type SyncedCamera = Read<typeof readSyncedCamera>

export function newCameraRecord(): CameraRecord {
  const now = Date.now()
  const main: CameraStreamProfile = {
    id: mainStreamId,
    label: 'Main',
    protocol: 'rtsp',
    url: '',
    transport: 'tcp',
    width: 1920,
    height: 1080,
    fps: 25,
    codec_hint: 'h264',
  }
  return { id: `cam-${now}-${randomShortId()}`, name: '', note: '', streams: [main], created_at: now }
}

/** For its first save: the form, whose draft outlives it, finds the stream of each new camera by the same id. */
export const withOwnStreamId = (camera: CameraRecord): CameraRecord => ({
  ...camera,
  streams: camera.streams.map((stream) => (stream.id === mainStreamId ? { ...stream, id: randomShortId() } : stream)),
})

/** What a camera's window and recording are called by. */
export const streamTitle = (camera: CameraRecord, stream: CameraStreamProfile) => `${camera.name} · ${stream.label}`
