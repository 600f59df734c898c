import { type Arrow, arrowPath, arrowStyles, crosses, cutTo } from '../timeline/arrows'
import type { Stretch } from '../timeline/rows'

/** The arrows that pass through the rendered area. The drawing covers no more than that. */
export function ArrowLayer({ arrows, across, down }: { arrows: Arrow[]; across: Stretch; down: Stretch }) {
  const box = { left: across.from, top: down.from, width: across.to - across.from, height: down.to - down.from }
  return (
    <svg
      aria-hidden="true"
      viewBox={`${box.left} ${box.top} ${box.width} ${box.height}`}
      fill="none"
      className="pointer-events-none absolute z-1 max-w-none will-change-transform"
      style={box}
    >
      <defs>
        {arrowStyles.map(({ marker, stroke, opacity }) => (
          <marker
            key={marker}
            id={marker}
            viewBox="0 0 10 10"
            refX={9}
            refY={5}
            markerWidth={6}
            markerHeight={6}
            orient="auto-start-reverse"
          >
            <path d="M 0 0 L 10 5 L 0 10 z" fill={stroke} fillOpacity={opacity} />
          </marker>
        ))}
      </defs>
      {arrows
        .filter((arrow) => crosses(arrow, across, down))
        .map((arrow) => (
          <path
            key={arrow.key}
            d={arrowPath(cutTo(arrow, across, down))}
            stroke={arrow.style.stroke}
            strokeWidth={arrow.style.width}
            strokeDasharray={arrow.style.dash}
            // With `opacity` the browser would draw each arrow on a surface of its own, as large as its reach.
            strokeOpacity={arrow.style.opacity}
            markerEnd={`url(#${arrow.style.marker})`}
          />
        ))}
    </svg>
  )
}
