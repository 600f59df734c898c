/** Chart colours, one shade of each family. */
export const chartColors = {
  emerald: '#10b981',
  sky: '#0ea5e9',
  amber: '#f59e0b',
  indigo: '#6366f1',
  violet: '#8b5cf6',
  rose: '#f43f5e',
  slate: '#94a3b8',
}

/** For bars that stand for nothing in particular; what follows the last colour begins again. */
export const dashboardChartPalette: readonly string[] = [
  '#14b8a6',
  '#6366f1',
  '#0ea5e9',
  '#f59e0b',
  '#10b981',
  '#ec4899',
  '#8b5cf6',
  '#f43f5e',
  '#22c55e',
  '#eab308',
  '#06b6d4',
  '#94a3b8',
]

interface ToneClasses {
  text: string
  bg: string
  border: string
  dot: string
  label: string
}

const neutral: ToneClasses = {
  text: 'text-indigo-700',
  bg: 'bg-sheet',
  border: 'border-indigo-200',
  dot: 'bg-indigo-200',
  label: 'neutral',
}
const judgements: readonly ToneClasses[] = [
  { text: 'text-emerald-700', bg: 'bg-emerald-50', border: 'border-emerald-200', dot: 'bg-emerald-500', label: 'good' },
  { text: 'text-amber-700', bg: 'bg-amber-50', border: 'border-amber-200', dot: 'bg-amber-500', label: 'warning' },
  { text: 'text-rose-700', bg: 'bg-rose-50', border: 'border-rose-200', dot: 'bg-rose-500', label: 'danger' },
]

/** How a judged figure looks: "good", "warning", "danger", or neutral. */
export function toneClasses(tone: string | null | undefined): ToneClasses {
  return judgements.find(({ label }) => label === tone) ?? neutral
}

/** Text colour of a change: growth, loss, or neither. */
export function deltaToneClass(change: number | null | undefined): string {
  if (!change || !Number.isFinite(change)) return 'text-indigo-800'
  return change > 0 ? 'text-emerald-700' : 'text-rose-600'
}

/** The icon tile of a key figure. */
export const kpiToneClasses = {
  brand: 'bg-accent/12 text-accent',
  emerald: 'bg-emerald-50 text-emerald-600',
  indigo: 'bg-indigo-50 text-indigo-600',
  sky: 'bg-sky-50 text-sky-600',
  amber: 'bg-amber-50 text-amber-600',
  violet: 'bg-violet-50 text-violet-600',
  rose: 'bg-rose-50 text-rose-600',
}

export type KpiTone = keyof typeof kpiToneClasses
