/*
 * Loads the metrics of a year and lays them out as groups of cards, with the number of critical
 * and warning ratings in the header. A click on a card stores its key, and the drawer's metric is
 * looked up by that key in the current data. The drawer asks for input windows, which the panel
 * keeps in a list of its own, so they stay open when the drawer closes.
 */
import { Gauge, type LucideIcon, Percent, ShieldAlert, Target, TrendingUp, Wallet } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { DashboardErrorState } from '~/foundation/dashboard/DashboardErrorState'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProjectMetric } from '~/platform/bridge/tool-records/projects'
import { projectsApi, type Year } from '../service'
import { useProjectsT } from '../texts/use-projects-t'
import { type MetricGroup, metricGroups } from './catalogue'
import { MetricDetailDrawer } from './drawer/MetricDetailDrawer'
import { type InputWindow, withInputWindow } from './input-windows'
import { MetricCard } from './MetricCard'
import { MetricComponentWindow } from './MetricComponentWindow'
import { statusTones } from './status-looks'

/**
 * Being a full record, it does not compile until a newly added group has its icon.
 */
const groupIcons: Record<MetricGroup, LucideIcon> = {
  profitability: Percent,
  bookings: TrendingUp,
  cash: Wallet,
  risk: ShieldAlert,
  execution: Target,
}

/** The management metrics as the server computes and rates them, with the drawer of one and the windows of their inputs. */
export function ProjectMetricsPanel({ year, reloadKey }: { year: Year; reloadKey: number }) {
  const t = useProjectsT()
  // The year is stored with the figures because the previous ones stay on show while another year
  // loads; until the answer is in, data.year still names the former year. The reloadKey is not
  // sent to the server and serves only to change the load's key.
  const { data, error, isLoading, reload } = useLoad(
    { year, reloadKey },
    async (key) => ({ ...(await projectsApi.metrics(key.year)), year: key.year }),
    { keepPrevious: true },
  )
  // Keeps the key, not the metric, so an open drawer shows fresh figures after a reload. A key
  // that the new data lacks simply shows no drawer.
  const [openKey, setOpenKey] = useState<string | null>(null)
  const [windows, setWindows] = useState<readonly InputWindow[]>([])
  if (isLoading && !data) return <Loading text={t('projects.loading')} />
  // A failure takes the place of the whole panel, but the opened key and the windows are state of
  // this component and show again after a successful retry.
  if (error !== undefined) return <DashboardErrorState error={error} onRetry={() => void reload()} />
  if (!data) return null

  const { metrics, totals } = data
  const opened = metrics.find(({ key }) => key === openKey)
  // Also handed to the windows while a metric is open, so Escape pressed in one closes the drawer;
  // with no drawer they get undefined. The windows take the requested year, since each loads its
  // own list.
  const closeDrawer = () => setOpenKey(null)
  return (
    <section aria-label={t('projects.metrics.title')} className="my-2 flex flex-col gap-3">
      <header className="flex items-center gap-2">
        <Gauge size={16} className="shrink-0 text-accent" />
        <h2 className="shrink-0 font-semibold text-ink text-reading">{t('projects.metrics.title')}</h2>
        <span className="min-w-0 flex-1 truncate text-muted text-small narrow:invisible">· {t('projects.metrics.subtitle')}</span>
        <StatusCount metrics={metrics} status="danger" />
        <StatusCount metrics={metrics} status="warning" />
      </header>
      {metricGroups.map((group) => (
        <GroupOfCards key={group} group={group} metrics={metrics.filter((metric) => metric.group === group)} onOpen={setOpenKey} />
      ))}
      {opened && (
        <MetricDetailDrawer
          metric={opened}
          totals={totals}
          // Of the shown figures: until those of another year are there, an analysis is one of the year before.
          year={data.year}
          onOpenComponent={(input) => setWindows(withInputWindow(windows, input))}
          onClose={closeDrawer}
        />
      )}
      {windows.map((window) => (
        <MetricComponentWindow
          key={window.input}
          {...window}
          year={year}
          onEscape={opened && closeDrawer}
          onClose={() => setWindows(windows.filter((other) => other !== window))}
        />
      ))}
    </section>
  )
}

function StatusCount({ metrics, status }: { metrics: readonly ProjectMetric[]; status: 'danger' | 'warning' }) {
  const t = useProjectsT()
  // Counts over all metrics, so one whose group has no section below is still included.
  const n = metrics.filter((metric) => metric.status === status).length
  if (n === 0) return null
  return (
    <Tag tone={statusTones[status]}>
      <StatusDot tone={statusTones[status]} />
      {t(`projects.metrics.${status}Count`, { n })}
    </Tag>
  )
}

function GroupOfCards({ group, metrics, onOpen }: { group: MetricGroup; metrics: readonly ProjectMetric[]; onOpen(key: string): void }) {
  const t = useProjectsT()
  // A group without metrics leaves out its heading too.
  if (metrics.length === 0) return null
  const Icon = groupIcons[group]
  return (
    <div>
      <h3 className="mb-2 flex items-center gap-1.5 font-semibold text-small text-soft after:ml-1 after:h-px after:flex-1 after:bg-line">
        <Icon size={14} className="text-faint" />
        {t(`projects.metrics.group.${group}`)}
      </h3>
      <div className="grid @2xl:grid-cols-3 @4xl:grid-cols-4 grid-cols-2 gap-3">
        {metrics.map((metric) => (
          <MetricCard key={metric.key} metric={metric} onClick={() => onOpen(metric.key)} />
        ))}
      </div>
    </div>
  )
}
