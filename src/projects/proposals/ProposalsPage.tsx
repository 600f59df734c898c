import { useState } from 'react'
import { useIsNarrow } from '~/foundation/window/viewport'
import { ProjectsModeSwitch, pageModes } from '../shared/ProjectsModeSwitch'
import { useStoredChoice } from '../shared/stored-choice'
import { ProposalsDashboard } from './dashboard/ProposalsDashboard'
import { ProposalsManageView } from './manage/ProposalsManageView'
import { useProposalsT } from './use-proposals-t'

const proposalViewModeKey = 'proposals.viewMode'

export function ProposalsPage() {
  const t = useProposalsT()
  const isNarrow = useIsNarrow()
  const [mode, setMode] = useStoredChoice(proposalViewModeKey, pageModes)
  const [lastOpenedCode, setLastOpenedCode] = useState<string>()
  const modeSegment = (compact: boolean) => (
    <ProjectsModeSwitch
      mode={mode}
      onChange={setMode}
      compact={compact || isNarrow}
      manageLabel={t('projects.proposals.dashboard.modeManage')}
    />
  )
  const open = (code: string) => {
    setLastOpenedCode(code)
    setMode('manage')
  }
  if (mode === 'manage') return <ProposalsManageView modeSegment={modeSegment} initialCode={lastOpenedCode} />
  return <ProposalsDashboard modeSegment={modeSegment} onOpenProposal={open} />
}
