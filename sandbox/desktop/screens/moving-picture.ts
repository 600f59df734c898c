import type { Unsubscribe } from '~/platform/bridge/events'
import type { DrawingChange, DrawingOrder } from './drawing-worker'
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

/** Tells what the source looks like whenever that changes. */
type FollowScreen = (show: (screen: DrawnScreen) => void) => Unsubscribe

/** The source as a stream, drawn until its last track, copies included, is stopped. */
export function streamScreen(screen: DrawnScreen, limits: Limits, follow: FollowScreen): MediaStream {
  const track = new MediaStreamTrackGenerator({ kind: 'video' })
  const order: DrawingOrder = {
    kind: 'begin',
    screen,
    ...fittedSize(screen, limits),
    everyMs: 1000 / Math.min(usualFrameRate, limits.maxFrameRate ?? usualFrameRate),
    frames: track.writable,
  }
  const worker = new DrawingWorker()
  worker.postMessage(order, [track.writable])
  worker.onmessage = follow((changed) => worker.postMessage({ kind: 'change', screen: changed } satisfies DrawingChange))
  return new MediaStream([track])
}
