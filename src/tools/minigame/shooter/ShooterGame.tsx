/*
 * Shows the shooter on a canvas and turns keys and pointer into calls on its engine. The engine is
 * made once on mount and lives in a ref; it reports status, score and lives through callbacks,
 * which set the state that the hearts, the score line and the overlays are drawn from. Keys steer
 * by direction, while a pressed pointer gives the ship a place to follow and fires. When a game
 * ends, its score and duration go to the parent.
 */
import { Heart, Rocket } from 'lucide-react'
import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { pointOf, rectOf } from '~/foundation/geometry/measure'
import { classes } from '~/foundation/kit/classes'
import { gameBeeps } from '../kit/beeps'
import type { GameStatus } from '../kit/canvas-engine'
import { GameOver } from '../kit/GameOver'
import type { GameProps } from '../kit/game'
import { useGameKeys } from '../kit/keys'
import { newSeed } from '../kit/random'
import { runInField, useRest } from '../kit/run-in-field'
import { padScore } from '../kit/score'
import { createShooterGame, type ShooterEngine } from './engine'

const leftKeys = ['ArrowLeft', 'KeyA']
const rightKeys = ['ArrowRight', 'KeyD']
const fireKeys = ['Space', 'ArrowUp', 'KeyW']

export function ShooterGame({ onScore, soundEnabled, bestScore, active }: GameProps) {
  const field = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const engine = useRef<ShooterEngine>(null)
  const startedAt = useRef(0)
  const held = useRef({ left: false, right: false })
  const isAiming = useRef(false)
  const [status, setStatus] = useState<GameStatus>('waiting')
  const [stats, setStats] = useState({ score: 0, lives: 3 })
  const [bestHere, setBestHere] = useState(0)
  // The run just finished counts at once, even if the parent's best has not caught up; 0 stands
  // for no best and hides the HI text.
  const best = Math.max(bestScore ?? 0, bestHere)

  // An effect event, because the engine keeps the callbacks of the first render: a plain closure
  // would go on using the sound setting from that time. The same holds for finish and its onScore.
  const beep = useEffectEvent((kind: 'jump' | 'point' | 'die') => gameBeeps(kind, soundEnabled))
  const finish = useEffectEvent((score: number) => {
    setBestHere((earlier) => Math.max(earlier, score))
    beep('die')
    // The clock is set when the status turns to running, so time spent on the waiting screen does
    // not count.
    onScore({ score, durationMs: Math.round(performance.now() - startedAt.current) })
  })
  useEffect(() => {
    if (!field.current || !canvas.current) return
    const callbacks = {
      onStatusChange(next: GameStatus) {
        if (next === 'running') startedAt.current = performance.now()
        setStatus(next)
      },
      onStats: (score: number, lives: number) => setStats({ score, lives }),
      onGameOver: (score: number) => finish(score),
      onShoot: () => beep('jump'),
      onKill: () => beep('point'),
      onHit() {},
    }
    // Made in an effect without dependencies, as a second engine would throw the running game
    // away. What runInField returns serves as the cleanup.
    engine.current = createShooterGame(canvas.current, callbacks, newSeed())
    return runInField(engine.current, field.current)
  }, [])
  useRest(engine, active)

  const restart = () => engine.current?.reset()
  const steer = () => {
    const { left, right } = held.current
    // Both keys or neither mean standing still. With both held, letting go of the right one leaves
    // left alone and gives -1.
    if (left === right) engine.current?.setMove(0)
    else engine.current?.setMove(left ? -1 : 1)
  }
  const holdKey = (code: string, isDown: boolean): boolean => {
    // The answer tells whether the key steers at all, so that onPress can go on to the fire keys
    // when it does not.
    if (leftKeys.includes(code)) held.current.left = isDown
    else if (rightKeys.includes(code)) held.current.right = isDown
    else return false
    steer()
    return true
  }
  const aim = (event: PointerEvent) => {
    if (!field.current || !engine.current) return
    engine.current.setTargetX(engine.current.pxToVirtualX(pointOf(event).x, rectOf(field.current).left))
  }
  const letGo = () => {
    // The pointer also leaves the field without having been pressed. Without this check, that
    // would stop the fire of a held key.
    if (!isAiming.current) return
    isAiming.current = false
    engine.current?.setFiring(false)
    engine.current?.setTargetX(null)
  }

  useGameKeys(active, {
    onPress(code, isRepeated) {
      // Read from the engine rather than from React state, so it holds at the moment of the press.
      const isOver = engine.current?.status() === 'crashed'
      if (holdKey(code, true)) return true
      const isFire = fireKeys.includes(code)
      // Enter is taken only once the game is over; before that it is left unhandled.
      if (!isFire && !(isOver && code === 'Enter')) return false
      if (!isOver) engine.current?.setFiring(true)
      // The key that was held down in the last moment must not clear the result away.
      else if (!isRepeated) restart()
      return true
    },
    onRelease(code) {
      holdKey(code, false)
      if (fireKeys.includes(code)) engine.current?.setFiring(false)
    },
    onLeave() {
      // A key let go after leaving may never be reported here, and the ship would keep moving and
      // firing.
      held.current = { left: false, right: false }
      steer()
      engine.current?.setFiring(false)
    },
  })

  return (
    <div className="mx-auto flex w-full max-w-120 flex-col gap-2">
      <div className="flex items-center justify-between">
        <span role="img" aria-label={`목숨 ${stats.lives}개`} className="flex gap-1 text-rose-500">
          {[1, 2, 3].map((life) => (
            <Heart key={life} size={16} fill="currentColor" className={classes(life > stats.lives && 'opacity-25')} />
          ))}
        </span>
        <p className="flex gap-3 font-mono font-semibold text-small text-soft tabular-nums">
          {best > 0 && <span className="text-muted">HI {padScore(best, 6)}</span>}
          <span>{padScore(stats.score, 6)}</span>
        </p>
      </div>
      <div
        ref={field}
        className="relative h-105 w-full cursor-crosshair touch-none select-none overflow-hidden rounded-12 bg-slate-900"
        onPointerDown={(event: PointerEvent) => {
          if (event.button !== 0) return
          // Returns before aiming begins, so the press that clears the result does not also fire.
          if (status === 'crashed') return restart()
          isAiming.current = true
          // Aiming already starts a waiting game, since the engine starts on any target that is
          // not null.
          aim(event)
          engine.current?.setFiring(true)
        }}
        onPointerMove={(event: PointerEvent) => {
          // Moving without a press must not steer, or a mouse crossing the field would take the
          // ship from the keys.
          if (isAiming.current) aim(event)
        }}
        onPointerUp={letGo}
        onPointerLeave={letGo}
        onPointerCancel={letGo}
      >
        <canvas ref={canvas} role="img" aria-label="스페이스 슈터" className="block" />
        {status === 'waiting' && (
          <p className="pointer-events-none absolute inset-x-4 top-1/2 text-center text-slate-200 text-small">
            ← → 이동 · Space 발사 (또는 화면을 누른 채 조준)
          </p>
        )}
        {status === 'crashed' && <GameOver icon={<Rocket size={16} />} score={padScore(stats.score, 6)} onRestart={restart} />}
      </div>
    </div>
  )
}
