/*
 * Shows dimension scores as a radar and as bars. Both go through `everyDimension`, which fills in
 * a null score for a dimension the server left out, so the two agree on order and number of
 * entries.
 */
import { dimensionLabels, performanceDimensions } from '../metrics'
import type { DimensionScore } from '../records'
import { pointList, radarPoint } from './geometry'
import { ScoreBar } from './ScoreBar'

/**
 * The grid lines of the radar, as scores; 100 is the outermost.
 */
const rings = [25, 50, 75, 100]
const ink = '#6366f1'

/** All five in their order, whichever the server sent. */
function everyDimension(dimensions: readonly DimensionScore[]) {
  return performanceDimensions.map((key) => ({
    label: dimensionLabels[key],
    score: dimensions.find((dimension) => dimension.key === key)?.score ?? null,
  }))
}

export function DimensionRadar({ dimensions, size = 230 }: { dimensions: readonly DimensionScore[]; size?: number }) {
  // At the default size the centre is 115 and the radius 81, so a score of 50 on the first axis
  // lies at y 74.5, its tip at 34 and its label at 18. A null score puts the corner in the centre,
  // but the text then has no number, which tells it from a real 0.
  const axes = everyDimension(dimensions).map(({ label, score }, axis) => ({
    text: score === null ? label : `${label} ${Math.round(score)}`,
    corner: radarPoint(size, axis, score ?? 0),
    tip: radarPoint(size, axis, 100),
    labelAt: radarPoint(size, axis, 100, 16),
  }))
  return (
    <svg role="img" aria-label={axes.map(({ text }) => text).join(', ')} width={size} height={size} className="shrink-0 overflow-visible">
      <g fill="none" stroke="#e0e7ff">
        {rings.map((ring) => (
          <polygon key={ring} points={pointList(axes.map((_, axis) => radarPoint(size, axis, ring)))} />
        ))}
        {axes.map(({ text, tip }) => (
          <line key={text} x1={size / 2} y1={size / 2} x2={tip.x} y2={tip.y} />
        ))}
      </g>
      <polygon points={pointList(axes.map(({ corner }) => corner))} fill="rgba(99,102,241,0.18)" stroke={ink} strokeWidth={2} />
      {axes.map(({ text, corner, labelAt }) => (
        <g key={text}>
          <circle cx={corner.x} cy={corner.y} r={3} fill={ink} />
          <text {...labelAt} textAnchor="middle" dominantBaseline="middle" className="fill-soft font-semibold text-caption">
            {text}
          </text>
        </g>
      ))}
    </svg>
  )
}

export function DimensionBars({ dimensions }: { dimensions: readonly DimensionScore[] }) {
  return (
    <ul className="grid gap-2">
      {everyDimension(dimensions).map(({ label, score }) => (
        <ScoreBar key={label} label={label} score={score} rounded />
      ))}
    </ul>
  )
}
