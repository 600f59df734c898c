import { stopTracks } from '~/calls/engine/stop-tracks'
import { screenCapturePresets } from '../../screen-share/quality'
import { markScreenActive } from '../../screen-share/session/mark-active'
import { ScreenViewers } from '../../screen-share/session/screen-viewers'
import type { MirrorSession } from '../mirror-service'
import { captureMirrorWindow } from './mirror-window'

/** By what a colleague's window finds the picture; a part of the card. */
export interface MirrorScreen {
  screen_call_id: string
  screen_sharer_device_id: string
  screen_source_label: string
}

interface OnAir {
  sessionId: string
  callId: string
  capture: MediaStream
  viewers: ScreenViewers
}

/** Shows one device's mirroring window at a time to everybody who opens its card. */
export class MirrorBroadcast {
  private readonly onViewers: (viewers: number | null) => void
  private onAir: OnAir | null = null
  private isClosed = false

  /** The listener gets null when nothing is on air. */
  constructor(onViewers: (viewers: number | null) => void) {
    this.onViewers = onViewers
  }

  /** Goes on air with the session's window, in the place of any other session's; when that fails, the other stays. */
  async show(session: MirrorSession): Promise<MirrorScreen> {
    const { onAir } = this
    if (onAir?.sessionId === session.id && isLive(onAir.capture)) {
      return { screen_call_id: onAir.callId, screen_sharer_device_id: await ownDevice(), screen_source_label: session.deviceLabel }
    }
    const { capture, name } = await captureMirrorWindow(session)
    try {
      const screen = { screen_call_id: createBroadcastId(), screen_sharer_device_id: await ownDevice(), screen_source_label: name }
      if (this.isClosed) throw new Error('The view has gone.')
      this.stop()
      this.begin(session.id, screen.screen_call_id, capture)
      return screen
    } catch (failure) {
      stopTracks(capture)
      throw failure
    }
  }

  stop(): void {
    if (!this.onAir) return
    const { viewers, capture } = this.onAir
    this.onAir = null
    viewers.stop()
    stopTracks(capture)
    this.onViewers(null)
    void markScreenActive(false)
  }

  /** For a view that goes away, also while a window is still being captured. */
  close(): void {
    this.isClosed = true
    this.stop()
  }

  private begin(sessionId: string, callId: string, capture: MediaStream): void {
    const viewers = new ScreenViewers({
      call_id: callId,
      capture,
      videoMaxBitrateKbps: screenCapturePresets.android.maxBitrateKbps,
      onRepeatedJoin: 'renew',
      onCount: this.onViewers,
    })
    this.onAir = { sessionId, callId, capture, viewers }
    this.onViewers(0)
    void markScreenActive(true)
  }
}

/** A capture ends with its window. */
const isLive = (capture: MediaStream) => capture.getVideoTracks().some(({ readyState }) => readyState === 'live')

const createBroadcastId = () => `amss_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 8)}`

async function ownDevice(): Promise<string> {
  const { device_id } = await api.screenShare.selfInfo()
  if (!device_id) throw new Error('이 기기의 식별 정보를 확인할 수 없습니다.')
  return device_id
}
