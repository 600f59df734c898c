/*
 * Draws composite scores as a line with a dot for each period, captioned with the first period and
 * the last one with its score.
 */
import type { TrendPoint } from '../records'
import { scoreColor } from '../score-bands'
import { pointList, trendPoints } from './geometry'

export function ScoreTrend({ trend, width = 280, height = 64 }: { trend: readonly TrendPoint[]; width?: number; height?: number }) {
  const [first, ...later] = trend
  const last = later.at(-1)
  // Two points are the least: `trendPoints` divides by the number of scores less one.
  if (!first || !last) return <p className="text-muted text-small">추세를 표시할 데이터가 부족합니다</p>
  const points = trendPoints(
    trend.map(({ composite }) => composite),
    width,
    height,
  )
  // `later` lacks the first point, so its length is the index of the last: of four points, number
  // 3 gets the larger dot.
  return (
    <figure className="max-w-full" style={{ width }}>
      <svg aria-hidden="true" viewBox={`0 0 ${width} ${height}`}>
        <polyline points={pointList(points)} fill="none" stroke="#6366f1" strokeWidth={2} strokeLinejoin="round" strokeLinecap="round" />
        {points.map(({ x, y, score }, place) => (
          <circle key={x} cx={x} cy={y} r={place === later.length ? 4 : 2.5} fill={scoreColor(score)} />
        ))}
      </svg>
      <figcaption className="flex justify-between text-caption text-muted">
        <span>{first.period}</span>
        <span>
          {last.period} · {Math.round(last.composite)}점
        </span>
      </figcaption>
    </figure>
  )
}
