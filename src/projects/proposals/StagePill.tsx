/*
 * Shows a stage as a pill; the raw stage value decides both the colour and the label.
 */
import { Pill } from '~/foundation/dashboard/Pill'
import { stageBadgeClass } from '~/foundation/dashboard/project-status'
import { useStageLabel } from '../shared/stage-label'

export function StagePill({ stage }: { stage: string }) {
  const stageLabel = useStageLabel()
  return <Pill tone={stageBadgeClass(stage)}>{stageLabel(stage)}</Pill>
}
