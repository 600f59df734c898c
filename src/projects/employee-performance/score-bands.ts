import type { TagTone } from '~/foundation/kit/marks/Tag'

interface ScoreBand {
  grade: string
  from: number
  tone: TagTone
  color: string
}

const bands: readonly ScoreBand[] = [
  { grade: 'S', from: 90, tone: 'violet', color: '#7c3aed' },
  { grade: 'A', from: 80, tone: 'emerald', color: '#059669' },
  { grade: 'B', from: 70, tone: 'sky', color: '#0284c7' },
  { grade: 'C', from: 60, tone: 'amber', color: '#d97706' },
]
const lowest = { tone: 'rose', color: '#e11d48' } as const
const noScore = '#cbd5e1'

export function scoreColor(score: number | null): string {
  return score === null ? noScore : (bands.find(({ from }) => score >= from) ?? lowest).color
}

/** The tone of a grade's badge, and its colour in a chart. */
export function gradeStyle(grade: string): Pick<ScoreBand, 'tone' | 'color'> {
  return bands.find((band) => band.grade === grade) ?? lowest
}
