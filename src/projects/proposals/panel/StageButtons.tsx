/*
 * Renders a button for each pipeline stage and sends a press to the server as a change of stage.
 * Presses may follow each other while a request is under way: they are queued and sent in turn,
 * and each answer goes to the owner, whose new record moves the highlight.
 */
import { useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { pipelineStages, stageBadgeClass } from '~/foundation/dashboard/project-status'
import { classes } from '~/foundation/kit/classes'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import type { ProposalRecord, ProposalStage } from '~/platform/bridge/tool-records/proposals'
import { useStageLabel } from '../../shared/stage-label'
import { changeStage } from '../service'
import { useProposalsT } from '../use-proposals-t'

/** Any stage can follow any other. The shown one changes only with the server's answer. */
export function StageButtons({ proposal, onUpdated }: { proposal: ProposalRecord; onUpdated(proposal: ProposalRecord): void }) {
  const t = useProposalsT()
  const stageLabel = useStageLabel()
  // The stage pressed last is the one that stays, also when it is the one still shown.
  const [inTurn] = useState(createTurns)
  const [pressed, setPressed] = useState<ProposalStage>()
  // Overlapping runs let a press through while an earlier one is still busy, and inTurn keeps
  // their requests in the order of the presses.
  const change = useAction(async (stage: ProposalStage) => onUpdated(await inTurn(() => changeStage(proposal.proposal_code, stage))), {
    overlapping: true,
  })
  function press(stage: ProposalStage) {
    // While a change is under way the last press counts, not the shown stage. With lead shown,
    // pressing negotiating and then lead has to send lead as well, or the proposal would end up at
    // negotiating.
    if (stage === (change.isBusy ? pressed : proposal.stage)) return
    setPressed(stage)
    void change.run(stage)
  }
  return (
    <FieldGroup label={t('projects.proposals.changeStage')}>
      <div className="flex flex-wrap gap-1">
        {pipelineStages.map((stage) => (
          <button
            key={stage}
            type="button"
            aria-pressed={stage === proposal.stage}
            onClick={() => press(stage)}
            className={classes(
              'h-7 rounded-6 border px-2.5 text-small transition-colors narrow:h-9 narrow:px-3.5',
              stage === proposal.stage ? `font-semibold ${stageBadgeClass(stage)}` : 'border-line-strong text-soft hover:bg-hover',
            )}
          >
            {stageLabel(stage)}
          </button>
        ))}
      </div>
    </FieldGroup>
  )
}
