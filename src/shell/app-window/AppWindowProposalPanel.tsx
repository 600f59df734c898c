import { useEffect, useState } from 'react'
import type { ProposalRecord } from '~/platform/bridge/namespaces/projects'
import { ProposalInfoPanel } from '~/projects/proposals/ProposalInfoPanel'
import { MainContent } from '~/shell/layout/views'

interface AppWindowProposalPanelProps {
  slug: string
  lifecycle: 'proposal' | 'pending'
}

/** A proposal's conversation with its information beside it. */
export function AppWindowProposalPanel({ slug, lifecycle }: AppWindowProposalPanelProps) {
  const [proposal, setProposal] = useProposal(slug.replace(/^proposal-/, ''))
  const [isCollapsed, setIsCollapsed] = useState(false)
  const update = (updated: ProposalRecord) => {
    // It now belongs to another list, and to a window of that kind.
    if (updated.lifecycle !== lifecycle) window.close()
    else setProposal(updated)
  }
  return (
    <>
      <MainContent />
      {proposal && (
        <ProposalInfoPanel
          proposal={proposal}
          lifecycle={lifecycle}
          onUpdated={update}
          collapsed={isCollapsed}
          onToggleCollapse={() => setIsCollapsed(!isCollapsed)}
        />
      )}
    </>
  )
}

/** Null until it is known; the conversation is of use without it. */
function useProposal(code: string) {
  const [proposal, setProposal] = useState<ProposalRecord | null>(null)
  useEffect(() => {
    let isWanted = true
    const load = async () => {
      const answer = await api.proposals.get(code)
      if (isWanted) setProposal(answer)
    }
    load().catch(() => undefined)
    return () => {
      isWanted = false
    }
  }, [code])
  return [proposal, setProposal] as const
}
