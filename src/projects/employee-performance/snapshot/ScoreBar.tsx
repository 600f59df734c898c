import { clamp } from '~/foundation/geometry/clamp'
import { scoreColor, scoreInk } from '../score-bands'

interface ScoreBarProps {
  label: string
  score: number | null
  /** Shows a whole number instead of the score as it came. */
  rounded?: boolean
  /** A last column, for how many the score stands for. */
  count?: string
}

/** A row of a list of scores. */
export function ScoreBar({ label, score, rounded = false, count }: ScoreBarProps) {
  return (
    <li className="flex items-center gap-3 text-small">
      <span className={`shrink-0 truncate text-right text-body ${count ? 'w-20' : 'w-8'}`}>{label}</span>
      <span aria-hidden="true" className="h-4 min-w-0 flex-1 overflow-hidden rounded-4 bg-well">
        <span className="block h-full rounded-4" style={{ width: `${clamp(score ?? 0, 0, 100)}%`, background: scoreColor(score) }} />
      </span>
      {score === null ? (
        <span className="shrink-0 text-muted">데이터 없음</span>
      ) : (
        <span className={`min-w-8 shrink-0 text-right font-semibold ${scoreInk(score)}`}>{rounded ? Math.round(score) : score}</span>
      )}
      {count && <span className="w-9 shrink-0 text-right text-muted">{count}</span>}
    </li>
  )
}
