import type { Slide } from '~/tools/academy/deck'
import type { ScenarioDefinition, ScenarioEvidence, ScenarioRunMode, ScenarioStep } from './scenario'

type ScenarioPhase = 'idle' | 'preflight' | 'blocked' | 'setup' | 'running' | 'teardown' | 'done'

export type ScenarioStepStatus = 'idle' | 'running' | 'awaiting' | 'pass' | 'fail' | 'timeout' | 'skipped' | 'aborted'

export type ScenarioVerdict = 'running' | 'pass' | 'fail' | 'aborted' | 'blocked'

/** Where a run is. Every change makes a new one. */
export interface ScenarioRunSnapshot {
  scenarioId: string
  packId: string
  runMode: ScenarioRunMode
  phase: ScenarioPhase
  verdict: ScenarioVerdict
  /** Notices of the preflight, failures of setup and teardown, safety stops. */
  reasons: readonly string[]
  /** -1 while no step is under way. */
  currentStepIndex: number
  steps: readonly ScenarioStepState[]
  startedAt: number | null
  finishedAt: number | null
  /** What a person is to answer. */
  awaiting?: 'confirm' | 'decision' | 'slide' | null
  /** Only where somebody watches. */
  activeTarget?: string
  activeInstruction?: string
  activeSlide?: Slide | null
  /** Which of the scenario's slides it is, from 1. */
  slideProgress?: { index: number; total: number } | null
}

export interface ScenarioStepState extends Pick<ScenarioStep, 'kind' | 'mode' | 'title'> {
  stepId: string
  ord: number
  status: ScenarioStepStatus
  durationMs: number
  detail?: string
  evidence: ScenarioEvidence
}

export const initialScenarioSnapshot: ScenarioRunSnapshot = {
  scenarioId: '',
  packId: '',
  runMode: 'interactive',
  phase: 'idle',
  verdict: 'running',
  reasons: [],
  currentStepIndex: -1,
  steps: [],
  startedAt: null,
  finishedAt: null,
}

export const initialStepStates = ({ steps }: ScenarioDefinition): ScenarioStepState[] =>
  steps.map(({ id, kind, mode, title }, ord) => ({ stepId: id, ord, kind, mode, title, status: 'idle', durationMs: 0, evidence: {} }))

export interface StepSummary {
  total: number
  passed: number
  failed: number
  skipped: number
  timedout: number
}

export function summarizeStepStatuses(steps: readonly Pick<ScenarioStepState, 'status'>[]): StepSummary {
  const count = (...statuses: ScenarioStepStatus[]) => steps.filter(({ status }) => statuses.includes(status)).length
  return {
    total: steps.length,
    passed: count('pass'),
    failed: count('fail', 'aborted'),
    skipped: count('skipped'),
    timedout: count('timeout'),
  }
}

/** Of a run that came to its end. Skipped steps don't spoil it. */
export function scenarioVerdictOf(steps: readonly Pick<ScenarioStepState, 'status'>[]): 'pass' | 'fail' {
  const { failed, timedout } = summarizeStepStatuses(steps)
  return failed + timedout > 0 ? 'fail' : 'pass'
}

export const isEnded = ({ phase }: Pick<ScenarioRunSnapshot, 'phase'>): boolean => phase === 'done' || phase === 'blocked'

/** A person is being led through this window. */
export const isLeading = ({ runMode, phase, awaiting }: ScenarioRunSnapshot): boolean =>
  runMode === 'interactive' && (phase === 'running' || Boolean(awaiting))
