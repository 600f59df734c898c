import { ShieldAlert } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { ScenarioStepKind } from '../scenario'
import type { ScenarioStepState, ScenarioStepStatus } from '../snapshot'
import { StepStatusIcon } from './StepStatusIcon'

const kindLabel = (kind: ScenarioStepKind) => kind.toUpperCase()

const detailColors: Partial<Record<ScenarioStepStatus, string>> = {
  fail: 'text-rose-700',
  aborted: 'text-rose-700',
  pass: 'text-emerald-700',
}

interface ScenarioStepListProps {
  steps: readonly ScenarioStepState[]
  currentIndex: number
}

export function ScenarioStepList({ steps, currentIndex }: ScenarioStepListProps) {
  return (
    <ol aria-label="단계" className="divide-y divide-line rounded-8 border border-line">
      {steps.map((step) => (
        <StepRow key={step.stepId} step={step} isCurrent={step.ord === currentIndex} />
      ))}
    </ol>
  )
}

const mostChips = 4
const longestValue = 24

const chipText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value)).slice(0, longestValue)

function StepRow({ step, isCurrent }: { step: ScenarioStepState; isCurrent: boolean }) {
  const { status, kind, mode, title, detail, evidence, durationMs } = step
  const facts = status === 'pass' || status === 'fail' ? Object.entries(evidence).slice(0, mostChips) : []
  return (
    <li aria-current={isCurrent ? 'step' : undefined} className={classes('flex gap-3 px-4 py-2.5', isCurrent && 'bg-accent-tint')}>
      <span className="flex h-5 w-4 shrink-0 items-center justify-center">
        <StepStatusIcon status={status} isCurrent={isCurrent} />
      </span>
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-2">
          <span className="w-11 shrink-0 text-muted text-tag">{kindLabel(kind)}</span>
          <span className="min-w-0 truncate font-medium text-ink">{title}</span>
          {title.includes('차단') && <ShieldAlert size={14} aria-label="안전 단계" className="shrink-0 text-rose-600" />}
          {mode === 'auto' && <Tag>자동</Tag>}
        </p>
        {detail && <p className={classes('mt-0.5 text-small', detailColors[status] ?? 'text-muted')}>{detail}</p>}
        {facts.length > 0 && (
          <ul className="mt-1 flex flex-wrap gap-1">
            {facts.map(([key, value]) => (
              <li key={key} className="rounded-4 bg-well px-1.5 font-mono text-soft text-tag">
                {key}={chipText(value)}
              </li>
            ))}
          </ul>
        )}
      </div>
      {durationMs > 0 && <span className="shrink-0 text-muted text-small">{(durationMs / 1000).toFixed(1)}s</span>}
    </li>
  )
}
