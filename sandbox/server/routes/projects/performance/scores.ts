/*
 * Turns each profile's activity and goals in a month into a ranked list of snapshots, and sums up
 * such a list for the statistics. Raw values are scaled between a measure's worst and best,
 * averaged within their dimension and weighted into the composite, which decides grade and rank.
 * computeMonth gathers everybody's metrics before it scores anyone, because a percentile needs the
 * whole field. statsOf relies on the best-first order that computeMonth leaves behind.
 */
import { dimensionLabels, metricDimension, performanceDimensions } from '~/projects/employee-performance/metrics'
import { halfYearLabel } from '~/projects/employee-performance/periods'
import type { PerformanceMetric, PerformanceStats } from '~/projects/employee-performance/records'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { goalMeasure, measures, playedActivity } from './activity'
import { attainmentOf, mean, oneDecimal, type PerformanceBook, type Profile, type Snapshot, weightedMean } from './records'

/**
 * Kept from the highest threshold down, as the first one reached is taken: 84.6 misses 90, reaches
 * 80 and becomes A.
 */
const grades = Object.entries({ S: 90, A: 80, B: 70, C: 60, D: 0 })
const listLength = 10
/**
 * Applies to the bottom list alone, so that people with hardly any data are not shown among the
 * weakest.
 */
const leastCompleteness = 0.3

function metricsOf(book: PerformanceBook, { user_tag, department_slug }: Profile, period: string): PerformanceMetric[] {
  // Reviews belong to a half year while metrics are monthly, so each month of that half finds the
  // same review and the same goals.
  const review = book.reviews.find(({ subject_tag, cycle_id }) => subject_tag === user_tag && cycle_id === halfYearLabel(period))
  return measures.map((measure) => {
    const { key, worst, best, teams } = measure
    // A measure that names no teams applies to everyone.
    const applicable = teams?.includes(department_slug) ?? true
    const measured = measure === goalMeasure ? attainmentOf(review?.goals ?? []) : playedActivity(user_tag, period, measure)
    const raw = applicable ? measured : null
    // Works in both directions. With worst 10 and best 2, a raw 4 gives (4 - 10) / (2 - 10) * 100
    // = 75. The percentile has to wait until everybody is measured.
    return { key, applicable, raw, normalized: raw === null ? null : oneDecimal(((raw - worst) / (best - worst)) * 100), percentile: null }
  })
}

/** The share of the others who did worse, with half of those who did the same. */
function withPercentile(metric: PerformanceMetric, scores: number[]): PerformanceMetric {
  const own = metric.normalized
  if (own === null) return metric
  // A worse score counts 100, an equal one 50 and a better one 0. The list holds the person's own
  // score as well, so the best of three different scores gets (100 + 100 + 50) / 3 = 83.3.
  return { ...metric, percentile: mean(scores.map((score) => 50 + 50 * Math.sign(own - score))) }
}

/** Scores and ranks everybody who has a profile. */
export function computeMonth(world: World, book: PerformanceBook, period: string): Snapshot[] {
  const people = [...book.profiles.values()].map((profile) => ({ profile, metrics: metricsOf(book, profile, period) }))
  // One list of scores per measure, matched by position because metricsOf follows the order of
  // measures. People without a value are left out, so they do not weigh on anyone's percentile.
  const scoresOfAll = measures.map((_, place) => people.flatMap(({ metrics }) => metrics[place]?.normalized ?? []))
  const scored = people.map(({ profile, metrics }) => {
    const dimensions = performanceDimensions.map((key) => ({
      key,
      score: mean(metrics.filter((metric) => metricDimension(metric.key) === key).map(({ normalized }) => normalized)),
    }))
    // A dimension without a score drops out along with its weight. If only two have one, 80 at
    // weight 30 and 60 at weight 20, the composite is 3600 / 50 = 72.
    const composite = weightedMean(dimensions.map(({ key, score }) => ({ value: score, weight: book.weights[key] }))) ?? 0
    return {
      ...profile,
      id: `${profile.user_tag}:${period}`,
      display_name: nameOf(world, profile.user_tag),
      period,
      composite,
      grade: grades.find(([, from]) => composite >= from)?.[0] ?? 'D',
      dimensions,
      metrics: metrics.map((metric, place) => withPercentile(metric, scoresOfAll[place] ?? [])),
      data_completeness: metrics.filter(({ raw }) => raw !== null).length / metrics.filter(({ applicable }) => applicable).length,
      cohort_size: people.length,
    }
  })
  // Equal composites still get consecutive ranks, in the order of the profiles, since the sort is
  // stable.
  return scored.sort((a, b) => b.composite - a.composite).map((snapshot, place) => ({ ...snapshot, rank: place + 1 }))
}

/**
 * Expects the snapshots best first: the top list is simply the head, and the bottom list is the
 * reversed tail. The filter before that reversal makes a new array, so the caller's list keeps its
 * order.
 */
export function statsOf(snapshots: Snapshot[]): PerformanceStats {
  const rowsOf = (listed: Snapshot[]) =>
    listed
      .slice(0, listLength)
      .map(({ id, display_name, department_slug, grade, composite }) => ({ id, display_name, department_slug, grade, composite }))
  const averageOf = (listed: Snapshot[]) => mean(listed.map(({ composite }) => composite))
  // Snapshots with an empty department count in the totals but form no department of their own.
  const departments = new Set(snapshots.map(({ department_slug }) => department_slug).filter(Boolean))
  // Completeness is averaged as a percentage and scaled back, because mean rounds to one decimal:
  // 0.8333 becomes 83.3 and then 0.833, where averaging the share itself would leave 0.8.
  return {
    total: snapshots.length,
    avgComposite: averageOf(snapshots) ?? 0,
    avgCompleteness: (mean(snapshots.map(({ data_completeness }) => data_completeness * 100)) ?? 0) / 100,
    byGrade: grades
      .map(([_id]) => ({ _id, count: snapshots.filter(({ grade }) => grade === _id).length }))
      .filter(({ count }) => count > 0),
    byDimension: performanceDimensions.map((key, place) => ({
      key,
      label: dimensionLabels[key],
      avg: mean(snapshots.map(({ dimensions }) => dimensions[place]?.score ?? null)),
    })),
    byDepartment: [...departments].map((department_slug) => {
      const members = snapshots.filter((snapshot) => snapshot.department_slug === department_slug)
      return { department_slug, avg: averageOf(members), count: members.length }
    }),
    top: rowsOf(snapshots),
    bottom: rowsOf(snapshots.filter(({ data_completeness }) => data_completeness >= leastCompleteness).reverse()),
  }
}
