/*
 * Draws parts of a whole side by side in one bar, with a legend below that takes the same
 * percentages, rounded. A part of zero gets no piece of the bar but keeps its line in the legend.
 * Both follow the order in which the parts are given.
 */
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { LegendSquare } from './LegendSquare'

interface BarPart {
  label: string
  value: number
  color: string
}

interface StackedBarProps {
  parts: readonly BarPart[]
  /** The whole, where the parts don't fill it. */
  total?: number
}

/** Shares of one whole in a single bar. */
export function StackedBar({ parts, total }: StackedBarProps) {
  // Parts of 30 and 20 with a total of 100 fill half the bar and leave its background showing;
  // without a total they are measured against 50 and fill it with 60% and 40%. A total of 0 counts
  // as none, and the final 1 keeps the division valid when the parts add up to nothing.
  const whole = total || parts.reduce((sum, { value }) => sum + value, 0) || 1
  const percent = (value: number) => (value / whole) * 100
  return (
    <div>
      <div aria-hidden="true" className="flex h-7 overflow-hidden rounded-6 bg-well">
        {parts.map(
          ({ label, value, color }, place) =>
            value > 0 && <div key={place} {...tooltip(`${label} ${value}`)} style={{ width: `${percent(value)}%`, background: color }} />,
        )}
      </div>
      <ul className="mt-3 grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-x-5 gap-y-1.5 text-small">
        {parts.map(({ label, value, color }, place) => (
          <li key={place} className="flex min-w-0 items-center gap-2">
            <LegendSquare color={color} />
            <span className="min-w-0 flex-1 truncate text-body">{label}</span>
            <span className="shrink-0 text-muted">
              {value} · {Math.round(percent(value))}%
            </span>
          </li>
        ))}
      </ul>
    </div>
  )
}
