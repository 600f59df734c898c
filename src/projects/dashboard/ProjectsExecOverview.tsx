/*
 * Lays out the executives' view of the projects: key amounts, a metrics panel, status shares,
 * yearly amounts, proposals and the top projects. Nothing is loaded here. The figures arrive as
 * props, and the few derived ones are added up from the status buckets while rendering. Opening a
 * top project passes its whole record back through `onOpenProject`.
 */
import { Activity, Calculator, Coins, FolderKanban, HandCoins, PiggyBank, ShoppingCart, TrendingUp } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatKrw, formatKrwCompact, formatPercent, krwNumberFormat } from '~/foundation/dashboard/formats'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { contractColor, statusColor } from '~/foundation/dashboard/project-status'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { StatTile } from '~/foundation/dashboard/StatTile'
import type { ProjectRecord, ProjectStats } from '~/platform/bridge/tool-records/projects'
import type { ProposalStats } from '~/platform/bridge/tool-records/proposals'
import { barScale } from '../shared/dashboard/bar-sizes'
import { DashboardRow } from '../shared/dashboard/DashboardRow'
import { StageBars } from '../shared/dashboard/StageBars'
import { ProgressPill } from '../status-pills'
import { useProjectsT } from '../texts/use-projects-t'
import { BucketDonut, DashboardNoData, ProjectYearBars } from './charts'
import { isInProgressStatus, isProvisionalStatus, sumOfBuckets } from './figures'

interface ProjectsExecOverviewProps {
  stats: ProjectStats
  /**
   * Undefined leaves the proposal section out, and so does a total of zero; the caller uses
   * undefined both before the figures arrive and after a failure.
   */
  proposalStats: ProposalStats | undefined
  /**
   * Built by the caller, who gives it the year and the reload counter, so neither has to pass
   * through here.
   */
  metricsPanel: ReactNode
  onOpenProject(project: ProjectRecord): void
}

export function ProjectsExecOverview({ stats, proposalStats, metricsPanel, onOpenProject }: ProjectsExecOverviewProps) {
  const t = useProjectsT()
  return (
    <div className="mx-auto flex max-w-350 flex-col gap-3">
      <KeyFigures stats={stats} />
      {metricsPanel}
      <div className="grid @3xl:grid-cols-2 gap-3">
        <SectionCard title={t('projects.dashboard.secProgress')}>
          <BucketDonut buckets={stats.byProgress} colorOf={statusColor} />
        </SectionCard>
        <SectionCard title={t('projects.dashboard.secContract')}>
          <BucketDonut buckets={stats.byContract} colorOf={contractColor} />
        </SectionCard>
      </div>
      <SectionCard title={t('projects.dashboard.secYear')}>
        <ProjectYearBars years={stats.byYear} />
      </SectionCard>
      {proposalStats && proposalStats.total > 0 && (
        <SectionCard title={t('projects.dashboard.secProposalPipeline')}>
          <ProposalPipelineSummary stats={proposalStats} />
        </SectionCard>
      )}
      <SectionCard title={t('projects.dashboard.secTop')}>
        <TopProjectsList projects={stats.topProjects} onOpenProject={onOpenProject} />
      </SectionCard>
    </div>
  )
}

/**
 * Made to be spread into a `KpiCard`: the short form is the value and the full one stands below
 * it. Both come from the same amount, so rounding in the large figure can be checked against the
 * small one.
 */
const inWon = (amount: number) => ({ value: formatKrwCompact(amount), sub: formatKrw(amount) })

/**
 * Totals, the average and the profit rate are printed as they arrive in `stats`. Only the
 * in-progress count and the provisional amount are worked out here.
 */
