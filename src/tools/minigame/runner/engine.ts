/*
 * Ties the world's rules and the drawing to the canvas loop and offers them as one engine. The
 * loop holds the status and this code holds the world, which a reset replaces. A crash found in a
 * step sets the status first and then reports the score.
 */
import { type CanvasEngine, createLoop, type GameStatus } from '../kit/canvas-engine'
import { seededRandom } from '../kit/random'
import { drawRunner } from './drawing'
import { createRunnerWorld, duck, fieldHeight, jump, scoreOf, stepRunner, widenField } from './world'

interface RunnerCallbacks {
  onStatusChange(status: GameStatus): void
  onGameOver(score: number): void
  onMilestone(score: number): void
  onJump(): void
}

export interface RunnerEngine extends CanvasEngine {
  /** Starts a waiting game too. */
  jumpDown(): void
  jumpUp(): void
  duckDown(): void
  duckUp(): void
  score(): number
}

export function createRunnerGame(canvas: HTMLCanvasElement, callbacks: RunnerCallbacks, seed: number): RunnerEngine {
  // One generator serves all rounds, so a reset goes on in its sequence and does not start it
  // over.
  const random = seededRandom(seed)
  let world = createRunnerWorld(0, random)

  function crash(score: number) {
    loop.setStatus('crashed')
    callbacks.onGameOver(score)
  }
  // The step and draw functions rely on loop, which exists only after createLoop has returned, so
  // they must not need it during that call.
  const loop = createLoop(
    canvas,
    {
      fieldHeight,
      minWidth: 200,
      minHeight: 120,
      reset() {
        world = createRunnerWorld(world.width, random)
      },
      step: () => stepRunner(world, random, { onMilestone: callbacks.onMilestone, onCrash: crash }),
      draw: (context, ahead) => drawRunner(context, world, loop.status(), ahead),
      resize: (width) => widenField(world, width, random),
    },
    callbacks.onStatusChange,
  )
  return {
    ...loop,
    jumpDown() {
      // The second check asks for the status anew, so the press that starts a game also jumps. In
      // a crashed game neither applies.
      if (loop.status() === 'waiting') loop.setStatus('running')
      if (loop.status() === 'running' && jump(world)) callbacks.onJump()
    },
    jumpUp() {
      world.isJumpHeld = false
    },
    duckDown() {
      if (loop.status() === 'running') duck(world)
    },
    duckUp() {
      world.isDucking = false
    },
    score: () => scoreOf(world),
  }
}
