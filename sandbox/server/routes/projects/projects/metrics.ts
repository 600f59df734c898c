/*
 * Rates the state of all projects and explains the numbers behind the ratings. The tables sums and
 * counts say what a single project adds to an input. projectMetrics adds these up into totals and
 * rates the ratios between them, while metricField lists the same contributions one by one, so a
 * total and its breakdown rest on the same functions. The caller passes today as text, which keeps
 * the results independent of the clock.
 */
import type { MetricFieldList, ProjectMetric, ProjectMetrics } from '~/platform/bridge/tool-records/projects'
import { figuresOf, type Project } from '../../../company/projects'
import { figureSum, groupsOf, sumOf } from './stats'

/** What each project adds to an input that is a sum in won. */
const sums = {
  current_sales: (project: Project) => figuresOf(project).sales,
  current_purchase: (project: Project) => figuresOf(project).purchase,
  current_profit: (project: Project) => figuresOf(project).profit,
  receivable: (project: Project) => figuresOf(project).receivable,
  unpaid: (project: Project) => figuresOf(project).unpaid,
  order_amount: (project: Project) => project.orderAmount,
  exec_price: (project: Project) => project.budget,
  // The ERP has a field for deposits, which nobody fills.
  deposited: () => 0,
  // What is ordered but not yet sold. An order of 1000 with sales of 500 leaves 500; one of 400
  // with sales of 500 gives 0, so that it can't eat into the backlog of others.
  backlog: (project: Project) => (project.progress === '취소' ? 0 : Math.max(0, project.orderAmount - figuresOf(project).sales)),
}

/** Which projects count for an input that is a number of projects. */
const counts = {
  cancelled: ({ progress }: Project) => progress === '취소',
  // The dates are compared as text, which is right only while both are written year first with
  // padded months and days. A project due today is not overdue yet.
  overdue: ({ progress, completionDate }: Project, today: string) => (progress === '진행' || progress === '예정') && completionDate < today,
  // Without a budget there is nothing to exceed, so a budget of 0 doesn't count.
  overBudget: (project: Project) => project.budget > 0 && figuresOf(project).purchase > project.budget,
}

/**
 * Looks at own keys only, so an input such as "toString" is unknown instead of reaching an
 * inherited function.
 */
const isIn = <Table extends object>(table: Table, key: string): key is keyof Table & string => Object.hasOwn(table, key)

const itemOf = ({ name, code, client }: Project, value: number) => ({ name, code, client, value })

/** The largest first; what adds nothing is left out. */
function summed(all: MetricFieldList['items']): MetricFieldList {
  // Only zeros go. A loss stays, at the end of the list, and lowers the total.
  const items = all.filter(({ value }) => value !== 0).sort((a, b) => b.value - a.value)
  return { total: sumOf(items, ({ value }) => value), count: items.length, items }
}

/**
 * projectMetrics takes the first item as the top client, so it relies on the descending order that
 * summed gives.
 */
const salesByClient = (projects: Project[]) =>
  summed(groupsOf(projects, ({ client }) => client).map(([name, group]) => ({ name, value: figureSum(group, 'sales') })))

/** What stands behind one input of the metrics; nothing for an unknown one. */
export function metricField(projects: Project[], input: string, today: string): MetricFieldList | undefined {
  if (input === 'byClient') return salesByClient(projects)
  if (isIn(sums, input)) return summed(projects.map((project) => itemOf(project, sums[input](project))))
  // A project that counts becomes 1 and the others 0, which summed drops, so total and count are
  // both the number of projects.
  if (isIn(counts, input)) return summed(projects.map((project) => itemOf(project, Number(counts[input](project, today)))))
  return undefined
}

type Rating = (value: number) => ProjectMetric['status']

/**
 * The limits themselves belong to the better rating: with 0.15 and 0.08, a value of 0.15 is good,
 * 0.08 a warning and 0.07 a danger.
 */
const atLeast =
  (good: number, watch: number): Rating =>
  (value) =>
    value >= good ? 'good' : value >= watch ? 'warning' : 'danger'
const atMost =
  (good: number, watch: number): Rating =>
  (value) =>
    value <= good ? 'good' : value <= watch ? 'warning' : 'danger'
/**
 * Unlike atMost, a value on the limit gets the worse rating: with 0.3 and 0.5, exactly 0.3 is a
 * warning.
 */
