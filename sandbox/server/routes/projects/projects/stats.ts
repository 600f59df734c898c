/*
 * Sums up projects for the dashboard and lends its summing helpers to the metrics. projectStats
 * reckons counts and order amounts for everybody and adds the sums of moneyOf only for executives.
 * The buckets all come from groupsOf, which splits the projects by a key.
 */
import type { Person } from '../../../../people/types'
import { figuresOf, type Project, projectRecord } from '../../../company/projects'
import { hasExecutiveView } from '../../../company/rights'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'

const topCount = 8

export const sumOf = <Item>(items: readonly Item[], amountOf: (item: Item) => number) =>
  items.reduce((sum, item) => sum + amountOf(item), 0)

export const figureSum = (projects: Project[], figure: keyof ReturnType<typeof figuresOf>) =>
  sumOf(projects, (project) => figuresOf(project)[figure])

const orderSum = (projects: Project[]) => sumOf(projects, ({ orderAmount }) => orderAmount)

/**
 * The groups come in the order in which their keys first occur. keyOf runs again for each
 * comparison, so it must give the same simple value each time; a fresh object would match no
 * project.
 */
export function groupsOf<Key>(projects: Project[], keyOf: (project: Project) => Key): [Key, Project[]][] {
  return [...new Set(projects.map(keyOf))].map((key) => [key, projects.filter((project) => keyOf(project) === key)])
}

/**
 * Without sales the rate is null, which keeps "no rate" apart from a rate of 0.
 */
function moneyOf(projects: Project[]) {
  const [totalSales, totalProfit] = [figureSum(projects, 'sales'), figureSum(projects, 'profit')]
  return {
    totalSales,
    totalProfit,
    totalPurchase: figureSum(projects, 'purchase'),
    totalReceivable: figureSum(projects, 'receivable'),
    profitRate: totalSales > 0 ? totalProfit / totalSales : null,
  }
}

/** The dashboard's figures. Sales, costs and profit are summed only for those with the executive view. */
export function projectStats(world: World, projects: Project[], person: Person) {
  // The name becomes the key's field in each bucket, as in { year: 2026, count: 3, amount: 2000 }.
  const bucketsBy = (name: string, keyOf: (project: Project) => string | number) =>
    groupsOf(projects, keyOf).map(([key, group]) => ({ [name]: key, count: group.length, amount: orderSum(group) }))
  const isExecutive = hasExecutiveView(world, person.tag)
  // For others, spreading false adds nothing, so the money fields are absent altogether. Without
  // projects the average is 0 / 1 = 0.
  return {
    exec_view: isExecutive,
    total: projects.length,
    totalAmount: orderSum(projects),
    avgAmount: Math.round(orderSum(projects) / Math.max(1, projects.length)),
    ...(isExecutive && moneyOf(projects)),
    byProgress: bucketsBy('value', ({ progress }) => progress),
    byContract: bucketsBy('value', ({ contract }) => contract),
    byYear: bucketsBy('year', ({ year }) => year),
    byPm: bucketsBy('pm', ({ pm }) => nameOf(world, pm)),
    byManager: bucketsBy('manager', ({ manager }) => nameOf(world, manager)),
    topProjects: projects
      .toSorted((a, b) => b.orderAmount - a.orderAmount)
      .slice(0, topCount)
      .map((project) => projectRecord(world, project, person)),
  }
}
