import type { Dimension } from '~/projects/employee-performance/metrics'
import type { PerformanceReview, PerformanceSnapshot, ReviewGoal } from '~/projects/employee-performance/records'
import type { PeerFeedback } from '~/projects/employee-performance/service'
import { unitsOf } from '../../../company/organisation'
import type { World } from '../../../world/world'

/** Only those who have one are measured. */
export interface Profile {
  user_tag: string
  department_slug: string
}

export type Snapshot = Omit<PerformanceSnapshot, 'trend_delta'>

export interface PerformanceBook {
  /** By tag. */
  profiles: Map<string, Profile>
  /** What each dimension counts for in the composite. */
  weights: Record<Dimension, number>
  /** By period, the best first. */
  snapshots: Map<string, Snapshot[]>
  /** The newest first. */
  reviews: PerformanceReview[]
  /** By review and then by author, who is never told to anybody. */
  peerFeedback: Map<string, Map<string, PeerFeedback>>
}

export const newProfile = (world: World, tag: string): Profile => ({ user_tag: tag, department_slug: unitsOf(world, tag)[0]?.slug ?? '' })

export const oneDecimal = (value: number) => Math.round(value * 10) / 10

/** Null where there is no value, or none with any weight. */
export function weightedMean(entries: { value: number | null; weight: number }[]): number | null {
  const known = entries.filter(({ value }) => value !== null)
  const weights = known.reduce((sum, { weight }) => sum + weight, 0)
  return weights > 0 ? oneDecimal(known.reduce((sum, { value, weight }) => sum + (value ?? 0) * weight, 0) / weights) : null
}

export const mean = (values: (number | null)[]) => weightedMean(values.map((value) => ({ value, weight: 1 })))

export const attainmentOf = (goals: ReviewGoal[]) => weightedMean(goals.map(({ progress, weight }) => ({ value: progress, weight })))

export const snapshotOf = (book: PerformanceBook, tag: string, period: string) =>
  book.snapshots.get(period)?.find(({ user_tag }) => user_tag === tag)

/** Activity and goals count alike. */
export function finalScoreOf(book: PerformanceBook, { subject_tag, period, goals }: PerformanceReview): number | null {
  return mean([snapshotOf(book, subject_tag, period)?.composite ?? null, attainmentOf(goals)])
}
