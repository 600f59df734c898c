import type { CameraStream } from '../../people/seeds/office-devices'
import type { ClipName } from '../../server/cameras/clips'
import type { ConnectedDevice } from '../../server/company/office'
import type { Desktop } from './desktop'
import { reachDevice } from './local-network'

/** How a stream leaves the camera, or the gateway that stands before it. */
export type StreamKind = 'live' | 'mjpeg' | 'hls' | 'mp4' | 'whep'

interface Source {
  kind: StreamKind
  clip: ClipName
}

/** What stands before cameras that can't be asked themselves, and lets everybody in. The last four are the simulator's. */
const gateways: Record<string, Source> = {
  'camera.brevant.example/pier-2/whep': { kind: 'whep', clip: 'pier' },
  'camera.brevant.example/roof/stream.mp4': { kind: 'mp4', clip: 'roof' },
  '127.0.0.1/ws-h264': { kind: 'live', clip: 'front' },
  '127.0.0.1/ws-h265': { kind: 'live', clip: 'lobby' },
  '127.0.0.1/mjpeg': { kind: 'mjpeg', clip: 'garage-stills' },
  '127.0.0.1/hls/stream.m3u8': { kind: 'hls', clip: 'garage' },
}

export function isLogin({ camera }: ConnectedDevice, username: unknown, password: unknown): boolean {
  return camera?.username === username && camera?.password === password
}

/** Every camera has its main stream at "/onvif1", the next at "/onvif2", and each also at a path of its own. */
function streamAt(streams: readonly CameraStream[], path: string): Source | undefined {
  const [main, second] = streams
  const stream = path === '/onvif1' ? main : path === '/onvif2' ? second : streams.find((known) => known.path === path)
  if (stream) return { kind: stream.view === 'garage-stills' ? 'mjpeg' : 'live', clip: stream.view }
  return path === '/hls/stream.m3u8' && main ? { kind: 'hls', clip: main.view } : undefined
}

/** What answers at the address of a stream, or why nothing does. */
export function askCamera(desktop: Desktop, url: string): Source | { refusal: string } {
  if (!URL.canParse(url)) return { refusal: `Invalid address: ${url}` }
  const { hostname, pathname, username, password } = new URL(url)
  const gateway = gateways[hostname + pathname]
  if (gateway) return gateway
  const device = reachDevice(desktop, hostname)
  if (!device?.camera) return { refusal: `No route to host: ${hostname}` }
  if (!isLogin(device, decodeURIComponent(username), decodeURIComponent(password))) return { refusal: '401 Unauthorized' }
  return streamAt(device.camera.streams, pathname) ?? { refusal: '404 Stream Not Found' }
}
