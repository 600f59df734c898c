/*
 * Finds the camera at an address, checks the login and picks a stream, then measures the clip
 * behind that stream and sets the result beside fixed encoder settings. The answer has one row for
 * each property, with a verdict where there is one. Failures come back as ok: false with an error
 * text, and a refused login also sets needsAuth.
 */
import { pause } from '~/foundation/async/pacing/pause'
import { type Clip, clipOf } from '../../server/cameras/clips'
import { isLogin } from '../process/camera-streams'
import type { Desktop, Service } from '../process/desktop'
import { reachDevice } from '../process/local-network'

interface AnalysisRequest {
  ip: string
  username?: string
  password?: string
  profile_token?: string
}

/** A real sample takes several times as long. */
const sampleMs = 1500

/** What all encoders are set to. The gate's camera can't keep its rate. */
const settings = { profile: 'Baseline', gop: 50, kbps: 256, fps: 25 }
/**
 * The view of the stream decides which settings apply, not the camera's address.
 */
const settingsOf = (view: string) => (view === 'gate' ? { ...settings, kbps: 2048, fps: 30 } : settings)

/**
 * The keys are H.264 profile numbers as the stream carries them. A number that isn't listed shows
 * as a dash.
 */
const profileNames: Record<number, string> = { 66: 'Baseline', 77: 'Main', 100: 'High' }

/** What the clip itself says. */
function measure({ codec, width, height, fps, pictures }: Clip) {
  const bytes = pictures.reduce((sum, picture) => sum + picture.bytes.length, 0)
  // After the start code and the unit's header.
  const profile = codec === 'h264' ? profileNames[pictures[0]?.bytes[5] ?? 0] : undefined
  // GOP is the average distance between key pictures, so 50 pictures with 2 keys give 25; the clip
  // needs at least one. The bitrate spreads the bytes over the playing time: 100,000 bytes in 50
  // pictures at 25 fps last 2 seconds and give 400 kbps.
  return {
    size: `${width}×${height}`,
    codec: codec === 'mjpeg' ? 'MJPEG' : codec.replace('h', 'H.'),
    profile: profile ?? (codec === 'h265' ? 'Main' : '—'),
    gop: pictures.length / pictures.filter(({ isKey }) => isKey).length,
    kbps: Math.round((bytes * 8 * fps) / 1000 / pictures.length),
    fps,
  }
}

const verdict = (isMet: boolean) => (isMet ? 'ok' : 'warn')

function compare(set: typeof settings, { size, codec, profile, gop, kbps, fps }: ReturnType<typeof measure>) {
  // Compares the raw values strictly and turns them into text only for display, so a GOP of 49.5
  // against 50 is a warning.
  const same = (key: string, label: string, configured: unknown, measured: unknown, note?: string) => {
    return { key, label, note, configured: String(configured), measured: String(measured), match: verdict(configured === measured) }
  }
  return [
    same('resolution', '해상도', size, size),
    same('codec', '코덱', codec, codec),
    same('profile', '프로파일', set.profile, profile),
    same('gop', 'GOP', set.gop, gop, '키프레임 간격 (프레임)'),
    {
      key: 'bitrate',
      label: '비트레이트',
      note: '설정값은 상한',
      configured: `${set.kbps} kbps`,
      measured: `${kbps} kbps`,
      match: verdict(kbps <= set.kbps),
    },
    same('fps', 'FPS', set.fps, fps),
    { key: 'zipstream', label: 'Zipstream', configured: '지원 안 함', measured: '—' },
  ]
}

/** Compares what a camera's encoder is set to with the clip that its stream really is. */
export const service = (desktop: Desktop): Service => ({
  async analyze({ ip, username, password, profile_token }: AnalysisRequest) {
    // Comes before the checks, so a failure takes as long as a result.
    await pause(sampleMs)
    const device = reachDevice(desktop, ip)
    if (!device?.camera) return { ok: false, error: `카메라에 연결할 수 없습니다: ${ip}` }
    if (!isLogin(device, username, password)) return { ok: false, needsAuth: true, error: 'ter:NotAuthorized' }
    const { streams } = device.camera
    // A missing or unknown token falls back to the first stream; only a camera without streams
    // fails below.
    const stream = streams.find(({ token }) => token === profile_token) ?? streams[0]
    if (!stream) return { ok: false, error: '스트림 프로파일이 없습니다.' }
    return {
      ok: true,
      device: { manufacturer: device.vendor, model: device.model, firmware: '4.2.1' },
      stream: { label: stream.label, token: stream.token },
      profiles: await Promise.all(
        streams.map(async ({ token, label, view }) => ({ token, label, resolution: measure(await clipOf(view)).size })),
      ),
      rows: compare(settingsOf(stream.view), measure(await clipOf(stream.view))),
    }
  },
})
