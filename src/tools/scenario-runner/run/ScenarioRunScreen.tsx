import { ArrowLeft } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { ScenarioEngine } from '../engine/scenario-engine'
import type { ScenarioDefinition } from '../scenario'
import { isEnded, summarizeStepStatuses } from '../snapshot'
import { VerdictBadge } from '../VerdictBadge'
import { RunResult, type RunResultProps } from './RunResult'
import { ScenarioRunControls } from './ScenarioRunControls'
import { ScenarioStepList } from './ScenarioStepList'

interface ScenarioRunScreenProps extends RunResultProps {
  scenario: ScenarioDefinition
  engine: ScenarioEngine
  isPaused: boolean
  onTogglePause(): void
  onBack(): void
}

/** A run step by step, and in the end its result. The light on a step's element comes with the control bar. */
export function ScenarioRunScreen({ scenario, engine, isPaused, onTogglePause, onBack, ...result }: ScenarioRunScreenProps) {
  const { snapshot } = result
  const { runMode, phase, verdict, reasons, steps, currentStepIndex, activeInstruction, activeSlide } = snapshot
  const { passed, total, failed, skipped, timedout } = summarizeStepStatuses(steps)
  return (
    <Page>
      <header className="flex min-h-14 shrink-0 flex-wrap items-center gap-x-3 gap-y-2 border-line border-b py-2 pr-4 pl-3">
        <IconButton label="뒤로" onClick={onBack}>
          <ArrowLeft />
        </IconButton>
        <div className="min-w-40 flex-1">
          <p className="flex items-center gap-2">
            <span className="truncate font-semibold text-ink text-reading">{scenario.title}</span>
            <Tag tone="indigo">{runMode === 'auto' ? '자동' : '인터랙티브'}</Tag>
            {isEnded(snapshot) && <VerdictBadge verdict={verdict} />}
          </p>
          <p className="text-muted text-small">
            통과 {passed}/{total} · 실패 {failed} · 건너뜀 {skipped}
            {timedout > 0 && ` · 시간초과 ${timedout}`}
          </p>
        </div>
        <ScenarioRunControls engine={engine} snapshot={snapshot} isPaused={isPaused} onTogglePause={onTogglePause} />
      </header>
      <PageBody>
        {reasons.length > 0 && <NoticeStrip level="warn">{reasons.join(' · ')}</NoticeStrip>}
        {runMode === 'interactive' && phase === 'running' && activeInstruction && !activeSlide && (
          <NoticeStrip title={`지금 할 일 (단계 ${currentStepIndex + 1})`}>{activeInstruction}</NoticeStrip>
        )}
        <ScenarioStepList steps={steps} currentIndex={currentStepIndex} />
        {isEnded(snapshot) && <RunResult {...result} />}
      </PageBody>
    </Page>
  )
}
