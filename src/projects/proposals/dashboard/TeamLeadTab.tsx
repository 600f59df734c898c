/*
 * Lays out the proposal statistics for a team lead: rankings of owners and of PMs, approved
 * against unconfirmed proposals, and the stages as bars. All of it comes from the one stats
 * object, with no loading and no state here. Both rankings go through the same component, so they
 * look and behave alike.
 */
import { BarList } from '~/foundation/dashboard/charts/BarList'
import { StackedBar } from '~/foundation/dashboard/charts/StackedBar'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { chartColors } from '~/foundation/dashboard/tones'
import type { ProposalStats } from '~/platform/bridge/tool-records/proposals'
import { StageBars } from '../../shared/dashboard/StageBars'
import { useProposalsT } from '../use-proposals-t'

export function TeamLeadTab({ stats }: { stats: ProposalStats }) {
  const t = useProposalsT()
  return (
    <div className="mx-auto grid max-w-350 @3xl:grid-cols-2 gap-3">
      <SectionCard title={t('projects.proposals.dashboard.secOwnerRank')} subtitle={t('projects.proposals.dashboard.rankHint')}>
        <Ranking people={stats.byOwner} />
      </SectionCard>
      <SectionCard title={t('projects.proposals.dashboard.secPmRank')}>
        <Ranking people={stats.byPm} />
      </SectionCard>
      <SectionCard title={t('projects.proposals.dashboard.secApproval')}>
        <StackedBar
          parts={[
            { label: t('projects.proposals.dashboard.approved'), value: stats.approved, color: chartColors.emerald },
            { label: t('projects.proposals.dashboard.unconfirmedLabel'), value: stats.unconfirmed, color: chartColors.amber },
          ]}
        />
      </SectionCard>
      <SectionCard title={t('projects.proposals.dashboard.secPipeline')}>
        <StageBars stages={stats.byStage} />
      </SectionCard>
    </div>
  )
}

/**
 * Typed after byOwner but also given byPm, so the two lists must keep the same shape.
 */
function Ranking({ people }: { people: ProposalStats['byOwner'] }) {
  const t = useProposalsT()
  // Each ranking is checked by itself: one card can show the note while the other shows its bars.
  if (people.length === 0) return <EmptyNote text={t('projects.proposals.dashboard.noData')} />
  // The bars follow the people as given, and the unit is added by the translation of the count.
  return <BarList items={people} formatCount={(n) => t('projects.proposals.dashboard.unitCount', { n })} />
}
