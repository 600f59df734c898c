/*
 * Draws a line for each stage, in the order given, with its name, a bar, the count and the amount.
 * The bar follows the count and not the amount.
 */
import { formatKrwCompact } from '~/foundation/dashboard/formats'
import { stageColor } from '~/foundation/dashboard/project-status'
import { useProjectsT } from '../../texts/use-projects-t'
import { useStageLabel } from '../stage-label'
import { barScale } from './bar-sizes'

/** The proposal pipeline: how many stand at each stage, and for how much. */
export function StageBars({ stages }: { stages: readonly { value: string; count: number; amount: number }[] }) {
  const t = useProjectsT()
  const stageLabel = useStageLabel()
  // Counts of 10, 5 and 0 give 100, 50 and 0 percent. Below, a count above zero gets at least 4
  // percent to stay visible, so 1 beside 50 is drawn at 4 and not 2, while zero leaves the bar
  // empty.
  const percentOf = barScale(stages.map(({ count }) => count))
  return (
    <ul className="grid gap-1.5 text-small">
      {stages.map(({ value, count, amount }) => (
        <li key={value} className="flex items-center gap-3">
          <span className="w-18 shrink-0 truncate text-right text-body">{stageLabel(value)}</span>
          <span aria-hidden="true" className="h-2.5 min-w-0 flex-1 overflow-hidden rounded-[3px] bg-well">
            <span
              className="block h-full animate-bar-in rounded-[3px]"
              style={{ width: `${count === 0 ? 0 : Math.max(4, percentOf(count))}%`, background: stageColor(value) }}
            />
          </span>
          <span className="w-9 shrink-0 text-right text-muted">{t('projects.dashboard.unitCount', { n: count })}</span>
          <span className="w-19 shrink-0 text-right font-semibold text-ink">{formatKrwCompact(amount)}</span>
        </li>
      ))}
    </ul>
  )
}
