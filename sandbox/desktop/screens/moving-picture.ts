import type { DrawingOrder } from './drawing-worker'
import DrawingWorker from './drawing-worker?worker&inline'
import type { DrawnScreen } from './drawn-screens'

interface Limits {
  maxWidth?: number
  maxHeight?: number
  maxFrameRate?: number
}

/** A track that is filled frame by frame. Only Chromium has it, and the types of the web lack it. */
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
  const track = new MediaStreamTrackGenerator({ kind: 'video' })
  const order: DrawingOrder = {
    screen,
    ...fittedSize(screen, limits),
    everyMs: 1000 / Math.min(usualFrameRate, limits.maxFrameRate ?? usualFrameRate),
    frames: track.writable,
  }
  new DrawingWorker().postMessage(order, [track.writable])
  return new MediaStream([track])
}
