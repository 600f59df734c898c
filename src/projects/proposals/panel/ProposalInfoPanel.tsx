/*
 * Puts together what is known about one proposal and the actions the user may take on it. The
 * lifecycle and the user's permissions decide which buttons appear. Stage changes are reported
 * through onUpdated; advancing, promoting and reverting go through onMoved, since they can take
 * the proposal out of the owner's view. The activity state is held here because both the log and
 * the promotion dialog need it.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { usePermissions } from '~/foundation/people/permissions'
import { toastInMainWindow } from '~/foundation/toast/main-window-toast'
import type { ProposalRecord } from '~/platform/bridge/tool-records/proposals'
import { InfoAside } from '../../shared/manage/InfoAside'
import { revertProposal } from '../service'
import { useProposalsT } from '../use-proposals-t'
import { AdvanceProposalDialog, PromoteProposalDialog } from './lifecycle-dialogs'
import { ProposalActivityLog, useActivityLog } from './ProposalActivityLog'
import { ProposalDetails } from './ProposalDetails'
import { ProposalStanding } from './ProposalStanding'
import { StageButtons } from './StageButtons'

const proposalInfoPanelWidth = 340

interface ProposalInfoPanelProps {
  proposal: ProposalRecord
  /** Gets the server's record after a change of the stage. Somebody else may have moved it on meanwhile. */
  onUpdated(proposal: ProposalRecord): void
  /** Gets the server's record after the user has moved it on or back, which is likely to take it out of the owner's view. */
  onMoved(proposal: ProposalRecord): void
  collapsed: boolean
  onToggleCollapse?(): void
  /** Fills the area and does not fold. */
  fullWidth?: boolean
}

/** One proposal with everything that can be done to it. It changes no record itself: its owner applies the answers. */
export function ProposalInfoPanel({ proposal, onUpdated, onMoved, ...aside }: ProposalInfoPanelProps) {
  const t = useProposalsT()
  const { isCeo, has } = usePermissions()
  // One state for both dialogs, so they can't be open together.
  const [dialog, setDialog] = useState<'advance' | 'promote' | null>(null)
  const { proposal_code: code, lifecycle } = proposal
  const isPending = lifecycle === 'pending'
  // Reverting and promoting are open to the CEO and to those who may manage the organisation's
  // settings, and only while the proposal is pending. Advancing, further down, is for the CEO
  // alone.
  const decidesPending = isPending && (isCeo || has('org.settings.manage'))
  const revert = useAction(
    async () => {
      const answer = await revertProposal(code)
      // The notice goes to the main window and comes before onMoved, because the owner may take
      // this panel away in response.
      toastInMainWindow(t('projects.pending.reverted'))
      onMoved(answer)
    },
    { keyOf: () => code },
  )
  // Called here and not inside the log, so that the promotion dialog can run the same add action.
  // An activity still standing in the form is then saved before the proposal moves on.
  const activities = useActivityLog(code)
  const dialogProps = { code, onMoved, onClose: () => setDialog(null) }

  // StageButtons is keyed by the code: another proposal starts with fresh buttons, without the
  // remembered press or the queue of the one before. A proposal that is already promoted loses the
  // button for confirming, while reverting stays on offer as long as it is pending.
  return (
    <>
      <InfoAside
        {...aside}
        title={t('projects.proposals.info')}
        width={proposalInfoPanelWidth}
        actions={
          <>
            {lifecycle === 'proposal' && isCeo && (
              <Button variant="primary" size="small" onClick={() => setDialog('advance')}>
                {t('projects.proposals.advance')}
              </Button>
            )}
            {decidesPending && (
              <Button variant="plain" size="small" className="px-1!" disabled={revert.isBusy} onClick={() => revert.run()}>
                {t('projects.pending.revert')}
              </Button>
            )}
            {decidesPending && !proposal.promoted && (
              <Button variant="primary" size="small" onClick={() => setDialog('promote')}>
                {t('projects.pending.confirm')}
              </Button>
            )}
          </>
        }
      >
        <div className="flex flex-col gap-3 p-4">
          <h3 className="text-heading text-ink">{proposal.name}</h3>
          <StageButtons key={code} proposal={proposal} onUpdated={onUpdated} />
          <ProposalStanding proposal={proposal} isCeo={isCeo} />
          <ProposalDetails proposal={proposal} />
        </div>
        {proposal.description && <p className="whitespace-pre-wrap p-4 text-body">{proposal.description}</p>}
        <ProposalActivityLog code={code} {...activities} />
      </InfoAside>
      {dialog === 'advance' && <AdvanceProposalDialog {...dialogProps} />}
      {dialog === 'promote' && <PromoteProposalDialog {...dialogProps} first={activities.written.add} />}
    </>
  )
}
