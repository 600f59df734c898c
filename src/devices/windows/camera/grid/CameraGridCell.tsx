import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTWith } from '~/foundation/i18n/provider'
import type { GridCellSpec } from '../../../cameras/camera-service'
import { MjpegPicture } from '../player/MjpegPicture'
import { playerTexts } from '../player/texts'
import { playMedia } from '../stream/media-source'
import { WebCodecsStreamPlayer } from '../stream/stream-player'

/** One camera of a grid. It shows no errors: a stream that can come back does so by itself. */
export function CameraGridCell({ cell }: { cell: GridCellSpec }) {
  const t = useTWith(playerTexts)
  const [isReady, setReady] = useState(false)
  const [stats, setStats] = useState({ kbps: 0, fps: 0 })
  const { name, mode, ws_url, src, codec } = cell
  const onReady = () => setReady(true)
  return (
    <li aria-label={name} className="relative flex min-h-0 min-w-0 items-center justify-center overflow-hidden bg-black">
      {mode === 'webcodecs' && ws_url && <StreamCanvas wsUrl={ws_url} codec={codec} onReady={onReady} onStats={setStats} />}
      {mode === 'native' && src && <MediaCell src={src} name={name} onReady={onReady} />}
      <div className="absolute inset-x-0 top-0 flex gap-2 bg-linear-to-b from-black/70 to-transparent px-3 pt-2 pb-5 text-small">
        <span className="truncate font-semibold text-white">{name}</span>
        {isReady ? (
          <span className="ml-auto shrink-0 text-emerald-200">
            {stats.kbps}kbps {stats.fps}fps
          </span>
        ) : (
          <span className="ml-auto shrink-0 text-amber-200">{t('player.statusConnecting')}</span>
        )}
      </div>
    </li>
  )
}

interface StreamCanvasProps {
  wsUrl: string
  codec: string
  onReady(): void
  onStats(stats: { kbps: number; fps: number }): void
}

function StreamCanvas({ wsUrl, codec, onReady, onStats }: StreamCanvasProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null)
  const tellReady = useEffectEvent(onReady)
  const tellStats = useEffectEvent(onStats)
  useEffect(() => {
    const canvas = canvasRef.current
    if (!canvas) return
    const player = new WebCodecsStreamPlayer({
      canvas,
      wsUrl,
      codec,
      onFirstFrame: () => tellReady(),
      onStats: (stats) => tellStats(stats),
    })
    return () => player.destroy()
  }, [wsUrl, codec])
  return <canvas ref={canvasRef} width={640} height={360} className="size-full object-contain" />
}

function MediaCell({ src, name, onReady }: { src: string; name: string; onReady(): void }) {
  const videoRef = useRef<HTMLVideoElement>(null)
  useEffect(() => (videoRef.current ? playMedia(videoRef.current, src) : undefined), [src])
  // Gateways put more behind the path than the player window takes for one.
  if (/\/mjpeg/i.test(src)) return <MjpegPicture src={src} name={name} className="size-full object-contain" onReady={onReady} />
  return <video ref={videoRef} autoPlay muted playsInline className="size-full object-contain" onLoadedMetadata={onReady} />
}
