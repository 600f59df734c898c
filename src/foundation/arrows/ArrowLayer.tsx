import type { Stretch } from '~/foundation/scrolling/viewport'
import { type Arrow, type ArrowStyle, crosses, legsOf } from './arrows'

interface ArrowLayerProps {
  arrows: Arrow[]
  /** Every style that an arrow may have. */
  styles: readonly ArrowStyle[]
  across: Stretch
  down: Stretch
}

/** The arrows that pass through the rendered area. The drawing itself never moves, so scrolling repaints only what comes and goes. */
export function ArrowLayer({ arrows, styles, across, down }: ArrowLayerProps) {
  return (
    <svg aria-hidden="true" className="pointer-events-none absolute inset-0 z-1 size-full">
      <defs>
        {styles.map(({ marker, stroke, opacity }) => (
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
          <ArrowLines key={arrow.key} arrow={arrow} />
        ))}
    </svg>
  )
}

/**
 * Lines, not a path: of a path the browser works out every dash, in view or not. And no `opacity`, which would draw each
 * arrow on a surface of its own.
 */
function ArrowLines({ arrow }: { arrow: Arrow }) {
  const { stroke, width, dash, opacity, marker } = arrow.style
  const [out, upright, into] = legsOf(arrow)
  return (
    <g stroke={stroke} strokeWidth={width} strokeDasharray={dash} strokeOpacity={opacity}>
      <line {...out} />
      <line {...upright} />
      <line {...into} markerEnd={`url(#${marker})`} />
    </g>
  )
}
