/*
 * Small marks for people and scores: a grade tag coloured by `gradeStyle`, the change of a score,
 * and a name with its department.
 */
import { Tag } from '~/foundation/kit/marks/Tag'
import type { RankedPerson } from '../records'
import { gradeStyle } from '../score-bands'

export function GradeBadge({ grade, suffix }: { grade: string; suffix?: string }) {
  return (
    <Tag tone={gradeStyle(grade).tone} className="font-bold!">
      {grade}
      {suffix}
    </Tag>
  )
}

/** How a score has changed since the month before. */
export function TrendDelta({ delta }: { delta: number | null }) {
  // Null and 0 both end here, so below this line the sign alone picks arrow and colour: -2.34
  // gives a red ▼ 2.3.
  if (!delta) return <span className="text-muted text-small">–</span>
  return (
    <span className={`whitespace-nowrap text-small ${delta > 0 ? 'text-emerald-700' : 'text-rose-700'}`}>
      {delta > 0 ? '▲' : '▼'} {Math.abs(delta).toFixed(1)}
    </span>
  )
}

/**
 * In a narrow row the name is cut short, while the department keeps its width.
 */
export function PersonName({ person }: { person: RankedPerson }) {
  return (
    <span className="flex min-w-0 flex-1 items-baseline gap-2">
      <span className="truncate text-ink">{person.display_name}</span>
      {person.department_slug && <span className="shrink-0 font-normal text-muted text-small">{person.department_slug}</span>}
    </span>
  )
}
