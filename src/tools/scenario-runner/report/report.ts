import { textOf } from '~/platform/bridge/json-fields'
import type { ScenarioDefinition } from '../scenario'
import {
  type ScenarioRunSnapshot,
  type ScenarioStepState,
  type ScenarioStepStatus,
  type ScenarioVerdict,
  type StepSummary,
  summarizeStepStatuses,
} from '../snapshot'
import { redactSecrets } from './redaction'

interface ScenarioEnvironment {
  appVersion: string
  platform: string
}

/** In the order of the copied JSON. */
export interface ScenarioRunReport extends Pick<ScenarioRunSnapshot, 'runMode' | 'verdict' | 'reasons'> {
  reportVersion: 1
  scenario: { packId: string; scenarioId: string; title: string; tags: readonly string[] }
  startedAt: string | null
  finishedAt: string | null
  durationMs: number
  environment: ScenarioEnvironment
  steps: ReportedStep[]
  summary: StepSummary
}

type ReportedStep = { id: string; evidence: unknown } & Omit<ScenarioStepState, 'stepId' | 'evidence'>

export const readScenarioEnvironment = (): ScenarioEnvironment => ({
  appVersion: textOf(api.appVersion) ?? 'dev',
  platform: navigator.platform || 'unknown',
})

const isoTime = (ms: number | null) => (ms === null ? null : new Date(ms).toISOString())

export function buildScenarioReport(
  { packId, scenarioId, runMode, verdict, reasons, startedAt, finishedAt, steps }: ScenarioRunSnapshot,
  { title, tags, appVersion, platform }: Pick<ScenarioDefinition, 'title' | 'tags'> & ScenarioEnvironment,
): ScenarioRunReport {
  return {
    reportVersion: 1,
    scenario: { packId, scenarioId, title, tags },
    runMode,
    verdict,
    reasons,
    startedAt: isoTime(startedAt),
    finishedAt: isoTime(finishedAt),
    durationMs: startedAt !== null && finishedAt !== null ? finishedAt - startedAt : 0,
    environment: { appVersion, platform },
    steps: steps.map((step) => ({
      id: step.stepId,
      ord: step.ord,
      kind: step.kind,
      mode: step.mode,
      title: step.title,
      status: step.status,
      detail: step.detail,
      durationMs: step.durationMs,
      evidence: redactSecrets(step.evidence),
    })),
    summary: summarizeStepStatuses(steps),
  }
}

const verdictLabels: Record<ScenarioVerdict, string> = {
  pass: '✅ PASS',
  fail: '❌ FAIL',
  aborted: '🛑 중단',
  blocked: '\u26a0\ufe0f 전제 미충족',
  running: '진행중',
}

const stepStatusIcons: Record<ScenarioStepStatus, string> = {
  pass: '✅',
  fail: '❌',
  timeout: '⌛',
  skipped: '\u23ed\ufe0f',
  aborted: '🛑',
  idle: '·',
  running: '▶',
  awaiting: '…',
}

/** The report as a message for a channel. */
export function formatScenarioMarkdown({ scenario, runMode, verdict, reasons, steps, summary, ...run }: ScenarioRunReport): string {
  const { passed, total, failed, skipped, timedout } = summary
  const seconds = (run.durationMs / 1000).toFixed(1)
  return [
    `**${scenario.title}** — ${verdictLabels[verdict]}  (${runMode})`,
    `통과 ${passed}/${total} · 실패 ${failed} · 건너뜀 ${skipped} · 시간초과 ${timedout} · ${seconds}s`,
    ...(reasons.length ? [`> ${reasons.join(' / ')}`] : []),
    '',
    ...steps.map(({ status, title, detail }, place) => `${stepStatusIcons[status]} ${place + 1}. ${title}${detail ? ` — ${detail}` : ''}`),
    '',
    `_env: ${run.environment.appVersion} · ${run.environment.platform} · ${run.finishedAt ?? ''}_`,
  ].join('\n')
}
