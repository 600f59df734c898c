/*
 * Joins the shooter's world to the shared canvas loop. The loop calls back to step, draw, resize
 * and reset the world, while the controls returned here only write wishes into it, which the next
 * step carries out. The first real control also turns a waiting game into a running one.
 */
import { type CanvasEngine, createLoop, type GameStatus } from '../kit/canvas-engine'
import { seededRandom } from '../kit/random'
import { drawShooter } from './drawing'
import { createShooterWorld, drift, fieldHeight, heldInField, type ShooterEvents, type ShooterWorld, stepShooter } from './world'

interface ShooterCallbacks extends ShooterEvents {
  onStatusChange(status: GameStatus): void
}

/** Any of its controls starts a waiting game. */
export interface ShooterEngine extends CanvasEngine {
  setMove(direction: ShooterWorld['direction']): void
  /** In units of the field; null lets go of the ship. */
  setTargetX(x: number | null): void
  setFiring(on: boolean): void
  /** Where in the field a pointer is. Both are given in CSS pixels. */
  pxToVirtualX(pointerX: number, fieldLeft: number): number
}

export function createShooterGame(canvas: HTMLCanvasElement, callbacks: ShooterCallbacks, seed: number): ShooterEngine {
  // One generator serves every world, so a reset carries on its sequence instead of repeating the
  // last game.
  const random = seededRandom(seed)
  // Replaced on reset, so the functions below must read this variable each time and not hold on to
  // a world.
  let world = createShooterWorld(0, random)

  const events: ShooterEvents = {
    ...callbacks,
    onGameOver(score) {
      // The status changes first, so whoever hears of the end already finds the game crashed.
      loop.setStatus('crashed')
      callbacks.onGameOver(score)
    },
  }
  const loop = createLoop(
    canvas,
    {
      fieldHeight,
      minWidth: 240,
      minHeight: 240,
      reset() {
        world = createShooterWorld(world.width, random)
        callbacks.onStats(world.score, world.lives)
      },
      step: () => stepShooter(world, random, events),
      idle: (steps) => drift(world, steps),
      draw: (context, ahead) => drawShooter(context, world, ahead),
      resize(width) {
        world.width = width
        world.shipX = heldInField(world.shipX, width)
      },
    },
    callbacks.onStatusChange,
  )
  const startIfWaiting = () => {
    // Only a waiting game starts this way; after a crash the controls change nothing until a
    // reset.
    if (loop.status() === 'waiting') loop.setStatus('running')
  }
  return {
    ...loop,
    setMove(direction) {
      if (direction) startIfWaiting()
      world.direction = direction
      // A target wins over a direction in the world, so keys must clear it to take over from the
      // pointer.
      world.targetX = null
    },
    setTargetX(x) {
      if (x !== null) startIfWaiting()
      world.targetX = x
    },
    setFiring(on) {
      if (on) startIfWaiting()
      world.isFiring = on
    },
    // With a scale of 2, a pointer at 250 over a field that begins at 50 gives 100.
    pxToVirtualX: (pointerX, fieldLeft) => (pointerX - fieldLeft) / loop.scale(),
  }
}
