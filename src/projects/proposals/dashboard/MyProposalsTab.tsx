import { Coins, FileText, Timer, UserRound } from 'lucide-react'
import { formatKrw, formatKrwCompact, krwNumberFormat } from '~/foundation/dashboard/formats'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { useAppStore } from '~/foundation/store/app-store'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { DashboardRow } from '../../shared/dashboard/DashboardRow'
import { amountText, isOpenProposalStage, proposalsOfPerson } from '../pipeline'
import { StagePill } from '../StagePill'
import { useProposalsT } from '../use-proposals-t'

interface MyProposalsTabProps {
  /** Everybody's; undefined while they load. */
  proposals: ProposalRecord[] | undefined
  onOpen(code: string): void
}

export function MyProposalsTab({ proposals, onOpen }: MyProposalsTabProps) {
  const t = useProposalsT()
  const name = useAppStore((state) => state.settings?.display_name)
  if (!proposals) return <Loading text={t('common.loading')} />
  if (!name) return <EmptyState icon={<UserRound size={20} />} title={t('projects.proposals.dashboard.noName')} />
  const mine = proposalsOfPerson(proposals, name)
  if (mine.length === 0)
    return (
      <EmptyState
        icon={<UserRound size={20} />}
        title={t('projects.proposals.dashboard.myEmpty')}
        description={t('projects.proposals.dashboard.myEmptyDesc', { name })}
      />
    )

  const open = mine.filter(({ stage }) => isOpenProposalStage(stage))
  const expected = mine.reduce((sum, { expected_amount }) => sum + expected_amount, 0)
  return (
    <PageBody>
      <div className="grid @xl:grid-cols-3 grid-cols-2 gap-3">
        <KpiCard
          icon={<FileText size={18} />}
          label={t('projects.proposals.dashboard.myCount')}
          value={krwNumberFormat.format(mine.length)}
        />
        <KpiCard
          icon={<Timer size={18} />}
          tone="sky"
          label={t('projects.proposals.dashboard.myOpen')}
          value={krwNumberFormat.format(open.length)}
        />
        <KpiCard
          icon={<Coins size={18} />}
          tone="emerald"
          label={t('projects.proposals.dashboard.myExpected')}
          value={formatKrwCompact(expected)}
          sub={formatKrw(expected)}
        />
      </div>
      <SectionCard title={t('projects.proposals.dashboard.myProposals')} subtitle={name}>
        <ul>
          {mine.map((proposal) => (
            <DashboardRow
              key={proposal.proposal_code}
              code={proposal.proposal_code}
              name={proposal.name}
              amount={amountText(proposal, formatKrwCompact)}
              onOpen={() => onOpen(proposal.proposal_code)}
            >
              <StagePill stage={proposal.stage} />
            </DashboardRow>
          ))}
        </ul>
      </SectionCard>
    </PageBody>
  )
}
