import { type DrawnScreen, drawScreen } from './drawn-screens'

interface Limits {
  maxWidth?: number
  maxHeight?: number
  maxFrameRate?: number
}

/** A track that a page fills frame by frame. Only Chromium has it, and the types of the web lack it. */
interface WrittenTrack extends MediaStreamTrack {
  writable: WritableStream<VideoFrame>
}
declare const MediaStreamTrackGenerator: new (options: { kind: 'video' }) => WrittenTrack

const usualFrameRate = 30

/** The size of the source's picture within the limits, in even numbers, as encoders want them. */
export function fittedSize({ width, height, density }: DrawnScreen, { maxWidth = Infinity, maxHeight = Infinity }: Limits) {
  const scale = Math.min(density, maxWidth / width, maxHeight / height)
  const even = (length: number) => Math.round((length * scale) / 2) * 2
  return { width: even(width), height: even(height) }
}

/** The source as a stream, drawn until its last track, copies included, is stopped. */
export function streamScreen(screen: DrawnScreen, limits: Limits): MediaStream {
  const { width, height } = fittedSize(screen, limits)
  const surface = new OffscreenCanvas(width, height).getContext('2d', { alpha: false, willReadFrequently: true })
  if (!surface) throw new Error('This browser draws no pictures.')
  const track = new MediaStreamTrackGenerator({ kind: 'video' })
  const writer = track.writable.getWriter()

  function draw(): void {
    if (!surface) return
    drawScreen(surface, screen, Date.now())
    const frame = new VideoFrame(surface.canvas, { timestamp: performance.now() * 1000 })
    writer.write(frame).catch(() => {
      frame.close()
      stop()
    })
  }
  const stop = repeat(draw, 1000 / Math.min(usualFrameRate, limits.maxFrameRate ?? usualFrameRate))
  draw()
  return new MediaStream([track])
}

/** By a worker's clock, which goes on evenly while the sharer's window lies behind others. */
function repeat(task: () => void, everyMs: number): () => void {
  const address = URL.createObjectURL(new Blob([`setInterval(() => postMessage(0), ${everyMs})`]))
  const clock = new Worker(address)
  clock.onmessage = task
  return () => {
    clock.terminate()
    URL.revokeObjectURL(address)
  }
}
