import {
  idOf,
  listOf,
  numberOf,
  numberOrNull,
  optional,
  orElse,
  type Read,
  recordOf,
  textOf,
  textOrNull,
} from '~/platform/bridge/json-fields'

/* Scores run from 0 to 100, completeness from 0 to 1, and a period is a month: "2026-03". What has no data is null. */

export const readIdentity = recordOf({ user_tag: textOf, is_manager: false, is_hr: false, review_text_enabled: true })
export type PerformanceIdentity = Read<typeof readIdentity>

const readDimension = recordOf({ key: textOf, score: numberOrNull })
export type DimensionScore = Read<typeof readDimension>

const readMetric = recordOf({
  key: textOf,
  /** As measured; the key's ending tells the unit. */
  raw: numberOrNull,
  normalized: numberOrNull,
  /** Higher is better. */
  percentile: numberOrNull,
  applicable: false,
})
export type PerformanceMetric = Read<typeof readMetric>

const personFields = { id: idOf, display_name: '', department_slug: '', grade: '', composite: 0 }
const readPerson = recordOf(personFields)
export type RankedPerson = Read<typeof readPerson>

const snapshotFields = {
  ...personFields,
  user_tag: textOf,
  period: '',
  dimensions: listOf(readDimension),
  metrics: listOf(readMetric),
  data_completeness: 0,
  rank: numberOrNull,
  cohort_size: 0,
  /** Against the month before. */
  trend_delta: numberOrNull,
}
/** One person in one month. */
export const readSnapshot = recordOf(snapshotFields)
export type PerformanceSnapshot = Read<typeof readSnapshot>

/** Asked for alone, it need not say whose it is. */
export const readSingleSnapshot = recordOf({ ...snapshotFields, id: optional(idOf), user_tag: optional(textOf) })
export type SingleSnapshot = Read<typeof readSingleSnapshot>

const readTrendPoint = recordOf({ period: textOf, composite: numberOf })
export type TrendPoint = Read<typeof readTrendPoint>

export const readGoal = recordOf({
  id: idOf,
  title: '',
  description: '',
  /** In percent, as `progress` is. */
  weight: 0,
  metric_link: (value): NonNullable<unknown> | null => value ?? null,
  progress: 0,
  self_score: numberOrNull,
  manager_score: numberOrNull,
  status: 'pending',
})
export type ReviewGoal = Read<typeof readGoal>

export const readAiSummary = recordOf({
  narrative: '',
  strengths: listOf(textOf),
  improvements: listOf(textOf),
  coaching: listOf(textOf),
  model: '',
})
export type ReviewAiSummary = Read<typeof readAiSummary>

export const readReview = recordOf({
  id: idOf,
  cycle_id: '',
  /** The month whose snapshot belongs to the review. */
  period: '',
  subject_tag: '',
  subject_name: '',
  /** One of `reviewStates`, unless the server knows more of them. */
  state: '',
  overall_score: numberOrNull,
  goals: listOf(readGoal),
  self_assessment: textOrNull,
  manager_review: textOrNull,
  ai_summary: orElse(readAiSummary, null),
})
export type PerformanceReview = Read<typeof readReview>

export const readMyPerformance = recordOf({
  period: textOf,
  snapshot: orElse(readSingleSnapshot, null),
  /** The oldest first. */
  trend: listOf(readTrendPoint),
  review: orElse(readReview, null),
})

export const readStats = recordOf({
  total: 0,
  avgComposite: 0,
  avgCompleteness: 0,
  byGrade: listOf(recordOf({ _id: '', count: 0 })),
  byDimension: listOf(recordOf({ key: textOf, label: '', avg: numberOrNull })),
  byDepartment: listOf(recordOf({ department_slug: '', avg: numberOrNull, count: 0 })),
  top: listOf(readPerson),
  bottom: listOf(readPerson),
})
export type PerformanceStats = Read<typeof readStats>
