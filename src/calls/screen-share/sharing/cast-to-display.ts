import { ScreenShareSession } from '../session/screen-share-session'
import { pictureSize } from './picture-size'
import type { Carrier, ShareTask } from './screen-share'

/** Shows the capture on a meeting room's screen. When the room ends the link, the capture ends with it. */
export async function castToDisplay({ choice, quality, capture, report, onEnd }: ShareTask): Promise<Carrier> {
  if (!choice.castDisplay) throw new Error('캐스트할 회의실 화면을 선택하세요.')
  const session = new ScreenShareSession({
    call_id: createShareId(),
    role: 'sender',
    target: { to_device_id: choice.castDisplay },
    target_kind: 'display',
    localStream: capture,
    videoMaxBitrateKbps: quality.maxBitrateKbps,
  })
  onEnd(() => session.stop())
  session.on('state', (status) => report({ viewers: status === 'active' ? 1 : 0 }))
  session.on('ended', () => report({ isCastOver: true }))
  session.on('stats', (stats) => report(pictureSize(stats)))
  void session.startAsSender()
  return { setPaused: (paused) => session.setPaused(paused), replaceCapture: (next) => session.replaceVideoTrack(next) }
}

/** What the signals of one share carry. */
export function createShareId(): string {
  return `ss_${Math.random().toString(36).slice(2)}${Date.now().toString(36)}`
}
