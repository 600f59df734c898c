/*
 * Presents one scenario with its summary, tags, length and latest verdict, and offers two ways to
 * start it. Both buttons call `onStart` with the same pack and scenario and differ in the run
 * mode: `auto` runs unattended and skips what needs a person, `interactive` waits for answers.
 */
import { Play, Zap } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { ScenarioRunRow } from '../report/run-store'
import type { ScenarioPack, ScenarioRunMode } from '../scenario'
import type { FoundScenario } from '../scenarios/registry'
import { VerdictBadge } from '../VerdictBadge'

/**
 * The pack is handed over too, because the engine's `start` takes its id along with the scenario.
 */
export type StartScenario = (pack: ScenarioPack, scenario: FoundScenario['scenario'], runMode: ScenarioRunMode) => void

interface ScenarioCardProps extends FoundScenario {
  /** The newest run of this scenario. */
  lastRun: ScenarioRunRow | undefined
  onStart: StartScenario
}

/**
 * Without an earlier run the badge is left out. An estimate that is missing or 0 is left out as
 * well: 5 steps and 3 minutes read "5단계 · ~3분", without the estimate just "5단계".
 */
export function ScenarioCard({ pack, scenario, lastRun, onStart }: ScenarioCardProps) {
  const { title, summary, tags, steps, estimatedMin } = scenario
  return (
    <article aria-label={title} className="flex flex-col rounded-8 border border-line p-4">
      <header className="flex items-center gap-2">
        <h3 className="min-w-0 truncate font-semibold text-ink text-reading">{title}</h3>
        {lastRun && <VerdictBadge verdict={lastRun.verdict} />}
      </header>
      <p className="mt-1 text-soft">{summary}</p>
      <ul className="mt-2 flex flex-wrap gap-x-2 text-muted text-small">
        {tags.map((tag) => (
          <li key={tag}>#{tag}</li>
        ))}
      </ul>
      <footer className="mt-auto flex flex-wrap items-center justify-end gap-2 pt-3">
        <span className="mr-auto text-muted text-small">
          {steps.length}단계{estimatedMin ? ` · ~${estimatedMin}분` : ''}
        </span>
        <Button
          variant="plain"
          icon={<Zap size={14} />}
          {...tooltip('무인 스모크 — 자동 검증 가능 단계만')}
          onClick={() => onStart(pack, scenario, 'auto')}
        >
          자동 실행
        </Button>
        <Button icon={<Play size={14} />} onClick={() => onStart(pack, scenario, 'interactive')}>
          시작
        </Button>
      </footer>
    </article>
  )
}
