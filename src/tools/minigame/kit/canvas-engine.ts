export type GameStatus = 'waiting' | 'running' | 'crashed'

/** What the runner and the shooter have in common. Sizes are in CSS pixels. */
export interface CanvasEngine {
  start(): void
  stop(): void
  reset(): void
  pause(): void
  resume(): void
  status(): GameStatus
  resize(width: number, height: number): void
}

/** A game's own world. Its field always has the same height in units, and is wider in a wide place. */
interface Scene {
  fieldHeight: number
  /** In CSS pixels. */
  minWidth: number
  minHeight: number
  reset(): void
  /** A sixtieth of a second. */
  step(): void
  /** What goes on while nobody plays, with the time since the last frame in steps. */
  idle?(steps: number): void
  /** `ahead` is the part of the next step that has passed: on a screen faster than the steps, things move in between. */
  draw(context: CanvasRenderingContext2D, ahead: number): void
  resize(width: number): void
}

/** Whatever the display's rate, so that a game is equally fast on all of them. */
const stepMs = 1000 / 60
const maxStepsPerFrame = 5
/** A longer break than this was no slow frame: the page was not shown. */
const longestFrameMs = 1000

/** Runs a scene on a canvas, in steps of the same length. */
export function createLoop(canvas: HTMLCanvasElement, scene: Scene, onStatusChange: (status: GameStatus) => void) {
  const context = canvas.getContext('2d', { alpha: false })
  let status: GameStatus = 'waiting'
  let isPaused = false
  let frame: number | undefined
  let lastFrameAt: number | undefined
  let unplayedMs = 0
  let scale = 1

  function setStatus(next: GameStatus) {
    if (next === status) return
    status = next
    unplayedMs = 0
    if (next === 'running') lastFrameAt = undefined
    onStatusChange(next)
  }
  function draw() {
    if (context) scene.draw(context, status === 'running' ? Math.min(unplayedMs / stepMs, 1) : 0)
  }
  function play(elapsedMs: number) {
    unplayedMs += elapsedMs
    for (let steps = 0; steps < maxStepsPerFrame && unplayedMs >= stepMs && status === 'running'; steps++) {
      unplayedMs -= stepMs
      scene.step()
    }
  }
  function onFrame(now: number) {
    frame = requestAnimationFrame(onFrame)
    const elapsedMs = now - (lastFrameAt ?? now)
    lastFrameAt = now
    if (isPaused) return
    const countedMs = elapsedMs > longestFrameMs ? stepMs : elapsedMs
    if (status === 'running') play(countedMs)
    else scene.idle?.(countedMs / stepMs)
    draw()
  }
  function reset() {
    scene.reset()
    setStatus('waiting')
    unplayedMs = 0
    draw()
  }

  return {
    setStatus,
    status: () => status,
    /** CSS pixels for one unit of the field. */
    scale: () => scale,
    start() {
      lastFrameAt = undefined
      reset()
      frame ??= requestAnimationFrame(onFrame)
    },
    stop() {
      if (frame !== undefined) cancelAnimationFrame(frame)
      frame = undefined
    },
    reset,
    pause() {
      isPaused = true
    },
    resume() {
      isPaused = false
      lastFrameAt = undefined
    },
    resize(width: number, height: number) {
      const cssWidth = Math.max(width, scene.minWidth)
      const cssHeight = Math.max(height, scene.minHeight)
      const pixelRatio = Math.min(Math.max(window.devicePixelRatio || 1, 1), 2)
      scale = cssHeight / scene.fieldHeight
      canvas.width = Math.round(cssWidth * pixelRatio)
      canvas.height = Math.round(cssHeight * pixelRatio)
      canvas.style.width = `${cssWidth}px`
      canvas.style.height = `${cssHeight}px`
      context?.setTransform(scale * pixelRatio, 0, 0, scale * pixelRatio, 0, 0)
      scene.resize(cssWidth / scale)
      draw()
    },
  }
}
