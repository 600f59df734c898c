/*
 * Plays one camera inside a grid and lays its name and state over the picture. The cell's mode
 * decides between a canvas fed by a WebCodecs player and the browser's own media elements. Both
 * report their status upwards to the cell, which shows bit rate and frame rate while live and a
 * text otherwise.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTWith } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import type { GridCellSpec } from '../../../cameras/camera-service'
import { MjpegPicture } from '../player/MjpegPicture'
import { playerTexts } from '../player/texts'
import { playMedia } from '../stream/media-source'
import { type StreamStatus, WebCodecsStreamPlayer } from '../stream/stream-player'

/** One camera of a grid. It shows no errors: a stream that can come back does so by itself. */
export function CameraGridCell({ cell }: { cell: GridCellSpec }) {
  const t = useTWith(playerTexts)
  // Shared by both kinds of picture. It stays at connecting until the mounted one reports
  // something else.
  const [status, setStatus] = useState<StreamStatus>('connecting')
  const [stats, setStats] = useState({ kbps: 0, fps: 0 })
  const { name, mode, ws_url, src, codec } = cell
  return (
    <li aria-label={name} className="relative flex min-h-0 min-w-0 items-center justify-center overflow-hidden bg-black">
      {mode === 'webcodecs' && ws_url && <StreamCanvas wsUrl={ws_url} codec={codec} onStatus={setStatus} onStats={setStats} />}
      {mode === 'native' && src && <MediaCell src={src} name={name} onStatus={setStatus} />}
      <div className="absolute inset-x-0 top-0 flex gap-2 bg-linear-to-b from-black/70 to-transparent px-3 pt-2 pb-5 text-small">
        <span className="truncate font-semibold text-white">{name}</span>
        {status === 'live' ? (
          <span className="ml-auto shrink-0 text-emerald-200">
            {stats.kbps}kbps {stats.fps}fps
          </span>
        ) : (
          <span className={classes('ml-auto shrink-0', status === 'ended' ? 'text-rose-200' : 'text-amber-200')}>
            {t(status === 'ended' ? 'player.statusEnded' : 'player.statusConnecting')}
          </span>
        )}
      </div>
    </li>
  )
}

interface StreamCanvasProps {
  wsUrl: string
  codec: string
  onStatus(status: StreamStatus): void
  onStats(stats: { kbps: number; fps: number }): void
}

/**
 * Ties a player's life to the canvas: one is created per address and codec, and destroyed when
 * either changes or the cell goes away.
 */
function StreamCanvas({ wsUrl, codec, onStatus, onStats }: StreamCanvasProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null)
  // Effect events call the latest callbacks without being dependencies of the effect. As
  // dependencies, a parent passing a new function on each render would restart the stream each
  // time.
  const tellStatus = useEffectEvent(onStatus)
  const tellStats = useEffectEvent(onStats)
  useEffect(() => {
    const canvas = canvasRef.current
    if (!canvas) return
    const player = new WebCodecsStreamPlayer({
      canvas,
      wsUrl,
      codec,
      onStatus: (status) => tellStatus(status),
      onStats: (stats) => tellStats(stats),
    })
    return () => player.destroy()
  }, [wsUrl, codec])
  // The attributes give the drawing buffer its starting size, 640 by 360. The classes set the size
  // on screen, where object-contain keeps the proportions.
  return <canvas ref={canvasRef} width={640} height={360} className="size-full object-contain" />
}

/**
 * Plays a native source either as an MJPEG picture or as a video, and reports live or ended to the
 * cell.
 */
function MediaCell({ src, name, onStatus }: { src: string; name: string; onStatus(status: StreamStatus): void }) {
  const videoRef = useRef<HTMLVideoElement>(null)
  const tellEnd = useEffectEvent(() => onStatus('ended'))
  // For an MJPEG picture no video is mounted, so the ref is null and the effect starts nothing.
  // Otherwise the function that playMedia returns becomes the cleanup for this address.
  useEffect(() => (videoRef.current ? playMedia(videoRef.current, src, () => tellEnd()) : undefined), [src])
  const tellLive = () => onStatus('live')
  // Gateways put more behind the path than the player window takes for one.
  if (/\/mjpeg/i.test(src)) {
    const tellFailure = () => onStatus('ended')
    return <MjpegPicture src={src} name={name} className="size-full object-contain" onReady={tellLive} onError={tellFailure} />
  }
  // An error event counts as the end just while the element has a src attribute; without one it is
  // ignored.
  return (
    <video
      ref={videoRef}
      autoPlay
      muted
      playsInline
      className="size-full object-contain"
      onLoadedMetadata={tellLive}
      onEnded={() => onStatus('ended')}
      onError={({ currentTarget: video }) => video.getAttribute('src') && onStatus('ended')}
    />
  )
}
