/*
 * Switches between the dashboard and the managing list of proposals, and remembers the mode under
 * a stored key. Opening a proposal on the dashboard leads by its lifecycle to the list here, to
 * the pending projects or to its conversation.
 */
import { useState } from 'react'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { ProjectsModeSwitch, pageModes } from '../shared/ProjectsModeSwitch'
import { useStoredChoice } from '../shared/stored-choice'
import { chosenPending } from './chosen-pending'
import { ProposalsDashboard } from './dashboard/ProposalsDashboard'
import { ProposalsManageView } from './manage/ProposalsManageView'
import { useProposalsT } from './use-proposals-t'

const proposalViewModeKey = 'proposals.viewMode'

export function ProposalsPage() {
  const t = useProposalsT()
  const isNarrow = useIsNarrow()
  const [mode, setMode] = useStoredChoice(proposalViewModeKey, pageModes)
  // Carries the code across the change of mode, since the list is mounted only after the dashboard
  // is gone.
  const [lastOpenedCode, setLastOpenedCode] = useState<string>()
  const modeSegment = (compact: boolean) => (
    <ProjectsModeSwitch
      mode={mode}
      onChange={setMode}
      compact={compact || isNarrow}
      manageLabel={t('projects.proposals.dashboard.modeManage')}
    />
  )
  /** The dashboard shows proposals of every lifecycle; each opens where it belongs by now. */
  function open({ proposal_code, lifecycle, channel_slug }: ProposalRecord) {
    if (lifecycle === 'proposal') {
      setLastOpenedCode(proposal_code)
      setMode('manage')
    } else if (lifecycle === 'pending') {
      // The code must be set before the view changes: PendingProjectsView reads it once on its
      // first render and then clears it.
      chosenPending.setState({ code: proposal_code })
      useAppStore.getState().setView('pending-projects')
    } else if (channel_slug) openConversation(channel_slug)
    else toast(t('projects.proposals.noChannel'))
  }
  if (mode === 'manage')
    return <ProposalsManageView modeSegment={modeSegment} initialCode={lastOpenedCode} onOpenedApart={() => setLastOpenedCode(undefined)} />
  return <ProposalsDashboard modeSegment={modeSegment} onOpenProposal={open} />
}
