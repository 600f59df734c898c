/*
 * Shows the state of a week's report as a small round icon, whose name serves both screen readers
 * and the tooltip.
 */
import { Check, Pencil } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { WeekStatus } from './session/state'

/**
 * A week without a report has no icon, only a dashed circle, so its label is what tells it in
 * words.
 */
const marks = {
  submitted: { usualLabel: '제출 완료', look: 'bg-emerald-100 text-emerald-700', icon: <Check size={12} strokeWidth={2.5} /> },
  draft: { usualLabel: '작성 중 (저장됨)', look: 'bg-amber-100 text-amber-700', icon: <Pencil size={10} strokeWidth={2} /> },
  none: { usualLabel: '미작성', look: 'border border-faint border-dashed', icon: null },
}

export function ReportStatusIcon({ status, label }: { status: WeekStatus; label?: string }) {
  const { usualLabel, look, icon } = marks[status]
  // Only a missing label falls back to the usual one; an empty string would be kept.
  const name = label ?? usualLabel
  return (
    <span
      role="img"
      aria-label={name}
      {...tooltip(name)}
      className={classes('grid size-4.5 shrink-0 place-items-center rounded-full', look)}
    >
      {icon}
    </span>
  )
}
