/*
 * Places the axis labels, the grid lines and the line for today by turning day indexes into
 * horizontal positions. Labels and lines take the same ticks and border style, so a line in the
 * header continues down the chart.
 */
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { type TimeAxis, xOfDay } from '../timeline/axis'
import { todayDayIndex } from '../timeline/days'
import type { TimelineTick } from '../timeline/zoom'

interface TicksProps {
  ticks: TimelineTick[]
  axis: TimeAxis
}

const lineOf = (major: boolean) => classes('absolute border-l', major ? 'border-line-strong' : 'border-line border-dashed')

/**
 * Major labels have a background and lie above the minor ones, so where they overlap the major one
 * stays readable.
 */
export function TickLabels({ ticks, axis }: TicksProps) {
  return ticks.map(({ day, major, label }) => (
    <span
      key={day}
      className={classes(
        lineOf(major),
        'inset-y-0 flex items-center whitespace-nowrap px-1 text-caption',
        // At the day zoom a month's label is wider than its day.
        major ? 'z-1 bg-sheet font-semibold text-ink' : 'text-muted',
        major && axis.zoom === 'day' && 'min-w-13',
      )}
      style={{ left: xOfDay(axis, day) }}
    >
      {label}
    </span>
  ))
}

/** The lines behind the bars, over the whole height: lines that followed the view would repaint all of it. */
export function TickLines({ ticks, axis }: TicksProps) {
  // The wrapper needs no width: the lines are positioned from its left edge and may reach beyond
  // it.
  return (
    <div aria-hidden="true" className="pointer-events-none absolute inset-y-0">
      {ticks.map(({ day, major }) => (
        <span key={day} className={classes(lineOf(major), 'inset-y-0')} style={{ left: xOfDay(axis, day) }} />
      ))}
    </div>
  )
}

export function TodayLine({ axis }: { axis: TimeAxis }) {
  // A string with its unit, as it goes straight into `left`. A day outside the range gives a
  // position outside the time area, where the surrounding clip hides it.
  const left = useTimeText(() => `${xOfDay(axis, todayDayIndex())}px`)
  return (
    <div className="pointer-events-none absolute inset-y-0 -ml-px w-0.5 bg-rose-500" style={{ left }}>
      <span className="absolute top-1 left-1 whitespace-nowrap text-micro text-rose-700">today</span>
    </div>
  )
}
