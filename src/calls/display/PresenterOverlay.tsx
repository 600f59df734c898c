/*
 * Covers the room's display with the viewer of the latest cast and names a new presenter for 2.5
 * seconds after a takeover. Signals pass through `castOf`, and the invitations among them through
 * `afterCast`, into one state that holds both the cast and the banner. When the viewer reports an
 * end or a failure, the cast is cleared and the overlay goes.
 */
import { useEffect, useState } from 'react'
import { signalBus } from '~/calls/engine/signal-bus'
import { ScreenShareViewer } from '../screen-share/viewer/ScreenShareViewer'
import { afterCast, castOf, noCast } from './casts'

const bannerMs = 2500

/** Shows whatever screen is cast to this room, over everything else. */
export function PresenterOverlay() {
  const [{ cast, takenOverBy }, setState] = useState(noCast)
  useEffect(
    () =>
      signalBus.subscribeAll((signal) => {
        const next = castOf(signal)
        // The subscription is made once, so it needs the updater form; a captured state would stay
        // the first one.
        if (next) setState((state) => afterCast(state, next))
      }),
    [],
  )
  useEffect(() => {
    if (!takenOverBy) return
    const timer = setTimeout(() => setState((state) => ({ ...state, takenOverBy: null })), bannerMs)
    // `afterCast` makes a new object for each takeover, so a second one within the 2.5 seconds
    // drops this timer and gets its full time.
    return () => clearTimeout(timer)
  }, [takenOverBy])

  // The hooks stand above this return, so signals are still heard while nothing is shown.
  if (!cast) return null
  // The next cast may be there already, though not yet on the page.
  const clear = () => setState((state) => (state.cast === cast ? { ...state, cast: null } : state))
  // The key gives a new call a fresh viewer instead of passing it to the one that shows the old
  // call.
  return (
    <div className="absolute inset-0 z-modal bg-black">
      <ScreenShareViewer
        key={cast.callId}
        callId={cast.callId}
        fromName={cast.presenter}
        fullscreen
        onEnded={clear}
        onUnavailable={clear}
      />
      {takenOverBy && (
        <p
          role="status"
          className="-translate-x-1/2 absolute bottom-12 left-1/2 animate-fade-in rounded-12 bg-ink/85 px-6 py-3 font-semibold text-figure text-white"
        >
          이제 {takenOverBy.presenter} 님의 화면을 표시합니다
        </p>
      )}
    </div>
  )
}
