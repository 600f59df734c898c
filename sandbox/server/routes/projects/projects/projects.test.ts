/*
 * Checks the project routes against a running sandbox and the metrics on their own. The first two
 * tests talk to one shared sandbox over its address, so what one changes, such as the projects
 * that the sync brings, is there for the next. The last calls projectMetrics directly with
 * projects small enough to reckon by hand.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { readMetricFieldList, readProjectList, readProjectMetrics } from '~/platform/bridge/tool-records/projects'
import type { LedgerRow, Project } from '../../../company/projects'
import { controlSandbox } from '../../../control'
import { type Sandbox, startSandbox } from '../../../start'
import { projectMetrics } from './metrics'

let sandbox: Sandbox
beforeAll(async () => {
  // Port 0 lets the system choose a free port, so that runs side by side don't collide.
  sandbox = await startSandbox({ port: 0 })
})
afterAll(() => sandbox.stop())

const as = (tag: string) => controlSandbox(sandbox.address).actAs(tag)

test('every project has its channel, also one that a sync brings, and the figures agree wherever they are asked for', async () => {
  const chief = await as('seongho.bae')
  const get = async (path: string) => (await chief.ask('GET', `/projects${path}`)).body
  // Read before the sync, since the later comparison needs the old sum.
  const salesBefore = (await get('/stats')).totalSales
  expect((await chief.ask('POST', '/projects/sync', {})).body).toEqual({ count: 2, total: 61 })

  const { projects } = mustRead(readProjectList, await get(''))
  // Filtering by slug first makes a project without a channel show up as a shorter list.
  expect(projects.filter(({ channel_slug }) => channel_slug)).toHaveLength(61)
  const { totalSales } = await get('/stats')
  expect(totalSales).toBeGreaterThan(salesBefore)
  // The same sum is reached in three ways: from the stats, from the listed records and from the
  // breakdown by client. The list must hold all 61 projects on one page for this to work.
  expect(projects.reduce((sum, { current_sales }) => sum + current_sales, 0)).toBe(totalSales)
  expect(mustRead(readMetricFieldList, await get('/metric-field?component=byClient')).total).toBe(totalSales)

  const { project, ledgerTotals } = await get('/B2417')
  expect(project.current_profit).toBe(ledgerTotals.sales - ledgerTotals.purchases - ledgerTotals.cards)
  const { metrics } = mustRead(readProjectMetrics, await get('/metrics'))
  // A value above 0 shows that the sandbox's data holds at least one cancelled project and one
  // over its budget.
  for (const key of ['cancellationRate', 'overBudgetProjects']) expect(metrics.find((one) => one.key === key)?.value).toBeGreaterThan(0)
})

test('money totals and metrics are for executives, notes for their authors, and nothing is for guests', async () => {
  const [jiwoo, harin, guest] = await Promise.all([as('jiwoo.han'), as('harin.park'), as('seoyul.jang')])
  const { body: stats } = await jiwoo.ask('GET', '/projects/stats')
  // The three sums are expected to be missing and not 0, so that a reader can tell "not shown"
  // from "nothing sold".
  expect([stats.exec_view, stats.totalSales, stats.totalPurchase, stats.totalProfit]).toEqual([false, undefined, undefined, undefined])
  // The note has to exist before the refusals are tried: a missing one would be answered with 404
  // and not 403.
  const { note } = (await jiwoo.ask('POST', '/projects/B2417/notes', { body: '도면 받음' })).body
  const refused = await Promise.all([
    jiwoo.ask('GET', '/projects/metrics'),
    jiwoo.ask('GET', '/projects/metric-field?component=current_profit'),
    jiwoo.ask('GET', '/projects/metrics/dso/analyses'),
    harin.ask('PATCH', `/projects/B2417/notes/${note.id}`, { body: '고침' }),
    harin.ask('DELETE', `/projects/B2417/notes/${note.id}`),
    ...['/stats', '/years', '/pick-targets', '/B2417', '/B2417/notes'].map((path) => guest.ask('GET', `/projects${path}`)),
  ])
  // The set folds the ten statuses into one, and a single different answer would add a second
  // member.
  expect(new Set(refused.map(({ status }) => status))).toEqual(new Set([403]))
})

test('the metrics of three projects, worked out by hand', () => {
  // An unpaid row among the sales is receivable, one among the purchases is unpaid: here 200 and
  // 100, hence a net working capital of 100.
  const row = (amount: number, paid = true): LedgerRow => ({ day: '', title: '', amount, paid })
  // By default a project is in progress and due on the very day that the test passes as today, so
  // it isn't overdue unless a field says so.
  const project = (fields: Partial<Project>, sales: LedgerRow[], purchases: LedgerRow[]): Project => ({
    ...{ code: '', name: '', year: 2026, progress: '진행', contract: '직계약', client: '가', manager: '', pm: '', orderManager: '' },
    ...{ orderAmount: 0, contractDate: '', completionDate: '2026-03-12', createdAt: 0, followers: new Set(), budget: 0, syncedAt: 0 },
    ...fields,
    ledgers: { sales, purchases, cards: [] },
  })
  // Sales are 300 + 200 + 500 = 1000, purchases 750 + 100 = 850 and orders 2000. That gives a
  // profit of 150, a margin of 0.15 and a book-to-bill of 2. The third project is long past its
  // date, but as a cancelled one it counts neither as overdue nor for the backlog.
  const { metrics } = projectMetrics(
    [
      project({ orderAmount: 1000, budget: 700, completionDate: '2026-03-11' }, [row(300), row(200, false)], [row(750)]),
      project({ orderAmount: 400, client: '나' }, [row(500)], [row(100, false)]),
      project({ orderAmount: 600, progress: '취소', completionDate: '2025-01-01' }, [], []),
    ],
    '2026-03-12',
  )
  expect(Object.fromEntries(metrics.map(({ key, value, status }) => [key, `${value?.toFixed(2)} ${status}`]))).toEqual({
    grossMargin: '0.15 good',
    costRatio: '0.85 warning',
    backlog: '500.00 good',
    bookToBill: '2.00 good',
    revenueRecognition: '0.50 neutral',
    dso: '73.00 warning',
    collectionRate: 'undefined neutral',
    receivableRatio: '0.20 good',
    netWorkingCapital: '100.00 neutral',
    customerConcentration: '0.50 danger',
    topClientShare: '0.50 danger',
    cancellationRate: '0.33 danger',
    overdueProjects: '1.00 warning',
    executionRate: '1.07 warning',
    overBudgetProjects: '1.00 warning',
  })
})
