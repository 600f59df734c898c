/*
 * Puts a donut beside a legend that names its parts. Counts alone set the size of the arcs, the
 * order and the percentages; the amounts are only written at the end of each line. The sum of the
 * counts stands in the middle of the ring.
 */
import { formatKrwCompact, krwNumberFormat } from '../formats'
import { DonutChart } from './DonutChart'
import { LegendSquare } from './LegendSquare'

interface DonutItem {
  label: string
  count: number
  /** Won. */
  amount: number
  color: string
}

interface DonutWithLegendProps {
  items: readonly DonutItem[]
  /** What is counted, under the total. */
  centerBottom?: string
}

/** Shares by count, the largest first, with the amounts beside them. */
export function DonutWithLegend({ items, centerBottom }: DonutWithLegendProps) {
  // Ring and legend both use this one sorted copy, so the lines follow the arcs clockwise from the
  // top.
  const sorted = items.toSorted((a, b) => b.count - a.count)
  // May be 0, which the middle then shows; the legend divides by 1 in that case and reads 0%.
  // Percentages are rounded one by one, so three equal counts read 33% each and add up to 99.
  const total = sorted.reduce((sum, { count }) => sum + count, 0)
  return (
    <div className="flex flex-wrap items-center gap-x-5 gap-y-3">
      <DonutChart
        segments={sorted.map(({ count, color }) => ({ value: count, color }))}
        centerTop={krwNumberFormat.format(total)}
        centerBottom={centerBottom}
      />
      <ul className="grid min-w-56 flex-1 gap-1.5 text-small">
        {sorted.map(({ label, count, amount, color }, place) => (
          <li key={place} className="flex items-center gap-2">
            <LegendSquare color={color} />
            <span className="min-w-0 flex-1 truncate text-body">{label}</span>
            <span className="shrink-0 text-muted">
              {count} · {Math.round((count / (total || 1)) * 100)}%
            </span>
            <span className="w-22 shrink-0 text-right font-semibold text-ink">{formatKrwCompact(amount)}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}
