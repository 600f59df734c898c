/*
 * Draws the time scale in three layers: labels for the header, lines behind the bars, and a marker
 * for the present. Labels and lines both come from `placeTicks`, so they meet only if they get the
 * same range and chart width.
 */
import { classes } from '~/foundation/kit/classes'
import { placeTicks, type TimelineRange, timelineFraction } from './scale'

interface TicksProps {
  range: TimelineRange
  chartWidth: number
}

const lineOf = (major: boolean) => classes('absolute inset-y-0 border-l', major ? 'border-line-strong' : 'border-line border-dashed')

/**
 * A tick without room for its text still gives its line, as the border of an empty span.
 */
export function TickLabels({ range, chartWidth }: TicksProps) {
  return placeTicks(range, chartWidth).map(({ t, x, label, major, hasRoom }) => (
    <span
      key={t}
      className={classes(
        lineOf(major),
        'flex items-center whitespace-nowrap px-1 text-caption',
        major ? 'font-semibold text-ink' : 'text-muted',
      )}
      style={{ left: x }}
    >
      {hasRoom && label}
    </span>
  ))
}

export function TickLines({ range, chartWidth }: TicksProps) {
  return (
    <div aria-hidden="true" className="pointer-events-none absolute inset-0">
      {placeTicks(range, chartWidth).map(({ t, x, major }) => (
        <span key={t} className={lineOf(major)} style={{ left: x }} />
      ))}
    </div>
  )
}

/**
 * A time outside the range would be clamped to an edge and look like today, so nothing is drawn
 * then. In a range of ten days on 1000 px, five and a half days after the start lies at 550.
 */
export function TodayLine({ range, chartWidth, now }: TicksProps & { now: number }) {
  if (now < range.start || now > range.end) return null
  return (
    <div
      className="pointer-events-none absolute inset-y-0 z-1 -ml-px w-0.5 bg-rose-500"
      style={{ left: timelineFraction(now, range) * chartWidth }}
    >
      <span className="absolute top-0.5 left-1 whitespace-nowrap text-micro text-rose-700">today</span>
    </div>
  )
}
