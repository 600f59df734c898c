/*
 * Draws the bar of a running share: a small muted playback of the capture, a title with a clock, a
 * status line and the buttons. It keeps no copy of the share's state. Presses go to `share` or
 * `onStop`, and the bar changes when its parent passes a new `state`. Once the cast is over, a
 * fixed text replaces the clock and only the stop button stays enabled.
 */
import { Pause, Play, RefreshCw, Square } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { formatMediaClock } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { conversationLabel, type ShareConversation } from '../sharing/conversation'
import type { ScreenShare, ShareMode, ShareState } from '../sharing/screen-share'
import { useStreamPlayback } from '../viewer/stream-playback'
import { sharingStatus, sharingTitles } from './bar-status'

interface SharingBarProps {
  share: ScreenShare
  state: ShareState
  mode: ShareMode
  conversation: ShareConversation
  onStop(): void
}

/** All that is left of the window while the screen is shared. */
export function SharingBar({ share, state, mode, conversation, onStop }: SharingBarProps) {
  const { videoRef } = useStreamPlayback(state.capture)
  // The busy flag disables the button while a recapture runs, so a second press cannot start
  // another on top of it.
  const { run: recapture, isBusy: isRecapturing } = useAction(() => share.recapture())
  const { isCastOver } = state
  // Kept in a variable because it is used twice: the visible line may be cut off, and the tooltip
  // shows it in full.
  const status = sharingStatus(mode, state, conversationLabel(conversation))
  return (
    <div className="dark-window flex h-full items-center gap-3 px-3 [-webkit-app-region:drag]">
      <video
        ref={videoRef}
        muted
        playsInline
        aria-label="공유 중인 화면"
        className="h-12 w-20 shrink-0 rounded-6 bg-black object-contain"
      />
      <div className="min-w-0 grow">
        <p className="flex items-center gap-2 font-semibold text-ink">
          {isCastOver ? <StatusDot tone="slate" /> : <StatusDot tone="rose" emphasis="pulsing" />}
          {isCastOver ? (
            <span className="truncate">캐스트 종료됨</span>
          ) : (
            <span className="truncate">
              {sharingTitles[mode]} · <Elapsed />
            </span>
          )}
        </p>
        <p title={status} className="truncate text-muted text-small">
          {status}
        </p>
      </div>
      <div className="flex shrink-0 items-center gap-1 [-webkit-app-region:no-drag]">
        <IconButton label={state.isPaused ? '재개' : '일시정지'} disabled={isCastOver} onClick={() => share.togglePaused()}>
          {state.isPaused ? <Play /> : <Pause />}
        </IconButton>
        <IconButton label="현재 소스 다시 캡처" disabled={isRecapturing || isCastOver} onClick={() => void recapture()}>
          <RefreshCw />
        </IconButton>
        <Button variant="danger" size="small" icon={<Square size={12} fill="currentColor" />} title="공유 중지" onClick={onStop}>
          중지
        </Button>
      </div>
    </div>
  )
}

/** "12:30" since the bar appeared. */
function Elapsed() {
  // Passed as a function, so React calls it at the mount and keeps the result. A pause does not
  // stop the count.
  const [startedAt] = useState(Date.now)
  // The tick is in milliseconds like Date.now: 750,000 ms after the mount gives 750 seconds, shown
  // as 12:30. The hook sits here so that a tick redraws this text and not the whole bar.
  return formatMediaClock((useClockTick() - startedAt) / 1000)
}
