/** Figures as business tools write them, the Korean way in either language. */

/** Digits in groups of three. */
export const krwNumberFormat = new Intl.NumberFormat('ko-KR')

type Figure = number | null | undefined

const isFigure = (value: Figure): value is number => typeof value === 'number' && Number.isFinite(value)

/** The nearest whole won, halves upward; what is missing counts as nothing. */
function wholeWon(amount: Figure): number {
  // Adding zero turns minus zero into zero.
  return isFigure(amount) ? Math.round(amount) + 0 : 0
}

/** "1.3", "2": one decimal unless it is a zero, halves away from zero. */
export function withOneDecimal(value: number): string {
  // Rounded as it is written in decimals: as a binary fraction, 1.15 is a little less than that.
  const tenths = Math.round(Number((Math.abs(value) * 10).toPrecision(15)))
  return tenths === 0 ? '0' : String((Math.sign(value) * tenths) / 10)
}

/** "₩1,234,567" */
export function formatKrw(amount: Figure): string {
  return `₩${krwNumberFormat.format(wholeWon(amount))}`
}

/** "₩1.2억", "-₩5만", "₩9,999": short enough for cards and charts. */
export function formatKrwCompact(amount: Figure): string {
  const won = wholeWon(amount)
  const size = Math.abs(won)
  const sign = won < 0 ? '-₩' : '₩'
  if (size >= 1e12) return `${sign}${withOneDecimal(size / 1e12)}조`
  if (size >= 1e8) return `${sign}${withOneDecimal(size / 1e8)}억`
  if (size >= 1e4) return `${sign}${krwNumberFormat.format(Math.round(size / 1e4))}만`
  return sign + krwNumberFormat.format(size)
}

/** "12.3%" for the ratio 0.123. */
export function formatPercent(ratio: Figure): string {
  return isFigure(ratio) ? `${withOneDecimal(ratio * 100)}%` : '—'
}

/** A figure in the unit that came with it: "krw", "pct", "ratio", "days", "count" or "months"; a plain number otherwise. */
export function formatMetricValue(value: Figure, unit: string): string {
  if (!isFigure(value)) return '—'
  switch (unit) {
    case 'krw':
      return formatKrwCompact(value)
    case 'pct':
      return formatPercent(value)
    case 'ratio':
      return value.toFixed(2)
    case 'days':
      return `${Math.round(value)}일`
    case 'count':
      return `${Math.round(value)}건`
    case 'months':
      return `${withOneDecimal(value)}개월`
    default:
      return String(value)
  }
}
