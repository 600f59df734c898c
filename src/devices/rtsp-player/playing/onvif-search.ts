import { toast } from '~/foundation/toast/toast'
import { cameraService, type OnvifDiscoveryHit } from '../../cameras/camera-service'
import { listCameras, type SaveOutcome } from '../store/cameras'
import { type CameraRecord, type CameraStreamProfile, randomShortId } from '../store/records'

const searchMs = 4000
const simulator: string = import.meta.env.VITE_CAMERA_SIMULATOR || '127.0.0.1:19090'

type KnownStream = Pick<CameraStreamProfile, 'label' | 'protocol' | 'url' | 'codec_hint'>

/** The cameras of the simulator play at addresses of their own. */
const simulatedStreams = new Map<string, KnownStream[]>([
  ['SimCam-Front', [{ label: 'Main (H.264)', protocol: 'rtsp', url: `ws://${simulator}/ws-h264`, codec_hint: 'h264' }]],
  ['SimCam-Lobby', [{ label: 'Main (H.265)', protocol: 'rtsp', url: `ws://${simulator}/ws-h265`, codec_hint: 'h265' }]],
  [
    'SimCam-Garage',
    [
      { label: 'MJPEG', protocol: 'http-mjpeg', url: `http://${simulator}/mjpeg`, codec_hint: 'mjpeg' },
      { label: 'HLS', protocol: 'hls', url: `http://${simulator}/hls/stream.m3u8`, codec_hint: 'h264' },
    ],
  ],
])

/** An empty name is one that the camera gives itself; only without any does its maker's stand in. */
function nameOf({ scopes, vendor_hint }: OnvifDiscoveryHit): string | undefined {
  return scopes.find((scope) => scope.includes('/name/'))?.replace(/^.*?\/name\//s, '') ?? vendor_hint
}

function streamsOf(name: string | undefined, ip: string): CameraStreamProfile[] {
  const usual: KnownStream = { label: 'Main', protocol: 'rtsp', url: `rtsp://${ip}:554/onvif1`, codec_hint: 'h264' }
  const streams = simulatedStreams.get(name ?? '') ?? [usual]
  return streams.map((stream) => ({ id: randomShortId(), ...stream, transport: 'tcp' }))
}

/** The cameras among the answers that are not registered yet, each name once. `registered` counts those saved so far. */
export async function registerDiscovered(
  hits: readonly OnvifDiscoveryHit[],
  cameras: readonly CameraRecord[],
  save: (camera: CameraRecord) => Promise<SaveOutcome>,
): Promise<number> {
  const knownUrls = new Set(cameras.flatMap(({ streams }) => streams.map(({ url }) => url)))
  const seenNames = new Set<string>()
  let registered = 0
  for (const hit of hits) {
    const { ip, vendor_hint, xaddrs } = hit
    const name = nameOf(hit)
    if (name && seenNames.has(name)) continue
    if (name) seenNames.add(name)
    const streams = streamsOf(name, ip)
    if (streams.every(({ url }) => knownUrls.has(url))) continue
    const now = Date.now()
    const outcome = await save({
      id: `cam-onvif-${ip.replaceAll('.', '_')}-${now}-${registered}`,
      name: name || (vendor_hint ? `${vendor_hint} (${ip})` : `ONVIF ${ip}`),
      vendor: vendor_hint,
      location: '',
      note: `XAddrs: ${xaddrs.join(', ')}`,
      streams,
      created_at: now,
    })
    if (outcome.ok) registered += 1
  }
  return registered
}

export async function searchOnvif(save: (camera: CameraRecord) => Promise<SaveOutcome>): Promise<void> {
  const hits = await cameraService.discoverOnvif(searchMs)
  if (hits.length === 0) {
    toast('ONVIF 카메라를 찾지 못했습니다 — 동일 서브넷 + 멀티캐스트 허용 확인', 'warn')
    return
  }
  // The search takes seconds, in which one of them may have been registered.
  const count = await registerDiscovered(hits, await listCameras(), save)
  toast(`ONVIF 카메라 ${count}개 등록 (총 ${hits.length}개 발견)`, count > 0 ? 'success' : 'info')
}
