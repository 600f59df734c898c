/*
 * Shows how near the deadline is by colour and a short label, with the full date and time in the
 * tooltip.
 */
import { Clock } from 'lucide-react'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { type ReportDeadline, shortDeadlineLabel } from '../model/deadline'

/**
 * Needs a tone for each deadline level. `as const` keeps the literal names that Tag's `tone` is
 * checked against.
 */
const tones = { overdue: 'rose', soon: 'amber', normal: 'slate' } as const

export function DeadlineChip({ deadline }: { deadline: ReportDeadline }) {
  return (
    <Tag tone={tones[deadline.level]} {...tooltip(`마감: ${formatDateTimeLong(deadline.deadline.getTime())} (${deadline.display})`)}>
      <Clock size={12} />
      {shortDeadlineLabel(deadline)}
    </Tag>
  )
}
