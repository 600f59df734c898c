/*
 * Ranks items by amount and draws the first few as rows of name, bar, amount and count. Bars are
 * measured against the largest amount shown, not against the sum, so the first bar is full
 * whenever its amount is at least 1.
 */
import { formatKrwCompact } from '../formats'
import { dashboardChartPalette } from '../tones'

interface BarItem {
  name: string
  /** Won. */
  amount: number
  count: number
}

interface BarListProps {
  items: readonly BarItem[]
  /** How many of the largest are shown. */
  limit?: number
  formatCount?(count: number): string
  palette?: readonly string[]
}

/** The largest amounts, each as a bar beside the largest of all. */
export function BarList({ items, limit = 10, formatCount = String, palette = dashboardChartPalette }: BarListProps) {
  // `toSorted` makes a copy, so the caller's array keeps its order. Colours are given out by place
  // in this ranking, and start over when the palette runs out.
  const shown = items.toSorted((a, b) => b.amount - a.amount).slice(0, limit)
  // The 1 prevents a division by zero when all amounts are zero, and gives an empty list a finite
  // scale. With amounts of 200 and 50 the bars are 100% and 25% wide; one of 2 would get 1% and is
  // raised to 3% to stay visible.
  const scale = Math.max(1, ...shown.map(({ amount }) => amount))
  return (
    <ol className="grid gap-1.5 text-small">
      {shown.map(({ name, amount, count }, place) => (
        <li key={place} className="flex items-center gap-3">
          <span className="w-18 shrink-0 truncate text-right text-body">{name}</span>
          <span aria-hidden="true" className="h-2.5 min-w-0 flex-1 overflow-hidden rounded-[3px] bg-well">
            <span
              className="block h-full animate-bar-in rounded-[3px]"
              style={{
                width: `${Math.max(3, (amount / scale) * 100)}%`,
                background: palette[place % palette.length],
                animationDelay: `${place * 0.03}s`,
              }}
            />
          </span>
          <span className="w-21 shrink-0 text-right font-semibold text-ink">{formatKrwCompact(amount)}</span>
          <span className="w-11 shrink-0 text-right text-muted">{formatCount(count)}</span>
        </li>
      ))}
    </ol>
  )
}
