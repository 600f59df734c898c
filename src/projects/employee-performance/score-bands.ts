import type { TagTone } from '~/foundation/kit/marks/Tag'

interface ScoreBand {
  grade: string
  from: number
  tone: TagTone
  color: string
  /** The class for text: the colour itself is too light to read on white. */
  ink: string
}

const bands: readonly ScoreBand[] = [
  { grade: 'S', from: 90, tone: 'violet', color: '#7c3aed', ink: 'text-violet-700' },
  { grade: 'A', from: 80, tone: 'emerald', color: '#059669', ink: 'text-emerald-700' },
  { grade: 'B', from: 70, tone: 'sky', color: '#0284c7', ink: 'text-sky-700' },
  { grade: 'C', from: 60, tone: 'amber', color: '#d97706', ink: 'text-amber-700' },
]
const lowest = { tone: 'rose', color: '#e11d48', ink: 'text-rose-700' } as const
const noScore = { color: '#cbd5e1', ink: 'text-muted' }

const bandOf = (score: number | null) => (score === null ? noScore : (bands.find(({ from }) => score >= from) ?? lowest))

/** For bars, arcs and dots. */
export const scoreColor = (score: number | null): string => bandOf(score).color

export const scoreInk = (score: number | null): string => bandOf(score).ink

/** The tone of a grade's badge, and its colour in a chart. */
export function gradeStyle(grade: string): Pick<ScoreBand, 'tone' | 'color'> {
  return bands.find((band) => band.grade === grade) ?? lowest
}
