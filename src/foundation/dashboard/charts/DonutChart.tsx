/**
 * Draws shares as a ring of SVG circles that all have the same centre and radius. Each segment's
 * value is first turned into a length along the circumference and a starting point, and its circle
 * then shows a single dash of that length, moved on to that point. A pale full circle lies beneath
 * and is all that remains when no segment has a length.
 */
interface DonutSegment {
  value: number
  /** A colour value, such as "#14b8a6". */
  color: string
}

interface DonutChartProps {
  segments: readonly DonutSegment[]
  /** Outer diameter in pixels. */
  size?: number
  thickness?: number
  /** The figure in the middle, and what it counts. */
  centerTop?: string
  centerBottom?: string
}

function arcsOf(segments: DonutChartProps['segments'], circumference: number) {
  // A sum of zero becomes 1, so that the lengths come out as 0 and not as NaN.
  const total = segments.reduce((sum, { value }) => sum + value, 0) || 1
  // Runs on from arc to arc: values 1 and 3 on a circumference of 400 give lengths 100 and 300,
  // starting at 0 and 100.
  let start = 0
  return segments.map(({ value, color }) => {
    const arc = { color, length: (value / total) * circumference, start }
    start += arc.length
    return arc
  })
}

/** A ring of shares, clockwise from the top. What the shares are stands beside it. */
export function DonutChart({ segments, size = 132, thickness = 20, centerTop, centerBottom }: DonutChartProps) {
  // A stroke lies half on each side of its radius. At size 132 and thickness 20 the radius is 56,
  // and the outer edge reaches 66, half the size.
  const radius = (size - thickness) / 2
  const circumference = 2 * Math.PI * radius
  const ring = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth: thickness }
  const arcs = arcsOf(segments, circumference)
  return (
    <div className="relative shrink-0" style={{ width: size, height: size }}>
      <svg aria-hidden="true" width={size} height={size} className="-rotate-90">
        <circle {...ring} stroke="#eef2ff" />
        {arcs.map(
          ({ color, length, start }, place) =>
            length > 0 && (
              <circle
                key={place}
                {...ring}
                stroke={color}
                strokeDasharray={`${length} ${circumference - length}`}
                strokeDashoffset={-start}
              />
            ),
        )}
      </svg>
      <div className="absolute inset-0 flex flex-col items-center justify-center">
        {centerTop && <span className="font-bold text-[19px] text-ink leading-6">{centerTop}</span>}
        {centerBottom && <span className="text-caption text-muted">{centerBottom}</span>}
      </div>
    </div>
  )
}
