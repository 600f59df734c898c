import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { type ProposalRecord, readProposal } from '~/platform/bridge/tool-records/proposals'
import { MainContent } from '~/shell/layout/views'

const ProposalInfoPanel = onDemand(async () => (await import('~/projects/proposals/panel/ProposalInfoPanel')).ProposalInfoPanel, 'piece')

interface AppWindowProposalPanelProps {
  slug: string
  lifecycle: 'proposal' | 'pending'
}

/** A proposal's conversation with its information beside it. */
export function AppWindowProposalPanel({ slug, lifecycle }: AppWindowProposalPanelProps) {
  // The conversation is of use without it, so a failure shows nothing.
  const {
    data: proposal,
    setData: setProposal,
    refresh,
  } = useLoad(slug.replace(/^proposal-/, ''), async (code) => readProposal(await api.proposals.get(code)))
  useSubscription(api.onProposalChanged, refresh)
  useSubscription(api.onWsReconnected, refresh)
  const [isCollapsed, setIsCollapsed] = useState(false)
  const applyMove = (moved: ProposalRecord) => {
    // It now belongs to another list, and to a window of that kind.
    if (moved.lifecycle !== lifecycle) window.close()
    else setProposal(moved)
  }
  return (
    <KitLanguage>
      <MainContent />
      {proposal && (
        <ProposalInfoPanel
          proposal={proposal}
          onUpdated={setProposal}
          onMoved={applyMove}
          collapsed={isCollapsed}
          onToggleCollapse={() => setIsCollapsed(!isCollapsed)}
        />
      )}
    </KitLanguage>
  )
}
