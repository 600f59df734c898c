/*
 * Writes the small texts that go with a metric: a translated line for its card, and its
 * calculation with the totals filled in. The result after the equals sign is the metric's own
 * value, not worked out again here, so value and totals must come from the same answer.
 */
import { formatKrwCompact, formatMetricValue, formatPercent, withOneDecimal } from '~/foundation/dashboard/formats'
import type { ProjectMetric, ProjectMetricTotals } from '~/platform/bridge/tool-records/projects'
import type { ProjectsTranslate } from '../texts/use-projects-t'

/** The line under the value on a metric's card, for the few that have one. */
export function metricExtraText({ key, extra = {} }: ProjectMetric, t: ProjectsTranslate): string | undefined {
  // Shares are fractions: a topShare of 0.456 is written as 46% here and as 45.6% in the
  // calculation.
  const { topClient, topShare = 0, client, coverageMonths, count } = extra
  if (key === 'customerConcentration' && topClient) {
    return t('projects.metrics.extraTopClient', { client: topClient, pct: `${(topShare * 100).toFixed(0)}%` })
  }
  // Comparing with undefined keeps a coverage of 0, which a truth test would drop.
  if (key === 'backlog' && coverageMonths !== undefined)
    return t('projects.metrics.extraCoverage', { months: withOneDecimal(coverageMonths) })
  if (key === 'cancellationRate' && count !== undefined) return t('projects.metrics.extraCount', { n: count })
  return key === 'topClientShare' ? client : undefined
}

/** The calculation with the actual totals, in Korean in either language. */
export function metricBasisText({ key, value, extra = {} }: ProjectMetric, totals: ProjectMetricTotals): string {
  const won = (field: keyof ProjectMetricTotals) => formatKrwCompact(totals[field])
  const percent = formatPercent(value)
  // A missing value counts as 0 here, whereas the percentages show a dash for it.
  const projects = formatMetricValue(value ?? 0, 'count')
  switch (key) {
    case 'grossMargin':
      return `${won('profit')} ÷ ${won('sales')} = ${percent}`
    case 'costRatio':
      return `${won('purchase')} ÷ ${won('sales')} = ${percent}`
    case 'backlog': {
      const sum = `남은 계약분 합계 = ${won('backlog')}`
      // Without a coverage the line ends after the sum.
      if (extra.coverageMonths === undefined) return sum
      return `${sum} · 커버리지 ${won('backlog')} ÷ (${won('sales')} ÷ 12) ≈ ${formatMetricValue(extra.coverageMonths, 'months')}`
    }
    case 'bookToBill':
      return `${won('orderAmount')} ÷ ${won('sales')} = ${formatMetricValue(value, 'ratio')}`
    case 'revenueRecognition':
      return `${won('sales')} ÷ ${won('orderAmount')} = ${percent}`
    case 'dso':
      return `${won('receivable')} ÷ ${won('sales')} × 365 = ${formatMetricValue(value, 'days')}`
    case 'collectionRate':
      // This comes before value is used, so even a value of 0.9 gives the sentence that there is
      // no deposit data.
      if (totals.deposited <= 0) return '입금액 데이터가 없어 산출하지 않음'
      return `${won('deposited')} ÷ (${won('deposited')} + ${won('receivable')}) = ${percent}`
    case 'receivableRatio':
      return `${won('receivable')} ÷ ${won('sales')} = ${percent}`
    case 'netWorkingCapital':
      return `${won('receivable')} − ${won('unpaid')} = ${formatKrwCompact(value)}`
    case 'customerConcentration': {
      // Three decimals, because the index runs from 0 to 1 and its limits lie close together.
      const index = `Σ(발주처별 점유율²) = ${value?.toFixed(3) ?? '—'}`
      return extra.topClient ? `${index} · 최대 ${extra.topClient} ${formatPercent(extra.topShare)}` : index
    }
    case 'topClientShare':
      return `${extra.client ?? '최대 발주처'} 매출 ÷ 총 매출 ${won('sales')} = ${percent}`
    case 'cancellationRate':
      // The ?? keeps a count of 0; only a missing count falls back to the totals.
      return `${extra.count ?? totals.cancelled}건(취소) ÷ ${totals.projects}건(전체) = ${percent}`
    case 'overdueProjects':
      return `완료예정일 경과 + 진행 중 = ${projects}`
    case 'executionRate':
      return `${won('purchase')} ÷ ${won('execPrice')} = ${percent}`
    case 'overBudgetProjects':
      return `매입 > 실행가 인 프로젝트 = ${projects}`
    // An unknown key, even an inherited name such as 'constructor', gives an empty line.
    default:
      return ''
  }
}
