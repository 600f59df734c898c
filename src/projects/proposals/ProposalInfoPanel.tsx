import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { ProposalLifecycle, ProposalRecord } from '~/platform/bridge/tool-records/proposals'

interface ProposalInfoPanelProps {
  proposal: ProposalRecord
  /** Of the view that shows it. */
  lifecycle: ProposalLifecycle
  /** Gets the server's record after each change. */
  onUpdated(proposal: ProposalRecord): void
  collapsed: boolean
  onToggleCollapse?(): void
  /** Fills the area and does not fold. */
  fullWidth?: boolean
}

export function ProposalInfoPanel(_: ProposalInfoPanelProps) {
  return <NotYetBuilt />
}
