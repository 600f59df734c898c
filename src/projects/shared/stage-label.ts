import { pipelineStages } from '~/foundation/dashboard/project-status'
import { useT } from '~/foundation/i18n/provider'

const stageNames = {
  lead: 'projects.proposals.stageLead',
  proposing: 'projects.proposals.stageProposing',
  negotiating: 'projects.proposals.stageNegotiating',
  won: 'projects.proposals.stageWon',
  lost: 'projects.proposals.stageLost',
} as const

/** Names a stage of the pipeline; one that is not known stays as the server wrote it. */
export function useStageLabel(): (stage: string) => string {
  const t = useT()
  return (stage) => {
    const known = pipelineStages.find((candidate) => candidate === stage)
    return known ? t(stageNames[known]) : stage
  }
}
