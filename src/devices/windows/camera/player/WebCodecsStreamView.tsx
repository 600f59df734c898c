/*
 * Shows a stream that a WebCodecs player draws onto a canvas, with tools to pause, record and take
 * snapshots. A hook below owns the player and turns its callbacks into one state object, from
 * which the view draws badge, figures and errors. Snapshots read the canvas, whereas recording
 * works from the camera's address and session. Short notices about snapshots take precedence over
 * lasting errors and clear themselves after a while.
 */
import { Camera, Circle, Pause, Play, Square } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { pause } from '~/foundation/async/pacing/pause'
import { useAction } from '~/foundation/async/use-action'
import { useTWith } from '~/foundation/i18n/provider'
import { errorMessage } from '~/platform/bridge/errors'
import { type StreamStats, type StreamStatus, WebCodecsStreamPlayer } from '../stream/stream-player'
import { type FitProps, fitLook } from './fit'
import { PlayerBadge, PlayerFrame, type PlayerNotice } from './PlayerFrame'
import { PlayerToolButton } from './PlayerToolButton'
import type { PlayerParams } from './player-params'
import { canvasToPng, fileTime, saveSnapshotImage } from './snapshot'
import { playerTexts } from './texts'
import { useStreamRecording } from './use-stream-recording'

const noFrameNoticeMs = 2500
const snapshotNoticeMs = 3000

type WebCodecsStreamViewProps = FitProps & Pick<PlayerParams, 'ws' | 'rtsp' | 'name' | 'codec' | 'session_id'>

/** A stream that the host sends as it comes from the camera. */
export function WebCodecsStreamView({ ws, rtsp, name, codec, session_id, fit, onFitChange }: WebCodecsStreamViewProps) {
  const t = useTWith(playerTexts)
  // The refs give the handlers below direct access to the canvas and the player; state holds what
  // is to be rendered.
  const { canvasRef, playerRef, state } = useStreamPlayer(ws, codec)
  const [isPaused, setPaused] = useState(false)
  const [notice, setNotice] = useState<PlayerNotice | null>(null)
  // Without an rtsp address the tools show a text in place of the record button.
  const recording = useStreamRecording({ rtsp, session_id, name })
  const isLive = state.status === 'live'

  // Shows a notice for the given time. Callers do not await it, so a snapshot action is finished
  // without waiting for its notice to go.
  const show = async (shown: PlayerNotice, ms: number) => {
    setNotice(shown)
    await pause(ms)
    // Compares by identity, so an older timer cannot clear a newer notice. If a 2500 ms notice is
    // followed by a 3000 ms one after 2000 ms, the second stays until 5000 ms.
    setNotice((current) => (current === shown ? null : current))
  }

  // The player does not report pausing back, so it and the state are set together here, both to
  // the opposite of what was rendered.
  const togglePause = () => {
    const player = playerRef.current
    if (!player) return console.warn('[player] togglePause: no player yet')
    player.setPaused(!isPaused)
    setPaused(!isPaused)
    console.log(`[player] paused=${!isPaused}`)
  }

  const snapshot = useAction(
    async () => {
      const canvas = canvasRef.current
      // Before the first frame the canvas holds no picture, so a notice is shown instead of saving
      // a blank image.
      if (!canvas || state.firstFrameMs === null)
        return void show({ level: 'error', text: t('player.snapshotFailNoFrame') }, noFrameNoticeMs)
      const image = await canvasToPng(canvas)
      const { saved, path } = await saveSnapshotImage(`${name || 'snapshot'}-${fileTime(Date.now())}`, image)
      console.log(`[player] snapshot saved=${saved} path=${path}`)
      // The notice names just the last part of the path: /shots/door.png gives door.png. With no
      // path, or when nothing was saved, there is no success notice.
      const filename = path?.split('/').at(-1)
      if (saved && filename) void show({ level: 'success', text: t('player.snapshotSavedToast', { filename }) }, snapshotNoticeMs)
    },
    {
      onFailure(failure) {
        console.error('[player] snapshot fail', failure)
        void show({ level: 'error', text: t('player.snapshotFail', { reason: errorMessage(failure) }) }, snapshotNoticeMs)
      },
    },
  )

  // A stream error hides a recording error, and either one shows just while no timed notice is up.
  const error = state.error ?? recording.toggle.error
  return (
    <PlayerFrame
      name={name || 'RTSP'}
      fit={fit}
      onFitChange={onFitChange}
      notice={notice ?? (error ? { level: 'error', text: error } : null)}
      status={
        <>
          <PlayerBadge tone={statusLooks[state.status].tone}>{t(statusLooks[state.status].text)}</PlayerBadge>
          {recording.isRecording && <PlayerBadge tone="rose">{t('player.badgeRec')}</PlayerBadge>}
          <p className="ml-auto min-w-0 shrink-99 truncate text-muted text-small">
            {codec.toUpperCase()} · {t('player.badgeHwAccel')}
            {isLive && ` ${state.stats.kbps} kbps · ${state.stats.fps} fps ${t('player.firstFrameMs', { ms: state.firstFrameMs ?? 0 })}`}
          </p>
        </>
      }
      tools={
        <>
          <PlayerToolButton title={t(isPaused ? 'player.tooltipPlay' : 'player.tooltipPause')} active={isPaused} onClick={togglePause}>
            {isPaused ? <Play size={14} /> : <Pause size={14} />}
            {t(isPaused ? 'player.play' : 'player.pause')}
          </PlayerToolButton>
          {rtsp ? (
            <PlayerToolButton
              title={t(recording.isRecording ? 'player.recordStopTitle' : 'player.recordStartTitle')}
              active={recording.isRecording}
              activeColor="rose"
              busy={recording.toggle.isBusy}
              onClick={() => recording.toggle.run()}
            >
              {recording.isRecording ? <Square size={14} /> : <Circle size={14} />}
              {t(recording.isRecording ? 'player.recordStop' : 'player.recordStart')}
            </PlayerToolButton>
          ) : (
            <span className="px-3 text-muted text-small">{t('player.recordNoInfo')}</span>
          )}
          <PlayerToolButton title={t('player.snapshotTitle')} busy={snapshot.isBusy} onClick={() => snapshot.run()}>
            <Camera size={14} />
            {t('player.snapshot')}
          </PlayerToolButton>
        </>
      }
    >
      <canvas ref={canvasRef} width={960} height={540} aria-label={name || 'RTSP'} className={fitLook(fit, true)} />
      {isPaused && (
        <span className="pointer-events-none absolute rounded-8 bg-black/60 px-4 py-2 font-semibold text-title text-white">
          {t('player.pausedOverlay')}
        </span>
      )}
    </PlayerFrame>
  )
}

