/*
 * Joins the parts of a running screen: the playlist from the server goes to the slideshow, or the
 * idle screen stands in while there are no items. The slideshow reports back in two ways. The
 * start of an item is noted in `onScreen`, which the next heartbeat reads, and its end goes into
 * the queue of play events. That queue is emptied by full batches, by a timer, on leaving, and
 * when the page or the component goes.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { withMediaToken } from '~/foundation/server/media-url'
import type { SignageHeartbeat, SignageOrientation } from '../digital-signage/records'
import { createPlayEventQueue } from './play-events'
import { SignageIdleScreen } from './SignageIdleScreen'
import { SignageSlideshow } from './SignageSlideshow'
import { type Connection, createDeviceClient } from './service'
import { signageEventFlushMs, signageHeartbeatMs } from './timings'
import { usePlayerPlaylist } from './use-player-playlist'

interface SignagePlayerProps extends Connection {
  /** Counts while the server names none. */
  orientation?: SignageOrientation
  /**
   * Used on the idle screen when the playlist names no display or an empty name.
   */
  displayNameFallback?: string
  /** Empty while it is not known. */
  appVersion?: string
  /** Without it there is no way out. */
  onExit?(): void
  exitLabel?: string
}

/** Plays what the server chose for this device, and tells it what was shown. */
export function SignagePlayer(props: SignagePlayerProps) {
  const { base, token, orientation = 'landscape', displayNameFallback = '디지털 사이니지', appVersion = '', onExit } = props
  const { exitLabel = '나가기' } = props
  // Made once for each mount: a later `base` or `token` does not reach this client.
  const [client] = useState(() => createDeviceClient({ base, token }))
  // Holds the events that still wait, so it has to stay the same one through all renderings.
  const [events] = useState(() => createPlayEventQueue(client))
  const { playlist, isOnline } = usePlayerPlaylist(client, token)
  // A ref, because the start of an item needs no new rendering; the heartbeat reads it when it is
  // due.
  const onScreen = useRef<Pick<SignageHeartbeat, 'current_asset_id' | 'current_playlist_id'>>({
    current_asset_id: null,
    current_playlist_id: null,
  })

  // An effect event sees the playlist of the latest rendering, though the interval that calls it
  // is not set again for a new one.
  const beat = useEffectEvent(() => {
    const heartbeat = {
      ...onScreen.current,
      app_version: appVersion || null,
      ...screenSize(),
      resolved_revision: playlist?.revision ?? null,
    }
    // The server notices by itself when none arrives.
    client.postHeartbeat(heartbeat).catch(() => undefined)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a version that becomes known is told at once
  useEffect(() => {
    // An interval first fires after its full time, so the server would otherwise hear nothing
    // until then.
    beat()
    const timer = setInterval(() => beat(), signageHeartbeatMs)
    return () => clearInterval(timer)
  }, [appVersion])

  useEffect(() => {
    // Sends what has not filled a batch, and tries again what an earlier sending left.
    const timer = setInterval(() => void events.flush(), signageEventFlushMs)
    // `true` lets the request outlive the page; an ordinary one may be cut off as the page closes.
    const flushLast = () => void events.flush(true)
    window.addEventListener('pagehide', flushLast)
    return () => {
      clearInterval(timer)
      window.removeEventListener('pagehide', flushLast)
      // After an unmount no timer sends what is left, so it goes now.
      flushLast()
    }
  }, [events])

  const leave = () => {
    // An ordinary flush is enough, since `onExit` may still ask and the player may go on.
    void events.flush()
    onExit?.()
  }
  useShortcuts((event) => {
    // While Korean is typed, the key itself reads "ㅇ".
    const isD = event.key.toLowerCase() === 'd' || event.code === 'KeyD'
    // Ctrl or Cmd is needed together with Shift. Without a way out the keys keep what they do
    // elsewhere.
    if (!onExit || !isD || !event.shiftKey || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    leave()
  })

  // The server's choice comes before the prop. For portrait the content is laid out with the sides
  // exchanged and then turned: on a screen of 1920 by 1080 it is 1080 wide and 1920 high, and
  // fills the screen after the quarter turn.
  const isPortrait = (playlist?.display?.orientation ?? orientation) === 'portrait'
  return (
    <main className="[container-type:size] fixed inset-0 overflow-hidden bg-black text-white">
      <div
        className={
          isPortrait ? 'absolute top-1/2 left-1/2 h-[100cqw] w-[100cqh] -translate-x-1/2 -translate-y-1/2 rotate-90' : 'absolute inset-0'
        }
      >
        {playlist && playlist.items.length > 0 ? (
          <SignageSlideshow
            items={playlist.items}
            playlistId={playlist.playlist_id}
            mediaSrc={(url) => withMediaToken(url, base, token)}
            onItemStart={({ asset_id }) => {
              // Takes the id from the playlist this slideshow was rendered with, so that asset and
              // playlist belong together.
              onScreen.current = { current_asset_id: asset_id, current_playlist_id: playlist.playlist_id }
            }}
            onItemEnd={events.add}
          />
        ) : (
          <SignageIdleScreen name={playlist?.display?.name || displayNameFallback} unpaired={playlist !== undefined && !playlist.display} />
        )}
      </div>
      {!isOnline && (
        <p role="status" className="absolute top-4 right-4 rounded-full bg-black/70 px-3 py-1 text-small ring-1 ring-white/25">
          오프라인 — 캐시 재생 중
        </p>
      )}
      {onExit && (
        <button
          type="button"
          {...tooltip(`${exitLabel} (⌘/Ctrl+Shift+D)`)}
          onClick={leave}
          className="absolute right-4 bottom-4 h-9 rounded-8 bg-black/70 px-4 opacity-0 ring-1 ring-white/25 transition-opacity hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-50"
        >
          {exitLabel}
        </button>
      )}
    </main>
  )
}

/** In physical pixels. */
function screenSize(): Pick<SignageHeartbeat, 'screen_w' | 'screen_h'> {
  // A width of 1280 at a ratio of 1.5 gives 1920. Fractional ratios need the rounding.
  const { screen, devicePixelRatio } = window
  return { screen_w: Math.round(screen.width * devicePixelRatio), screen_h: Math.round(screen.height * devicePixelRatio) }
}
