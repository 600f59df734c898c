/*
 * Sorts metric keys into five dimensions and turns keys and values into Korean display text. One
 * table serves both ends: the dimension a key stands under decides its group, and its entry there
 * is its label. Grouping goes through the same lookup, so a key that the table lacks still shows
 * up, under execution and with the key itself as its label.
 */
import type { PerformanceMetric } from './records'

/** In the order of radar axes, bars and groups. */
export const performanceDimensions = ['execution', 'collaboration', 'impact', 'reliability', 'goal'] as const
export type Dimension = (typeof performanceDimensions)[number]

export const dimensionLabels: Record<Dimension, string> = {
  execution: '실행',
  collaboration: '협업',
  impact: '기여',
  reliability: '책임',
  goal: '목표',
}

const labelsByDimension: Record<Dimension, Record<string, string>> = {
  execution: {
    task_completion_rate: '작업 완료율',
    task_ontime_rate: '정시 완료율',
    task_completed_count: '완료 작업수',
    task_cycle_days: '평균 처리일',
    approval_drafted_count: '기안 건수',
    approval_approved_rate: '기안 승인율',
  },
  collaboration: {
    message_sent_count: '메시지 발신',
    thread_participation: '스레드 참여',
    reactions_received: '받은 반응',
    reactions_given: '준 반응',
    active_channel_count: '활동 채널수',
    meeting_attendance_rate: '회의 참석율',
  },
  impact: {
    projects_owned_count: '담당 프로젝트',
    proposals_won_count: '수주 제안',
    proposal_win_rate: '제안 성공율',
    github_commits: 'GitHub 커밋',
    github_prs: 'GitHub PR',
  },
  reliability: {
    doc_ontime_rate: '정시 제출율',
    receipt_compliance_rate: '영수증 적격율',
    task_overdue_rate: '작업 지연율',
    approval_turnaround_hours: '결재 처리시간',
  },
  goal: { goal_attainment: '목표 달성도' },
}

/** An unknown metric counts as execution. */
export function metricDimension(key: string): Dimension {
  // Asks for own properties, so a key such as "toString" isn't taken for a known metric through
  // inheritance.
  return performanceDimensions.find((dimension) => Object.hasOwn(labelsByDimension[dimension], key)) ?? 'execution'
}

export function metricLabel(key: string): string {
  return Object.entries(labelsByDimension[metricDimension(key)]).find(([known]) => known === key)?.[1] ?? key
}

/** "88%" for 0.875. */
export const wholePercent = (fraction: number) => `${Math.round(fraction * 100)}%`

/**
 * The key's ending picks the unit: 0.875 under `task_ontime_rate` gives "88%", 2.5 under
 * `task_cycle_days` gives "2.5일", and 72.4 under `goal_attainment` is rounded to "72". Only null
 * becomes the dash; a zero is a measured value.
 */
export function formatMetricByKey(value: number | null, key: string): string {
  if (value === null) return '—'
  if (key.endsWith('_rate')) return wholePercent(value)
  if (key.endsWith('_days')) return `${value.toFixed(1)}일`
  if (key.endsWith('_hours')) return `${value.toFixed(1)}시간`
  return String(Math.round(value))
}

/** The metrics that apply, by dimension; a dimension without any is left out. */
export function groupMetrics(metrics: readonly PerformanceMetric[]): { dimension: Dimension; metrics: PerformanceMetric[] }[] {
  // Groups follow the order of the dimensions, while the metrics within a group keep the order
  // they came in.
  return performanceDimensions
    .map((dimension) => ({ dimension, metrics: metrics.filter(({ key, applicable }) => applicable && metricDimension(key) === dimension) }))
    .filter((group) => group.metrics.length > 0)
}
