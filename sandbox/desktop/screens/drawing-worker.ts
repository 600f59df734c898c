import { type DrawnScreen, drawScreen } from './drawn-screens'

export interface DrawingOrder {
  kind: 'begin'
  screen: DrawnScreen
  width: number
  height: number
  everyMs: number
  /** Closes when nobody uses the picture any more. */
  frames: WritableStream<VideoFrame>
}

/** What the source looks like from now on. */
export interface DrawingChange {
  kind: 'change'
  screen: DrawnScreen
}

/** As on most screens little changes from one frame to the next, which is also what encoders are quick with. */
const changeEveryMs = 250

let screen: DrawnScreen

/** Draws away from the page, which would stand still under it, and with a clock that goes on while the window lies behind others. */
function begin({ width, height, everyMs, frames }: DrawingOrder): void {
  const surface = new OffscreenCanvas(width, height).getContext('2d', { alpha: false, willReadFrequently: true })
  if (!surface) throw new Error('This browser draws no pictures.')
  const writer = frames.getWriter()
  let drawn = 0
  function sendFrame(): void {
    if (!surface) return
    const change = Math.floor(Date.now() / changeEveryMs)
    if (change !== drawn) drawScreen(surface, screen, Date.now())
    drawn = change
    const frame = new VideoFrame(surface.canvas, { timestamp: performance.now() * 1000 })
    writer.write(frame).catch(() => {
      frame.close()
      postMessage('over')
      close()
    })
  }
  sendFrame()
  setInterval(sendFrame, everyMs)
}

addEventListener('message', ({ data }: MessageEvent<DrawingOrder | DrawingChange>) => {
  screen = data.screen
  if (data.kind === 'begin') begin(data)
})
