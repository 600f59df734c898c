/*
 * Puts the runner game on the page by joining a canvas engine that lives outside React to keys,
 * pointer, sounds and the score display. Input goes straight to the engine in a ref, and the
 * engine reports status, jumps, milestones and the crash through callbacks that set state or play
 * a sound. The running score is polled, and the crash hands the final score and the length of the
 * run to onScore. Until the mount effect has made the engine, the optional calls do nothing.
 */
import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { pointOf } from '~/foundation/geometry/measure'
import { classes } from '~/foundation/kit/classes'
import { gameBeeps } from '../kit/beeps'
import type { GameStatus } from '../kit/canvas-engine'
import { GameOver } from '../kit/GameOver'
import type { GameProps } from '../kit/game'
import { useGameKeys } from '../kit/keys'
import { newSeed } from '../kit/random'
import { runInField, useRest } from '../kit/run-in-field'
import { padScore } from '../kit/score'
import { createRunnerGame, type RunnerEngine } from './engine'
import { isNightAt } from './world'

/**
 * Physical key codes, which stay the same under a Korean input method or another layout.
 */
const jumpKeys = ['Space', 'ArrowUp', 'KeyW']
const duckKeys = ['ArrowDown', 'KeyS']
/** How far a finger slides down before the runner ducks. */
const duckPx = 28

export function RunnerGame({ onScore, soundEnabled, bestScore, active }: GameProps) {
  const field = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const engine = useRef<RunnerEngine>(null)
  const startedAt = useRef(0)
  const pressedY = useRef<number>(null)
  const [status, setStatus] = useState<GameStatus>('waiting')
  const [score, setScore] = useState(0)
  const [bestHere, setBestHere] = useState(0)
  const [isMilestone, setIsMilestone] = useState(false)
  const best = Math.max(bestScore ?? 0, bestHere)

  // Effect events see the newest props, so switching the sound or passing another onScore does not
  // rebuild the engine and lose the run.
  const beep = useEffectEvent((kind: 'jump' | 'point' | 'die') => gameBeeps(kind, soundEnabled))
  const finish = useEffectEvent((finalScore: number) => {
    // The polled score can lag by up to 100 ms, so the exact final one is set here.
    setScore(finalScore)
    setBestHere((earlier) => Math.max(earlier, finalScore))
    beep('die')
    onScore({ score: finalScore, durationMs: Math.round(performance.now() - startedAt.current) })
  })
  useEffect(() => {
    if (!field.current || !canvas.current) return
    const callbacks = {
      onStatusChange: setStatus,
      onGameOver: (finalScore: number) => finish(finalScore),
      onJump: () => beep('jump'),
      onMilestone(reached: number) {
        setScore(reached)
        setIsMilestone(true)
        beep('point')
      },
    }
    engine.current = createRunnerGame(canvas.current, callbacks, newSeed())
    // What runInField returns becomes the cleanup of this effect.
    return runInField(engine.current, field.current)
  }, [])
  useRest(engine, active)

  useEffect(() => {
    if (status !== 'running') return
    const timer = setInterval(() => setScore(engine.current?.score() ?? 0), 100)
    return () => clearInterval(timer)
  }, [status])
  useEffect(() => {
    if (!isMilestone) return
    // Milestones lie more than 300 steps apart, about five seconds, so the flash is over before
    // the next one.
    const timer = setTimeout(() => setIsMilestone(false), 300)
    return () => clearTimeout(timer)
  }, [isMilestone])

  const restart = () => {
    engine.current?.reset()
    setScore(0)
  }
  // Asks the engine and not the status state, which changes only with the next render. After a
  // crash the reset comes first, and the start time is taken while the engine still waits, because
  // jumpDown sets it running.
  const press = () => {
    if (engine.current?.status() === 'crashed') restart()
    if (engine.current?.status() === 'waiting') startedAt.current = performance.now()
    engine.current?.jumpDown()
  }
  const release = () => {
    engine.current?.jumpUp()
    engine.current?.duckUp()
  }
  const letGo = () => {
    // A mouse that merely crosses the field also fires a leave; without a press it must not let go
    // of a key that is held.
    if (pressedY.current === null) return
    pressedY.current = null
    release()
  }

  useGameKeys(active, {
    onPress(code, isRepeated) {
      const isOver = engine.current?.status() === 'crashed'
      if (jumpKeys.includes(code)) {
        // The key that was held down in the crash must not begin the next game.
        if (!isOver || !isRepeated) press()
        return true
      }
      if (duckKeys.includes(code)) {
        // Repeats pass through too, so a down key held in the air can duck once the runner has
        // landed.
        engine.current?.duckDown()
        return true
      }
      if (code !== 'Enter' || !isOver) return false
      if (!isRepeated) restart()
      return true
    },
    onRelease(code) {
      if (jumpKeys.includes(code)) engine.current?.jumpUp()
      if (duckKeys.includes(code)) engine.current?.duckUp()
    },
    onLeave: release,
  })

  return (
    <div
      ref={field}
      className="relative mx-auto h-45 w-full max-w-170 touch-none select-none overflow-hidden rounded-12 ring-1 ring-line ring-inset"
      onPointerDown={(event: PointerEvent) => {
        if (event.button !== 0) return
        pressedY.current = pointOf(event).y
        press()
      }}
      onPointerMove={(event: PointerEvent) => {
        // Pressed at 60, a finger at 88 changes nothing yet and at 89 it ducks; in the air the
        // same call hastens the fall.
        if (pressedY.current !== null && pointOf(event).y - pressedY.current > duckPx) engine.current?.duckDown()
      }}
      onPointerUp={letGo}
      onPointerLeave={letGo}
      onPointerCancel={letGo}
    >
      <canvas ref={canvas} role="img" aria-label="공룡 점프" className="block" />
      {status === 'waiting' && (
        <p className="pointer-events-none absolute inset-x-0 top-1/2 text-center font-medium text-slate-600 text-small">
          Space · ↑ · 탭으로 점프해서 시작
        </p>
      )}
      {status === 'crashed' && <GameOver score={padScore(score)} onRestart={restart} />}
      <p
        className={classes(
          'pointer-events-none absolute top-2 right-3 flex items-baseline gap-3 font-mono font-semibold text-small tabular-nums',
          status === 'crashed' || isNightAt(score) ? 'text-slate-200' : 'text-slate-500',
        )}
      >
        {best > 0 && <span>HI {padScore(best)}</span>}
        <span className={classes('origin-right transition-transform', isMilestone && 'scale-135 text-emerald-500')}>{padScore(score)}</span>
      </p>
    </div>
  )
}
