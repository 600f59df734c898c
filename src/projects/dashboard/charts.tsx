/*
 * Turns the buckets of the project figures into donuts, bar lists and year columns. Each chart
 * shows the same short note when it has nothing to draw, and the donut and bar list put a dash
 * where a bucket has no name. Those two hand their items to shared chart components, while the
 * year columns are drawn here from plain elements.
 */
import { BarList } from '~/foundation/dashboard/charts/BarList'
import { DonutWithLegend } from '~/foundation/dashboard/charts/DonutWithLegend'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { formatKrwCompact } from '~/foundation/dashboard/formats'
import type { ProjectStats } from '~/platform/bridge/tool-records/projects'
import { barScale } from '../shared/dashboard/bar-sizes'
import { useProjectsT } from '../texts/use-projects-t'
import type { Bucket } from './figures'

export function DashboardNoData() {
  const t = useProjectsT()
  return <EmptyNote text={t('projects.dashboard.noData')} />
}

export function BucketDonut({ buckets, colorOf }: { buckets: readonly Bucket[]; colorOf(status: string): string }) {
  const t = useProjectsT()
  // `every` is also true for an empty list, so no buckets and buckets that all count zero both end
  // in the note. Amounts play no part in this.
  if (buckets.every(({ count }) => count === 0)) return <DashboardNoData />
  return (
    <DonutWithLegend
      items={buckets.map(({ value, count, amount }) => ({ label: value || '—', count, amount, color: colorOf(value) }))}
      centerBottom={t('projects.dashboard.unitCountShort')}
    />
  )
}

/**
 * `NoInfer` makes `Name` come from `nameField` alone. The buckets are then checked against it, so
 * `nameField="pm"` with buckets that have no `pm` does not compile.
 */
interface BucketBarListProps<Name extends string> {
  buckets: readonly (Record<NoInfer<Name>, string> & { count: number; amount: number })[]
  nameField: Name
}

export function BucketBarList<Name extends string>({ buckets, nameField }: BucketBarListProps<Name>) {
  const t = useProjectsT()
  if (buckets.length === 0) return <DashboardNoData />
  return (
    <BarList
      items={buckets.map((bucket) => ({ name: bucket[nameField] || '—', count: bucket.count, amount: bucket.amount }))}
      formatCount={(n) => t('projects.dashboard.unitCount', { n })}
    />
  )
}

/**
 * In pixels, as React reads a bare number for `height`.
 */
const tallestBar = 130
/**
 * Keeps a year with little or no amount visible: a scaled height of 1.6 rounds to 2 and is raised
 * to 4, while 64.6 simply becomes 65.
 */
const lowestBar = 4

export function ProjectYearBars({ years }: { years: ProjectStats['byYear'] }) {
  const t = useProjectsT()
  if (years.length === 0) return <DashboardNoData />
  const heightOf = barScale(
    years.map(({ amount }) => amount),
    tallestBar,
  )
  // `toSorted` works on a copy, so `stats.byYear` keeps its order for other readers while the
  // columns run from the oldest year to the newest. The bar is hidden from screen readers because
  // the amount is written out above it.
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls where there are many years
    <ol tabIndex={0} className="flex items-end justify-center-safe gap-3 overflow-x-auto text-small">
      {years
        .toSorted((a, b) => a.year - b.year)
        .map(({ year, count, amount }) => (
          <li key={year} className="flex min-w-14 max-w-32 flex-1 flex-col items-center">
            <span className="whitespace-nowrap font-semibold text-ink">{formatKrwCompact(amount)}</span>
            <span
              aria-hidden="true"
              className="my-1 w-full max-w-14 origin-bottom starting:scale-y-0 rounded-t-4 bg-indigo-500 duration-400 ease-out motion-safe:transition-[scale,height] motion-reduce:transition-none"
              style={{ height: Math.max(lowestBar, Math.round(heightOf(amount))) }}
            />
            <span className="text-body">{year}</span>
            <span className="text-muted">{t('projects.dashboard.unitCount', { n: count })}</span>
          </li>
        ))}
    </ol>
  )
}
