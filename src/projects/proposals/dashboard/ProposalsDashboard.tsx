/*
 * Loads the proposal statistics and shows them in the tab that is chosen, under a header with the
 * tabs, a refresh button and the mode switch. The executive and team tabs draw on the statistics
 * alone, while the personal tab also needs the full list, which has its own load and its own
 * error.
 */
import { FileText } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Page } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { DashboardBody } from '../../shared/dashboard/DashboardBody'
import { DashboardHeader } from '../../shared/dashboard/DashboardHeader'
import { useDashboardTab } from '../../shared/dashboard/dashboard-tab'
import { listProposalsWithMine, loadProposalStats } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { ExecutiveTab } from './ExecutiveTab'
import { MyProposalsTab } from './MyProposalsTab'
import { TeamLeadTab } from './TeamLeadTab'

const proposalDashTabKey = 'proposals.dashTab'

interface ProposalsDashboardProps {
  /** Stands at the right of the header. */
  modeSegment(compact: boolean): ReactNode
  onOpenProposal(proposal: ProposalRecord): void
}

export function ProposalsDashboard({ modeSegment, onOpenProposal }: ProposalsDashboardProps) {
  const t = useProposalsT()
  const { data: stats, error, isLoading, reload } = useLoad('stats', loadProposalStats)
  // exec_view is undefined until the statistics have arrived, so the tabs must cope with not
  // knowing it yet.
  const tabs = useDashboardTab(proposalDashTabKey, stats?.exec_view)
  const [needsList, setNeedsList] = useState(false)
  // Sets state during render, which React allows when a condition ends it: the next pass finds
  // needsList true. It never goes back to false, so leaving the tab does not change the key of the
  // list.
  if (tabs.tab === 'mine' && !needsList) setNeedsList(true)
  const all = useLoad(needsList ? 'proposals' : null, listProposalsWithMine)

  function body() {
    // Only the first load shows this; during a refresh the earlier figures stay on screen.
    if (isLoading && !stats) return <Loading text={t('common.loading')} />
    if (error !== undefined) return <DashboardFailure error={error} onRetry={reload} />
    // Catches missing statistics as well as a total of 0, so the tabs below can rely on stats.
    if (!stats?.total)
      return (
        <EmptyState
          icon={<FileText size={20} />}
          title={t('projects.proposals.dashboard.empty')}
          description={t('projects.proposals.dashboard.emptyDesc')}
        />
      )
    // A failed list spoils only the personal tab, and its retry reloads only the list.
    if (tabs.tab === 'mine' && all.error !== undefined) return <DashboardFailure error={all.error} onRetry={all.reload} />
    if (tabs.tab === 'mine') return <MyProposalsTab proposals={all.data} onOpen={onOpenProposal} />
    if (tabs.tab === 'team') return <TeamLeadTab stats={stats} />
    // When no tab is settled this yields false, which React renders as nothing.
    return tabs.tab === 'exec' && <ExecutiveTab stats={stats} onOpen={onOpenProposal} />
  }

  // The key on the body makes React mount it anew for each tab, so no state inside carries over.
  return (
    <Page>
      <DashboardHeader icon={<FileText />} title={t('projects.proposals.title')} tabs={tabs}>
        {(compact) => (
          <>
            <RefreshButton label={t('projects.proposals.dashboard.refresh')} loading={isLoading} onClick={reload} />
            {modeSegment(compact)}
          </>
        )}
      </DashboardHeader>
      <DashboardBody key={tabs.tab}>{body()}</DashboardBody>
    </Page>
  )
}

function DashboardFailure({ error, onRetry }: { error: string; onRetry(): void }) {
  const t = useProposalsT()
  return (
    <ErrorState
      title={`${t('projects.proposals.dashboard.loadError')} — ${error}`}
      retryLabel={t('projects.dashboard.retry')}
      onRetry={onRetry}
    />
  )
}
