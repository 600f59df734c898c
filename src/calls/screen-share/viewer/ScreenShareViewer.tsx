/*
 * Shows somebody's shared screen in a video element, with a title, covers for waiting and for the
 * end, and a panel when an Android session comes with it. `watchScreen` reports partial changes,
 * which `useWatching` merges into one state; the stream in that state goes on to
 * `useStreamPlayback`, the other fields decide which cover lies over the picture. A new try
 * replaces the whole inner component, so nothing of the failed one is carried over.
 */
import { MonitorUp, MonitorX } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { AndroidControlPanel } from './android/AndroidControlPanel'
import { useStreamPlayback } from './stream-playback'
import { type ViewerMode, type WatchState, watchScreen } from './watching'

interface ScreenShareViewerProps {
  callId: string
  /** Who shares, until the share itself says so. */
  fromName?: string
  mode?: ViewerMode
  /**
   * Needed when `mode` is "join", which ends at once without it.
   */
  sharerDeviceId?: string
  /**
   * Needed when `mode` is "broadcast", for the same reason.
   */
  broadcastId?: string
  /** A shared Android device whose screen this is, to be operated from here. */
  androidSessionId?: string
  androidDeviceLabel?: string
  /** Covers the whole area instead of its place in it. */
  fullscreen?: boolean
  /** The share was there and has ended. */
  onEnded(): void
  /** There is nothing to watch, which the view says by itself. */
  onUnavailable?(): void
}

/** Somebody's screen. It keeps to the share it began with: for another one, give it another `key`. */
export function ScreenShareViewer(share: ScreenShareViewerProps) {
  // Serves as the `key`: going from 0 to 1 unmounts the first attempt, whose cleanup ends its
  // watching, and mounts another with fresh state.
  const [attempt, setAttempt] = useState(0)
  return <Attempt key={attempt} {...share} onRetry={() => setAttempt(attempt + 1)} />
}

function Attempt({ fromName = '', fullscreen = false, onRetry, ...share }: ScreenShareViewerProps & { onRetry(): void }) {
  const { status, stream, name, errorText, canRetry } = useWatching({ ...share, fromName })
  // A refused start sets `needsTap`; the cover then calls `play` from within the press, which the
  // platform accepts.
  const { videoRef, needsTap, play } = useStreamPlayback(stream)
  // An id of blanks becomes empty here and shows no panel, just like a missing one.
  const androidSessionId = share.androidSessionId?.trim()
  const isWaiting = status === 'connecting' || status === 'reconnecting'
  return (
    <div className={classes('dark-window overflow-hidden bg-black text-white', fullscreen ? 'absolute inset-0' : 'relative size-full')}>
      <video ref={videoRef} muted playsInline aria-label={screenTitle(name)} className="size-full object-contain" />
      <header className="pointer-events-none absolute top-2 left-2 flex max-w-[calc(100%-16px)] items-center gap-2 rounded-8 bg-black/70 px-2.5 py-1 font-semibold text-small">
        <MonitorUp size={14} aria-hidden="true" />
        <h1 className="truncate">{screenTitle(name)}</h1>
        {status === 'active' && <StatusDot tone="emerald" emphasis="pulsing" />}
      </header>
      {androidSessionId && <AndroidControlPanel remoteSessionId={androidSessionId} deviceLabel={share.androidDeviceLabel} />}
      {isWaiting && !errorText && (
        <div role="status" className="pointer-events-none absolute inset-0 flex flex-col items-center justify-center gap-3 bg-black/55">
          <Spinner size={24} />
          {status === 'connecting' ? '연결 중…' : '재연결 중…'}
        </div>
      )}
      {status === 'ended' && (
        <div
          role="alert"
          className="absolute inset-0 flex flex-col items-center justify-center gap-3 bg-black/80 p-6 text-center text-reading"
        >
          <MonitorX size={28} aria-hidden="true" className="text-muted" />
          {errorText ?? '화면 공유가 종료되었습니다.'}
          {canRetry && <Button onClick={onRetry}>다시 시도</Button>}
        </div>
      )}
      {needsTap && status !== 'ended' && (
        <button type="button" onClick={() => void play()} className="absolute inset-0 bg-black/60 font-semibold text-title">
          ▶ 탭하여 재생
        </button>
      )}
    </div>
  )
}

const screenTitle = (name: string) => (name ? `${name} 님의 화면` : '화면 공유')

/** Watches for as long as the view is shown. */
function useWatching({
  callId,
  fromName,
  mode = 'push',
  sharerDeviceId,
  broadcastId,
  ...owner
}: ScreenShareViewerProps & { fromName: string }) {
  // `fromName` counts only for the first render. A name that the share reports replaces it.
  const [state, setState] = useState<WatchState>({
    status: 'connecting',
    stream: null,
    name: fromName,
    errorText: null,
    canRetry: false,
  })
  // Effect events call the callbacks of the latest render, so a parent may pass new functions each
  // time without restarting the watch.
  const onEnded = useEffectEvent(() => owner.onEnded())
  const onUnavailable = useEffectEvent(() => owner.onUnavailable?.())
  // Each change is laid over the state before it: `{ status: 'ended' }` alone keeps the stream and
  // the name.
  const start = useEffectEvent(() =>
    watchScreen(
      { callId, mode, sharerDeviceId, broadcastId },
      { report: (change) => setState((before) => ({ ...before, ...change })), onEnded, onUnavailable },
    ),
  )
  // Runs once per mount, so a changed `callId` has no effect without a new `key`. `start()`
  // returns the function that stops watching.
  useEffect(() => endWithWindow(start()), [])
  return state
}
