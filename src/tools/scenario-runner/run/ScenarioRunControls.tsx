import { Pause, Play, SkipForward, Square } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import type { ScenarioEngine } from '../engine/scenario-engine'
import type { ScenarioRunSnapshot } from '../snapshot'

interface ScenarioRunControlsProps {
  engine: ScenarioEngine
  snapshot: ScenarioRunSnapshot
  isPaused: boolean
  onTogglePause(): void
}

/** What the run asks, or how to intervene in it. By the keys no button turns into another one under somebody's finger. */
export function ScenarioRunControls({ engine, snapshot, isPaused, onTogglePause }: ScenarioRunControlsProps) {
  if (snapshot.awaiting === 'confirm') {
    return (
      <Controls key="confirm" prompt="이 단계가 맞나요?">
        <Button onClick={() => engine.confirmAnswer(false)}>아니오</Button>
        <Button variant="primary" onClick={() => engine.confirmAnswer(true)}>
          예, 맞아요
        </Button>
      </Controls>
    )
  }
  if (snapshot.awaiting === 'decision') {
    return (
      <Controls key="decision" prompt="단계 실패 — 어떻게 할까요?">
        <Button variant="plain-danger" onClick={() => engine.abort()}>
          중단
        </Button>
        <Button onClick={() => engine.skip()}>건너뛰기</Button>
        <Button variant="primary" onClick={() => engine.retry()}>
          재시도
        </Button>
      </Controls>
    )
  }
  if (snapshot.phase !== 'running') return null
  return (
    <Controls>
      <Button variant="plain" icon={isPaused ? <Play size={14} /> : <Pause size={14} />} onClick={onTogglePause}>
        {isPaused ? '재개' : '일시정지'}
      </Button>
      <Button variant="plain" icon={<SkipForward size={14} />} onClick={() => engine.skip()}>
        현재 단계 건너뛰기
      </Button>
      <Button variant="plain-danger" icon={<Square size={12} />} onClick={() => engine.abort()}>
        중단
      </Button>
    </Controls>
  )
}

function Controls({ prompt, children }: { prompt?: string; children: React.ReactNode }) {
  return (
    <div className="flex flex-wrap items-center justify-end gap-2">
      {prompt && <span className="font-medium text-ink">{prompt}</span>}
      {children}
    </div>
  )
}
