/*
 * Lays out the proposal statistics for executives: four key figures, two views of the stages and a
 * ranking of the top proposals. All numbers arrive ready in stats, so nothing is loaded or kept as
 * state here. byStage feeds both the donut and the bars, and a click on a ranked row hands the
 * whole record to onOpen.
 */
import { BadgeCheck, Coins, FileText, Target, TriangleAlert } from 'lucide-react'
import { DonutWithLegend } from '~/foundation/dashboard/charts/DonutWithLegend'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { formatKrw, formatKrwCompact, krwNumberFormat } from '~/foundation/dashboard/formats'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { stageColor } from '~/foundation/dashboard/project-status'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import type { ProposalRecord, ProposalStats } from '~/platform/bridge/tool-records/proposals'
import { barScale } from '../../shared/dashboard/bar-sizes'
import { DashboardRow } from '../../shared/dashboard/DashboardRow'
import { StageBars } from '../../shared/dashboard/StageBars'
import { useStageLabel } from '../../shared/stage-label'
import { StagePill } from '../StagePill'
import { useProposalsT } from '../use-proposals-t'

export function ExecutiveTab({ stats, onOpen }: { stats: ProposalStats; onOpen(proposal: ProposalRecord): void }) {
  const t = useProposalsT()
  // winRate is already a percentage, not a fraction, and null shows a dash. Below it stands won
  // out of the decided proposals: 3 won and 2 lost read 3/5, however many are still open.
  const { total, expectedAmount, winRate, won, lost, unconfirmed, byStage, topProposals } = stats
  return (
    <div className="mx-auto flex max-w-350 flex-col gap-3">
      <div className="grid @3xl:grid-cols-4 grid-cols-2 gap-3">
        <KpiCard icon={<FileText size={18} />} label={t('projects.proposals.dashboard.kpiTotal')} value={krwNumberFormat.format(total)} />
        <KpiCard
          icon={<Coins size={18} />}
          tone="emerald"
          label={t('projects.proposals.dashboard.kpiExpected')}
          value={formatKrwCompact(expectedAmount)}
          sub={formatKrw(expectedAmount)}
        />
        <KpiCard
          icon={<Target size={18} />}
          tone="sky"
          label={t('projects.proposals.dashboard.kpiWinRate')}
          value={winRate === null ? '—' : `${winRate}%`}
          sub={`${won}/${won + lost}`}
        />
        <KpiCard
          icon={<TriangleAlert size={18} />}
          tone="amber"
          label={t('projects.proposals.dashboard.kpiUnconfirmed')}
          value={krwNumberFormat.format(unconfirmed)}
        />
      </div>
      <div className="grid @3xl:grid-cols-2 gap-3">
        <SectionCard title={t('projects.proposals.dashboard.secStageDist')}>
          <ProposalStageDonut stages={byStage} />
        </SectionCard>
        <SectionCard title={t('projects.proposals.dashboard.secPipeline')}>
          <StageBars stages={byStage} />
        </SectionCard>
      </div>
      <SectionCard title={t('projects.proposals.dashboard.secTop')}>
        <TopDealsList proposals={topProposals} onOpen={onOpen} />
      </SectionCard>
    </div>
  )
}

/**
 * Shows how the proposals spread over the stages, by count.
 */
function ProposalStageDonut({ stages }: { stages: ProposalStats['byStage'] }) {
  const t = useProposalsT()
  const stageLabel = useStageLabel()
  // Stages without proposals are dropped, so counts of 4, 0 and 2 make two items. The colour is
  // looked up by the raw value, since the label changes with the language.
  const items = stages
    .filter(({ count }) => count > 0)
    .map(({ value, count, amount }) => ({ label: stageLabel(value), count, amount, color: stageColor(value) }))
  // Tested after the filter, so it covers both an empty byStage and one whose counts are all 0.
  if (items.length === 0) return <EmptyNote text={t('projects.proposals.dashboard.noData')} />
  return <DonutWithLegend items={items} centerBottom={t('projects.proposals.dashboard.unitCountShort')} />
}

/**
 * Ranks the proposals in the order they arrive; nothing is sorted here, so the caller must pass
 * them with the first place first.
 */
function TopDealsList({ proposals, onOpen }: { proposals: ProposalRecord[]; onOpen(proposal: ProposalRecord): void }) {
  const t = useProposalsT()
  if (proposals.length === 0) return <EmptyNote text={t('projects.proposals.dashboard.noData')} />
  // One scale is built from all the listed amounts, so the bars can be compared with each other.
  // The check above keeps an empty list away from it.
  const percentOf = barScale(proposals.map(({ expected_amount }) => expected_amount))
  // The index starts at 0, hence place + 1. Client, owner and badge are left out when the record
  // lacks them.
  return (
    <ol>
      {proposals.map((proposal, place) => (
        <DashboardRow
          key={proposal.proposal_code}
          rank={{ place: place + 1, percent: percentOf(proposal.expected_amount) }}
          code={proposal.proposal_code}
          name={proposal.name}
          amount={formatKrwCompact(proposal.expected_amount)}
          onOpen={() => onOpen(proposal)}
        >
          {proposal.client && <span className="max-w-35 truncate">{proposal.client}</span>}
          {proposal.owner_name && <span className="shrink-0">{proposal.owner_name}</span>}
          <StagePill stage={proposal.stage} />
          {proposal.promoted && (
            <BadgeCheck role="img" aria-label={t('projects.proposals.promotedBadge')} size={14} className="shrink-0 text-emerald-600" />
          )}
        </DashboardRow>
      ))}
    </ol>
  )
}