const below =
  (good: number, watch: number): Rating =>
  (value) =>
    value < good ? 'good' : value < watch ? 'warning' : 'danger'

/**
 * Gives undefined instead of dividing by zero, and metric then shows the value as neutral.
 */
const ratio = (part: number, whole: number) => (whole > 0 ? part / whole : undefined)

/** What has no value or no rating is for information. */
function metric(key: string, format: string, value: number | undefined, rate?: Rating, extra?: ProjectMetric['extra']) {
  // The test is for undefined and not for falsy values, so a 0, such as no overdue projects, is
  // still rated.
  return { key, format, value, status: value !== undefined && rate ? rate(value) : 'neutral', extra } as const
}

export function projectMetrics(projects: Project[], today: string): ProjectMetrics {
  const total = (input: keyof typeof sums) => sumOf(projects, sums[input])
  const count = (input: keyof typeof counts) => projects.filter((project) => counts[input](project, today)).length
  const totals = {
    sales: total('current_sales'),
    purchase: total('current_purchase'),
    profit: total('current_profit'),
    orderAmount: total('order_amount'),
    backlog: total('backlog'),
    receivable: total('receivable'),
    deposited: total('deposited'),
    unpaid: total('unpaid'),
    execPrice: total('exec_price'),
    projects: projects.length,
    cancelled: count('cancelled'),
  }
  const { sales, purchase, profit, orderAmount, backlog, receivable, deposited, unpaid, execPrice, cancelled } = totals
  const clients = salesByClient(projects).items
  const [top] = clients
  const topShare = top && top.value / sales
  // Takes the sales as those of twelve months. A backlog of 500 with sales of 1000 lasts 500 /
  // 83.3, or 6 months.
  const coverageMonths = ratio(backlog, sales / 12)
  // Ignores the value it is handed: the backlog is shown in won but rated by the months it covers.
  const rateCoverage: Rating = () => (coverageMonths === undefined ? 'neutral' : atLeast(6, 3)(coverageMonths))
  // Purchases of projects without a budget would inflate the execution rate. With 750 bought on a
  // budget of 700 and 100 bought on none, it is 750 / 700 = 1.07 and not 850 / 700.
  const budgeted = projects.filter(({ budget }) => budget > 0)

  // The concentration adds up squared shares: two clients with half of the sales each give 0.25 +
  // 0.25 = 0.5, a single client 1. The collection rate has no value while deposited sums to 0.
  const groups = {
    profitability: [
      metric('grossMargin', 'pct', ratio(profit, sales), atLeast(0.15, 0.08)),
      metric('costRatio', 'pct', ratio(purchase, sales), atMost(0.8, 0.9)),
    ],
    bookings: [
      metric('backlog', 'krw', backlog, rateCoverage, { coverageMonths }),
      metric('bookToBill', 'ratio', ratio(orderAmount, sales), atLeast(1, 0.85)),
      metric('revenueRecognition', 'pct', ratio(sales, orderAmount)),
    ],
    cash: [
      metric('dso', 'days', ratio(receivable * 365, sales), atMost(50, 75)),
      metric('collectionRate', 'pct', deposited > 0 ? deposited / (deposited + receivable) : undefined, atLeast(0.8, 0.6)),
      metric('receivableRatio', 'pct', ratio(receivable, sales), atMost(0.3, 0.5)),
      metric('netWorkingCapital', 'krw', receivable - unpaid),
    ],
    risk: [
      metric('customerConcentration', 'ratio', top && sumOf(clients, ({ value }) => (value / sales) ** 2), below(0.15, 0.25), {
        topClient: top?.name,
        topShare,
      }),
      metric('topClientShare', 'pct', topShare, below(0.3, 0.5), { client: top?.name }),
      metric('cancellationRate', 'pct', ratio(cancelled, projects.length), atMost(0.05, 0.1), { count: cancelled }),
    ],
    execution: [
      metric('overdueProjects', 'count', count('overdue'), atMost(0, 3)),
      metric('executionRate', 'pct', ratio(figureSum(budgeted, 'purchase'), execPrice), atMost(1, 1.1)),
      metric('overBudgetProjects', 'count', count('overBudget'), atMost(0, 3)),
    ],
  }
  return { metrics: Object.entries(groups).flatMap(([group, metrics]) => metrics.map((one) => ({ ...one, group }))), totals }
}
