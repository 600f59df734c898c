/*
 * Draws a score as a half-circle gauge, with the number and grade laid over its lower edge.
 * `gaugeShape` limits the arc to the range from 0 to 100, but the number is only rounded: 104
 * fills the arc and still reads 104.
 */
import { scoreColor, scoreInk } from '../score-bands'
import { gaugeShape } from './geometry'
import { GradeBadge } from './marks'

export function ScoreGauge({ score, grade, size = 200 }: { score: number; grade: string; size?: number }) {
  const { height, track, arc, end } = gaugeShape(score, size)
  const color = scoreColor(score)
  return (
    <div className="relative shrink-0">
      <svg aria-hidden="true" width={size} height={height} fill="none" strokeWidth={14} strokeLinecap="round" className="overflow-visible">
        <path d={track} stroke="#eef2ff" />
        <path d={arc} stroke={color} />
        <circle cx={end.x} cy={end.y} r={6} fill={color} />
      </svg>
      <div className="absolute inset-x-0 bottom-0 flex flex-col items-center gap-0.5">
        <span className={`font-bold text-[32px] leading-9 ${scoreInk(score)}`}>{Math.round(score)}</span>
        <GradeBadge grade={grade} suffix="등급" />
      </div>
    </div>
  )
}
