import {
  booleanOf,
  idOf,
  listOf,
  numberOf,
  numberOrNull,
  oneOf,
  optional,
  orElse,
  type Read,
  type Reader,
  recordOf,
  recordOrDefaults,
  textOf,
  timeTextOf,
} from '../json-fields'

/** A project of the company's ERP, as the server mirrors it. Amounts are won; dates are shown as they come. */
export const readProject = recordOf({
  project_code: idOf,
  /** "project-" and the code. A project without it can't be opened. */
  channel_slug: optional(textOf),
  name: '',
  year: optional(numberOf),
  year_label: '',
  progress_status: '',
  contract_status: '',
  client: '',
  /** The client behind an order that came through another firm. */
  origin_client: '',
  factory: '',
  manager: '',
  pm: '',
  /** Who won the order. */
  order_manager: '',
  order_amount: 0,
  current_sales: 0,
  current_purchase: 0,
  current_profit: 0,
  /** 1 is 100 %. */
  profit_rate: numberOrNull,
  receivable: 0,
  contract_date: '',
  completion_date: '',
  invoice_date: '',
  /** Missing where the server keeps no personal sets. */
  is_mine: optional(booleanOf),
  /** The ERP names the user as its owner. */
  is_assigned: false,
  last_synced_at: optional(timeTextOf),
  created_at: optional(timeTextOf),
  /** As the ERP lists them, in its order and under its labels. */
  fields: listOf(recordOf({ label: '', value: orElse(idOf, '') })),
})
export type ProjectRecord = Read<typeof readProject>

const facetOf = <Value>(read: Reader<Value>) => listOf(recordOf({ value: read, count: 0 }))

export const readProjectList = recordOf({
  projects: listOf(readProject),
  /** How many match, whatever the limit. */
  total: 0,
  my_count: 0,
  has_more: false,
  facets: recordOrDefaults({ years: facetOf(numberOf), contract_statuses: facetOf(textOf), progress_statuses: facetOf(textOf) }),
})
export type ProjectList = Read<typeof readProjectList>

const ledgerRows = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

export const readProjectDetail = recordOf({
  project: optional(readProject),
  ledgerTotals: optional(recordOf({ sales: 0, purchases: 0, cards: 0 })),
  /** The rows are only ever counted. */
  ledgers: optional(recordOf({ sales: ledgerRows, purchases: ledgerRows, cards: ledgerRows })),
  /** False when the ERP could not be read just now. */
  ledgersOk: true,
})
export type ProjectDetail = Read<typeof readProjectDetail>

export const readProjectNote = recordOf({
  id: idOf,
  project_code: idOf,
  body: '',
  author_tag: '',
  author_name: '',
  created_at: optional(timeTextOf),
  edited: false,
})
export type ProjectNote = Read<typeof readProjectNote>

export const readProjectMembership = recordOf({ is_mine: booleanOf, is_assigned: false })
export type ProjectMembership = Read<typeof readProjectMembership>

/** How many projects the sync took over, and how many the ERP holds. */
export const readProjectSyncResult = recordOf({ count: 0, total: 0 })
export type ProjectSyncResult = Read<typeof readProjectSyncResult>

const sums = { count: 0, amount: 0 }

export const readProjectStats = recordOf({
  total: 0,
  totalAmount: 0,
  avgAmount: 0,
  totalSales: 0,
  totalPurchase: 0,
  totalProfit: 0,
  profitRate: numberOrNull,
  totalReceivable: 0,
  byProgress: listOf(recordOf({ value: '', ...sums })),
  byContract: listOf(recordOf({ value: '', ...sums })),
  byYear: listOf(recordOf({ year: numberOf, ...sums })),
  byPm: listOf(recordOf({ pm: '', ...sums })),
  byManager: listOf(recordOf({ manager: '', ...sums })),
  topProjects: listOf(readProject),
  /** False hides the executives' tab. */
  exec_view: optional(booleanOf),
})
export type ProjectStats = Read<typeof readProjectStats>

const readProjectMetric = recordOf({
  key: textOf,
  group: '',
  /** Missing when it can't be computed. */
  value: optional(numberOf),
  /** The unit, for `formatMetricValue`. */
  format: '',
  status: orElse(oneOf(['good', 'warning', 'danger', 'neutral']), 'neutral'),
  extra: optional(
    recordOf({
      topClient: optional(textOf),
      topShare: optional(numberOf),
      client: optional(textOf),
      coverageMonths: optional(numberOf),
      count: optional(numberOf),
    }),
  ),
})
export type ProjectMetric = Read<typeof readProjectMetric>

export const readProjectMetrics = recordOf({
  metrics: listOf(readProjectMetric),
  /** What the metrics were computed from: won, but for the last two, which count projects. */
  totals: recordOrDefaults({
    sales: 0,
    purchase: 0,
    profit: 0,
    orderAmount: 0,
    backlog: 0,
    receivable: 0,
    deposited: 0,
    unpaid: 0,
    execPrice: 0,
    projects: 0,
    cancelled: 0,
  }),
})
export type ProjectMetrics = Read<typeof readProjectMetrics>
export type ProjectMetricTotals = ProjectMetrics['totals']

/** The projects, or clients, behind one input of a metric. */
export const readMetricFieldList = recordOf({
  total: 0,
  count: 0,
  items: listOf(recordOf({ name: '', code: optional(idOf), client: optional(textOf), value: 0 })),
})
export type MetricFieldList = Read<typeof readMetricFieldList>

export const readMetricAnalysis = recordOf({
  id: idOf,
  verdict: orElse(oneOf(['healthy', 'caution', 'critical', 'unknown']), 'unknown'),
  summary: '',
  drivers: listOf(textOf),
  actions: listOf(textOf),
  model: '',
  /** The name of who asked. */
  created_by: '',
  created_at: (value) => timeTextOf(value) ?? numberOf(value) ?? null,
})
export type MetricAnalysis = Read<typeof readMetricAnalysis>

/** What the user was shown of a metric, which is all that its analysis goes by. */
export interface MetricGrounds extends Pick<ProjectMetric, 'value' | 'format' | 'status'> {
  label: string
  definition: string
  formula: string
  basis: string
  dataNote: string
  benchmark: string
}
