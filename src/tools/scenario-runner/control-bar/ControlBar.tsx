/*
 * Shows a running scenario as a bar that floats over the app and can be dragged. What it says and
 * which answers it offers come from promptOf; each button calls the engine, and the bar changes
 * when a new snapshot arrives. Its place is state of its own, read from storage at the start, kept
 * inside the window and stored again after a drag.
 */
import { FlaskConical, GripVertical, SkipForward, Square } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { type Point, rectOf } from '~/foundation/geometry/measure'
import { isOnControl, usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { classes } from '~/foundation/kit/classes'
import { useAppStore } from '~/foundation/store/app-store'
import type { ScenarioEngine } from '../engine/scenario-engine'
import type { ScenarioRunSnapshot } from '../snapshot'
import { OverlayToneButton } from './OverlayToneButton'
import { keepInWindow, loadScenarioOverlayPos, scenarioOverlayWidth, storeScenarioOverlayPos } from './position'
import { promptOf } from './prompt'

interface ControlBarProps {
  engine: ScenarioEngine
  snapshot: ScenarioRunSnapshot
}

/** The run in one line, over whatever screen it has led to. */
export function ControlBar({ engine, snapshot }: ControlBarProps) {
  const { barRef, position, drag } = useBarPosition()
  const { text, answers } = promptOf(snapshot)
  // The index counts from 0 and is negative before the first step: 2 of 5 steps reads 3/5, and -1
  // reads -/5.
  const { awaiting, currentStepIndex, steps } = snapshot
  // Rendered into the body, since an ancestor with a transform would otherwise become the frame
  // for the fixed position.
  return createPortal(
    <section
      ref={barRef}
      aria-label="시나리오"
      {...drag}
      style={{ left: position.x, top: position.y, width: scenarioOverlayWidth }}
      className="dark-window fixed z-toast flex min-h-10 max-w-[calc(100%-16px)] cursor-grab touch-none select-none items-center gap-2 rounded-12 px-2 py-1.5 shadow-3 active:cursor-grabbing narrow:flex-wrap"
    >
      <GripVertical size={14} aria-hidden="true" className="shrink-0 text-muted" />
      <FlaskConical size={16} aria-hidden="true" className="shrink-0 text-accent-ink" />
      <span className="shrink-0 font-semibold text-small">
        {currentStepIndex < 0 ? '-' : currentStepIndex + 1}/{steps.length}
      </span>
      <p role="status" title={text} className={classes('min-w-0 flex-1 truncate', awaiting === 'decision' ? 'text-rose-200' : 'text-ink')}>
        {text}
      </p>
      {answers.map(({ label, tone, give }) => (
        <OverlayToneButton key={label} tone={tone} onClick={() => give(engine)}>
          {label}
        </OverlayToneButton>
      ))}
      <span aria-hidden="true" className="h-4 w-px shrink-0 bg-line-strong" />
      <OverlayToneButton hint="현재 단계 건너뛰기" onClick={() => engine.skip()}>
        <SkipForward size={14} />
      </OverlayToneButton>
      <OverlayToneButton tone="bad" hint="중단" onClick={() => engine.abort()}>
        <Square size={12} fill="currentColor" />
      </OverlayToneButton>
      <OverlayToneButton hint="러너 열기" onClick={() => useAppStore.getState().setCurrentPlugin('scenario-runner')}>
        러너
      </OverlayToneButton>
    </section>,
    document.body,
  )
}

/**
 * Stands in for the bar's size until its element exists.
 */
const unmeasured = { width: scenarioOverlayWidth, height: 40 }

function useBarPosition() {
  const barRef = useRef<HTMLElement>(null)
  const [position, setPosition] = useState(loadScenarioOverlayPos)
  // Measures the real bar, which is narrower than its set width in a small window and taller when
  // it wraps. With a window of 1000 and a bar of 520, x can reach 1000 - 520 - 4 = 476.
  const within = (wanted: Point) => keepInWindow(wanted, barRef.current ? rectOf(barRef.current) : unmeasured)

  useEffect(() => {
    // Works on the held position, because this effect runs once and would otherwise see only the
    // first one. The result is not stored, so a window made small for a while does not overwrite
    // the place the user chose.
    const pullBack = () => setPosition((held) => keepInWindow(held, barRef.current ? rectOf(barRef.current) : unmeasured))
    // Needed at once too: the stored place may come from a larger window.
    pullBack()
    window.addEventListener('resize', pullBack)
    return () => window.removeEventListener('resize', pullBack)
  }, [])

  const drag = usePointerDrag((event) => {
    // A press on one of the buttons must not move the bar.
    if (isOnControl(event)) return undefined
    event.preventDefault()
    // Adds the whole way since the press to the position at the press, not a step to the latest
    // position.
    const after = ({ x, y }: Point) => within({ x: position.x + x, y: position.y + y })
    return {
      onMove: (moved) => setPosition(after(moved)),
      // Storage is written once, at the end, and gets the clamped position, not the one the
      // pointer asked for.
      onEnd: (moved) => storeScenarioOverlayPos(after(moved)),
    }
  })
  return { barRef, position, drag }
}