function KeyFigures({ stats }: { stats: ProjectStats }) {
  const t = useProjectsT()
  // Adds up projects, not won: buckets of 3 for 진행, 2 for 진행완료 and 4 for 완료 give 5, since the last
  // does not contain 진행.
  const inProgress = sumOfBuckets(stats.byProgress, 'count', isInProgressStatus)
  // Adds up won, and from the contract buckets instead of the progress ones. It shares a card with
  // the count above, but the two may cover different projects.
  const provisional = sumOfBuckets(stats.byContract, 'amount', isProvisionalStatus)
  return (
    <div className="grid @3xl:grid-cols-4 grid-cols-2 gap-3">
      <KpiCard
        icon={<FolderKanban size={18} />}
        label={t('projects.dashboard.kpiTotal')}
        value={krwNumberFormat.format(stats.total)}
        sub={t('projects.dashboard.unitCount', { n: stats.total })}
      />
      <KpiCard icon={<Coins size={18} />} label={t('projects.dashboard.kpiTotalAmount')} {...inWon(stats.totalAmount)} tone="emerald" />
      <KpiCard icon={<Calculator size={18} />} label={t('projects.dashboard.kpiAvgAmount')} {...inWon(stats.avgAmount)} tone="indigo" />
      <KpiCard
        icon={<Activity size={18} />}
        label={t('projects.dashboard.kpiInProgress')}
        value={krwNumberFormat.format(inProgress)}
        sub={`${t('projects.dashboard.kpiPipeline')} ${formatKrwCompact(provisional)}`}
        tone="sky"
      />
      <KpiCard icon={<TrendingUp size={18} />} label={t('projects.dashboard.kpiSales')} {...inWon(stats.totalSales)} tone="emerald" />
      <KpiCard
        icon={<ShoppingCart size={18} />}
        label={t('projects.dashboard.kpiPurchase')}
        {...inWon(stats.totalPurchase)}
        tone="violet"
      />
      <KpiCard
        icon={<PiggyBank size={18} />}
        label={t('projects.dashboard.kpiProfit')}
        value={formatKrwCompact(stats.totalProfit)}
        sub={`${t('projects.dashboard.kpiProfitRate')} ${formatPercent(stats.profitRate)}`}
      />
      <KpiCard
        icon={<HandCoins size={18} />}
        label={t('projects.dashboard.kpiReceivable')}
        {...inWon(stats.totalReceivable)}
        tone="amber"
      />
    </div>
  )
}

/**
 * A win rate of null reads as a dash while 0 reads 0%, which is why the test is for null and not
 * for a falsy value. The rate gets a percent sign without scaling, so 45 reads 45%.
 */
function ProposalPipelineSummary({ stats }: { stats: ProposalStats }) {
  const t = useProjectsT()
  return (
    <>
      <div className="mb-3 grid grid-cols-3 gap-2">
        <StatTile label={t('projects.dashboard.ppCount')} value={krwNumberFormat.format(stats.total)} />
        <StatTile label={t('projects.dashboard.ppExpected')} value={formatKrwCompact(stats.expectedAmount)} />
        <StatTile label={t('projects.dashboard.ppWinRate')} value={stats.winRate === null ? '—' : `${stats.winRate}%`} />
      </div>
      <StageBars stages={stats.byStage} />
    </>
  )
}

/**
 * Places follow the order of `projects`: nothing is sorted here, and the first record gets place 1
 * whatever its amount.
 */
function TopProjectsList({ projects, onOpenProject }: { projects: readonly ProjectRecord[]; onOpenProject(project: ProjectRecord): void }) {
  // Returning first also means that `barScale` gets at least one amount from here.
  if (projects.length === 0) return <DashboardNoData />
  // The scale is built once from the amounts of the whole list, so that the bars of different rows
  // can be compared.
  const percentOf = barScale(projects.map(({ order_amount }) => order_amount))
  // The line under a name leaves out what is missing: with no client and a `pm` of A it reads "PM
  // A", without a stray dot in front.
  return (
    <ol>
      {projects.map((project, index) => (
        <DashboardRow
          key={project.project_code}
          rank={{ place: index + 1, percent: percentOf(project.order_amount) }}
          code={project.project_code}
          name={project.name}
          amount={formatKrwCompact(project.order_amount)}
          onOpen={() => onOpenProject(project)}
        >
          <span className="truncate">{[project.client, project.pm && `PM ${project.pm}`].filter(Boolean).join(' · ')}</span>
          <ProgressPill status={project.progress_status} />
        </DashboardRow>
      ))}
    </ol>
  )
}