/**
 * Has an entry for each StreamStatus. With as const the tones and text keys keep their literal
 * types, which the badge's tone prop requires.
 */
const statusLooks = {
  connecting: { tone: 'amber', text: 'player.statusConnecting' },
  live: { tone: 'green', text: 'player.statusLive' },
  ended: { tone: 'rose', text: 'player.statusEnded' },
} as const

interface StreamState {
  status: StreamStatus
  /** How long the first picture took; null before it. */
  firstFrameMs: number | null
  /**
   * Replaced as a whole by each report of the player, not added up.
   */
  stats: StreamStats
  /** Only until the first picture, and why the stream has ended; from all else the player recovers by itself. */
  error: string | null
}

/**
 * The state before a player has reported anything, and again after one is destroyed.
 */
const connecting: StreamState = { status: 'connecting', firstFrameMs: null, stats: { kbps: 0, fps: 0, decoded: 0 }, error: null }

/**
 * Owns the player for one address and codec. Its callbacks touch nothing but the state setter and
 * the start time, so the effect needs no other dependencies and ordinary renders leave the stream
 * running.
 */
function useStreamPlayer(wsUrl: string, codec: string) {
  const canvasRef = useRef<HTMLCanvasElement>(null)
  const playerRef = useRef<WebCodecsStreamPlayer>(null)
  const [state, setState] = useState(connecting)
  useEffect(() => {
    const canvas = canvasRef.current
    // Without an address no player is made: the ref stays null and the status remains connecting.
    if (!canvas || !wsUrl) return
    // Taken before the player is created, so the first-frame time includes setting it up. A start
    // at 1000 and a frame at 1412.6 give 413 ms.
    const startedAt = performance.now()
    const player = new WebCodecsStreamPlayer({
      canvas,
      wsUrl,
      codec,
      // The first picture also clears an error from an earlier attempt, as the stream has
      // evidently got through.
      onFirstFrame: () => setState((before) => ({ ...before, error: null, firstFrameMs: Math.round(performance.now() - startedAt) })),
      onStatus: (status) => setState((before) => ({ ...before, status })),
      onStats: (stats) => setState((before) => ({ ...before, stats })),
      // Reads the latest state inside the updater. After the first picture a message is kept just
      // if the ended status was set before it; otherwise it is dropped.
      onError: ({ message }) =>
        setState((before) => (before.firstFrameMs === null || before.status === 'ended' ? { ...before, error: message } : before)),
    })
    playerRef.current = player
    // Runs on a new address or codec and on unmount. Clearing the ref keeps the pause button from
    // reaching a destroyed player, and the reset makes the next stream measure its own first
    // frame.
    return () => {
      player.destroy()
      playerRef.current = null
      setState(connecting)
    }
  }, [wsUrl, codec])
  return { canvasRef, playerRef, state }
}
