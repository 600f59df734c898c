import { stopTracks } from '~/calls/engine/stop-tracks'
import { errorMessage } from '~/platform/bridge/errors'
import type { CaptureSource } from '~/platform/bridge/namespaces/desktop/capture'
import { type ScreenQuality, type ScreenResolution, screenQuality } from '../quality'
import { getScreenStream, withScreenAccess } from '../screen-capture'
import { markScreenActive } from '../session/mark-active'
import { showPicture } from '../session/picture'
import { castToDisplay } from './cast-to-display'
import type { ShareConversation } from './conversation'
import { presentLive } from './present-live'
import { shareIntoConversation } from './share-into-conversation'

/**
 * - `conversation`: a card, and a link to each who opens it.
 * - `broadcast`: one upload to the media server, for many viewers.
 * - `display`: a link to the screen of one meeting room.
 */
export type ShareMode = 'conversation' | 'broadcast' | 'display'

/** What the user chose before the start. */
export interface ShareChoice {
  mode: ShareMode
  source: CaptureSource
  resolution: ScreenResolution
  fps: number
  castDisplay: string | undefined
  broadcastDisplays: readonly string[]
}

export interface ShareState {
  /** What is shared, for the preview too. */
  capture: MediaStream | undefined
  isSharing: boolean
  isPaused: boolean
  /** The meeting room shows another screen, or none any more. The window stays to say so. */
  isCastOver: boolean
  viewers: number
  /** Size of the picture as it is sent. */
  picture: { width: number; height: number } | null
  /** Of a presentation, once the media server has it. */
  level: { index: number; label: string } | null
  /** Why the start came to nothing. */
  error: string | null
  /** What the system asks of the user before it lets the screen be recorded. */
  permissionGuide: string | null
  /** Why a presentation does not reach the media server any more. */
  publishError: string | null
}

export const initialShareState: ShareState = {
  capture: undefined,
  isSharing: false,
  isPaused: false,
  isCastOver: false,
  viewers: 0,
  picture: null,
  level: null,
  error: null,
  permissionGuide: null,
  publishError: null,
}

/** What a way of sharing gets of the share that it carries. */
export interface ShareTask {
  conversation: ShareConversation
  choice: ShareChoice
  quality: ScreenQuality
  capture: MediaStream
  report(change: Partial<ShareState>): void
  /** What has been begun is ended by these, the last first. Throws when the share is over already, after ending that too. */
  onEnd(end: () => unknown): void
}

/** One way in which the picture reaches those who watch. */
export interface Carrier {
  setPaused(paused: boolean): void
  /** Takes the place of the old capture, which the share then stops. */
  replaceCapture(capture: MediaStream): Promise<void>
}

const carriers: Record<ShareMode, (task: ShareTask) => Promise<Carrier>> = {
  conversation: shareIntoConversation,
  broadcast: presentLive,
  display: castToDisplay,
}

/** The sender's window shares once: from a start that succeeds to the end of the window. */
export class ScreenShare {
  private readonly conversation: ShareConversation
  private readonly publish: (state: ShareState) => void
  private state = initialShareState
  private choice: ShareChoice | null = null
  private carrier: Carrier | null = null
  private endings: (() => unknown)[] = []
  private isOver = false

  constructor(conversation: ShareConversation, publish: (state: ShareState) => void) {
    this.conversation = conversation
    this.publish = publish
  }

  async start(choice: ShareChoice): Promise<void> {
    this.report({ error: null, permissionGuide: null, publishError: null })
    this.choice = choice
    try {
      const capture = await this.takeScreen(choice)
      if (!capture) return
      this.carrier = await carriers[choice.mode]({
        conversation: this.conversation,
        choice,
        quality: qualityOf(choice),
        capture,
        report: (change) => this.report(change),
        onEnd: (end) => this.onEnd(end),
      })
      this.report({ isSharing: true })
    } catch (failure) {
      this.endAll()
      this.report({ ...initialShareState, error: errorMessage(failure) })
    }
  }

  /** Captures the same source anew, which helps when its window has changed. On a failure the old picture goes on. */
  async recapture(): Promise<void> {
    if (!this.choice) return
    const before = this.state.capture
    let capture: MediaStream | undefined
    try {
      capture = await getScreenStream(this.choice.source.id, qualityOf(this.choice))
      if (this.isOver) return stopTracks(capture)
      showPicture(capture, !this.state.isPaused)
      this.report({ capture })
      await this.carrier?.replaceCapture(capture)
      stopTracks(before)
    } catch (failure) {
      stopTracks(capture)
      this.report({ capture: before })
      console.warn('[screen-share] 소스 변경 실패:', errorMessage(failure))
    }
  }

  togglePaused(): void {
    const isPaused = !this.state.isPaused
    showPicture(this.state.capture, !isPaused)
    this.carrier?.setPaused(isPaused)
    this.report({ isPaused })
  }

  /** For the stop button, and for a window that goes away. */
  end(): void {
    this.isOver = true
    this.endAll()
  }

  private async takeScreen(choice: ShareChoice): Promise<MediaStream | null> {
    const access = await withScreenAccess(() => getScreenStream(choice.source.id, qualityOf(choice))).catch((failure) => {
      throw new Error(`화면 캡처에 실패했습니다: ${errorMessage(failure)}`)
    })
    if (access.kind === 'forbidden') {
      this.report({ permissionGuide: access.guide })
      return null
    }
    const capture = access.result
    this.report({ capture })
    this.onEnd(() => stopTracks(this.state.capture))
    void markScreenActive(true)
    this.onEnd(() => markScreenActive(false))
    return capture
  }

  private onEnd(end: () => unknown): void {
    this.endings.push(end)
    if (!this.isOver) return
    this.endAll()
    throw new Error('The share is over.')
  }

  private endAll(): void {
    for (const end of this.endings.splice(0).reverse()) void carryOut(end)
  }

  private report(change: Partial<ShareState>): void {
    this.state = { ...this.state, ...change }
    this.publish(this.state)
  }
}

/** Begins at once, since the window may be going away. One end that fails does not keep back the others. */
async function carryOut(end: () => unknown): Promise<void> {
  try {
    await end()
  } catch (failure) {
    console.warn('[screen-share] could not end', errorMessage(failure))
  }
}

function qualityOf({ resolution: { width, height }, fps }: ShareChoice): ScreenQuality {
  return screenQuality(width, height, fps)
}
