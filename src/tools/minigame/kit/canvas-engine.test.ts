// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { createLoop } from './canvas-engine'

/** Display frames, played by hand. */
let frames: FrameRequestCallback[] = []
/**
 * `splice(0)` empties the list before the frames run, so the frame each of them requests waits for
 * the next call.
 */
const showFrame = (at: number) => frames.splice(0).forEach((frame) => void frame(at))

beforeEach(() => {
  frames = []
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => frames.push(frame))
  vi.stubGlobal('cancelAnimationFrame', () => frames.splice(0))
})

/**
 * The frame at 0 only sets the loop's clock: no time has passed, so no step is made yet.
 */
function playing() {
  const step = vi.fn()
  const scene = { fieldHeight: 100, minWidth: 100, minHeight: 100, reset() {}, step, draw() {}, resize() {} }
  const loop = createLoop(document.createElement('canvas'), scene, () => undefined)
  loop.start()
  loop.setStatus('running')
  showFrame(0)
  return { loop, step }
}

test.each([30, 60, 75, 144, 240])('a game makes sixty steps a second on a display of %s Hz', (rate) => {
  const { step } = playing()
  for (let frame = 1; frame <= 10 * rate; frame++) showFrame((frame * 1000) / rate)
  // Ten seconds make 600 steps. Adding up fractions of a millisecond may leave the last one just
  // short, hence the tolerance of one.
  expect(Math.abs(step.mock.calls.length - 600)).toBeLessThanOrEqual(1)
})

test('a slow frame is caught up on by and by, a long absence is not', () => {
  const { step } = playing()
  const stepsUntil = (at: number) => {
    step.mockClear()
    showFrame(at)
    return step.mock.calls.length
  }
  // Of 8.5 steps the limit lets five through, and 3.5 stay owed.
  expect(stepsUntil(8.5 * (1000 / 60))).toBe(5)
  // Another 0.1 makes 3.6: three are played and 0.6 stays.
  expect(stepsUntil(8.6 * (1000 / 60))).toBe(3)
  // More than a second has passed, so it counts as one step: 1.6 gives one.
  expect(stepsUntil(4000)).toBe(1)
})

test('a crash ends the steps of its frame; rest and leaving end all others', () => {
  const { loop, step } = playing()
  step.mockImplementation(() => loop.setStatus('crashed'))
  // 60 ms are worth three steps, but the first one crashes the game.
  showFrame(60)
  expect(step).toHaveBeenCalledTimes(1)

  loop.reset()
  loop.setStatus('running')
  loop.pause()
  for (let at = 100; at < 900; at += 16) showFrame(at)
  expect(step).toHaveBeenCalledTimes(1)
  loop.resume()
  // Resuming forgets the time of the last frame, so this one only sets the clock again.
  showFrame(900)
  expect(step).toHaveBeenCalledTimes(1)
  loop.stop()
  expect(frames).toEqual([])
})
