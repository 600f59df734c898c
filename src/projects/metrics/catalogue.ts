/*
 * Keeps the client's knowledge of the metrics: their groups, the inputs behind each one and the
 * labels of those inputs. The types are derived from the tables, so a new entry widens them by
 * itself. Lookups take any string as a metric key and have an answer for unknown ones.
 */
import type { Locale } from '~/foundation/i18n/translate'
import { entryOf } from '~/foundation/store/entry-of'
import type { ProjectsTranslate } from '../texts/use-projects-t'

/**
 * The order here is the order in which the panel draws its sections.
 */
export const metricGroups = ['profitability', 'bookings', 'cash', 'risk', 'execution'] as const
export type MetricGroup = (typeof metricGroups)[number]

const metricInputLabels = {
  current_sales: { ko: '현재 매출', en: 'Current revenue' },
  current_purchase: { ko: '현재 매입(원가)', en: 'Current purchase (cost)' },
  current_profit: { ko: '현재 이익', en: 'Current profit' },
  order_amount: { ko: '수주금액', en: 'Order amount' },
  receivable: { ko: '미수금', en: 'Receivable' },
  unpaid: { ko: '미지급금', en: 'Payable' },
  exec_price: { ko: '실행가(예산)', en: 'Exec price (budget)' },
  deposited: { ko: '입금액', en: 'Deposited' },
  backlog: { ko: '수주잔고', en: 'Backlog' },
  byClient: { ko: '발주처별 매출', en: 'Revenue by client' },
  cancelled: { ko: '취소 프로젝트', en: 'Cancelled projects' },
  overdue: { ko: '지연 프로젝트', en: 'Overdue projects' },
  overBudget: { ko: '예산 초과 프로젝트', en: 'Over-budget projects' },
}

/** A quantity that metrics are computed from, by the name that the server lists its projects under. */
export type MetricInput = keyof typeof metricInputLabels

export const metricInputLabel = (input: MetricInput, locale: Locale) => metricInputLabels[input][locale]

/** These count projects; the others are sums in won. */
export const isCountMetricInput = (input: MetricInput) => input === 'cancelled' || input === 'overdue' || input === 'overBudget'

/**
 * Using satisfies checks each input name against the labels yet keeps the keys literal for
 * MetricKey, where an annotation would widen them to string.
 */
const metricInputs = {
  grossMargin: ['current_profit', 'current_sales'],
  costRatio: ['current_purchase', 'current_sales'],
  backlog: ['backlog'],
  bookToBill: ['order_amount', 'current_sales'],
  revenueRecognition: ['current_sales', 'order_amount'],
  dso: ['receivable', 'current_sales'],
  collectionRate: ['deposited', 'receivable'],
  receivableRatio: ['receivable', 'current_sales'],
  netWorkingCapital: ['receivable', 'unpaid'],
  customerConcentration: ['byClient'],
  topClientShare: ['byClient'],
  cancellationRate: ['cancelled'],
  overdueProjects: ['overdue'],
  executionRate: ['current_purchase', 'exec_price'],
  overBudgetProjects: ['overBudget'],
} satisfies Record<string, MetricInput[]>

export type MetricKey = keyof typeof metricInputs

/** The server may know metrics that this client does not. */
export const isKnownMetric = (key: string): key is MetricKey => Object.hasOwn(metricInputs, key)

/**
 * For costRatio this gives current_purchase and current_sales; for an unknown key it gives an
 * empty list, on which the drawer leaves out its buttons.
 */
export const inputsOfMetric = (key: string): MetricInput[] => entryOf<MetricInput[]>(metricInputs, key) ?? []

/**
 * The check narrows the key to one that has a typed text. Any other returns the text's path
 * untranslated, so label and foo give projects.metrics.label.foo.
 */
export function metricText(t: ProjectsTranslate, text: 'label' | 'hint', key: string): string {
  return isKnownMetric(key) ? t(`projects.metrics.${text}.${key}`) : `projects.metrics.${text}.${key}`
}
