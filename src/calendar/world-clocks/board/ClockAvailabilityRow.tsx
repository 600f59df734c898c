import type { KeyboardEvent, PointerEvent, ReactNode } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { pointIn, rectOf } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { classes } from '~/foundation/kit/classes'
import type { AvailabilityCell } from '../zones/lanes'

/* Spans throughout, since the compact board stands inside a button. */

/** What all rows of a board have in common. */
export interface BoardMarks {
  /** In percent of my day. */
  markerPosition: number
  /** Makes the bars interactive; gets a fraction from 0 to 1. */
  onScrub?(fraction: number): void
  compact?: boolean
}

const cellOpacities = { both: 90, work: 26, '': 0 }

/** One background for the 24 cells: as elements they would all be laid out anew each time the marker moves. */
function cellGradient(cells: AvailabilityCell[]): string {
  const edge = (hour: number) => `${(hour / cells.length) * 100}%`
  const fill = (cell: AvailabilityCell) => `color-mix(in srgb, var(--color-emerald-500) ${cellOpacities[cell]}%, transparent)`
  return `linear-gradient(to right, ${cells.map((cell, hour) => `${fill(cell)} ${edge(hour)} ${edge(hour + 1)}`).join(', ')})`
}

/** In half hours. */
const keySteps: Record<string, number> = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1, Home: -48, End: 48 }

const columns = (compact: boolean | undefined) =>
  compact ? 'grid grid-cols-[66px_1fr_34px] items-center gap-x-1.5' : 'grid grid-cols-[118px_1fr_42px] items-center gap-x-2'

interface ClockAvailabilityRowProps extends BoardMarks {
  /** Stands before the name. */
  icon?: ReactNode
  name: string
  cells: AvailabilityCell[]
  time: string
}

export function ClockAvailabilityRow({ icon, name, cells, time, markerPosition, onScrub, compact }: ClockAvailabilityRowProps) {
  const bar = <ClockAvailabilityBar cells={cells} compact={compact} />
  return (
    <span className={classes(columns(compact), compact ? 'h-5 text-caption' : 'h-7 text-small narrow:h-9')}>
      <span className={classes('flex min-w-0 items-center text-soft', compact ? 'gap-1' : 'gap-1.5')}>
        {icon}
        <span title={name} className="truncate">
          {name}
        </span>
      </span>
      {onScrub ? (
        <Scrubber name={name} time={time} position={markerPosition} onScrub={onScrub}>
          {bar}
        </Scrubber>
      ) : (
        bar
      )}
      {/* Of a fixed size, so that the next minute leaves the layout around it alone. */}
      <span className="flex h-4 items-center justify-end whitespace-nowrap font-bold text-ink tabular-nums [contain:size_layout]">
        {time}
      </span>
    </span>
  )
}

function ClockAvailabilityBar({ cells, compact }: Pick<ClockAvailabilityRowProps, 'cells' | 'compact'>) {
  return (
    <span
      className={classes('block w-full rounded-4 bg-press', compact ? 'h-2' : 'h-4')}
      style={{ backgroundImage: cellGradient(cells) }}
    />
  )
}

interface ScrubberProps {
  name: string
  time: string
  position: number
  onScrub(fraction: number): void
  children: ReactNode
}

function Scrubber({ name, time, position, onScrub, children }: ScrubberProps) {
  const scrubTo = (event: PointerEvent<HTMLElement>) =>
    onScrub(clamp(pointIn(event.currentTarget, event).x / rectOf(event.currentTarget).width, 0, 1))
  const drag = usePointerDrag((press) => {
    scrubTo(press)
    return { onMove: (_moved, event) => scrubTo(event) }
  })
  const step = (event: KeyboardEvent) => {
    const halfHours = keySteps[event.key]
    if (!halfHours) return
    event.preventDefault()
    onScrub(clamp((Math.round((position / 100) * 48) + halfHours) / 48, 0, 1))
  }
  return (
    <span
      role="slider"
      tabIndex={0}
      aria-label={`${name} 시각`}
      aria-valuenow={Math.round(position)}
      aria-valuetext={time}
      onKeyDown={step}
      {...drag}
      className="flex h-full cursor-ew-resize touch-none select-none items-center rounded-4"
    >
      {children}
    </span>
  )
}

interface TimeLinesProps {
  rowCount: number
  nowPosition: number
  markerPosition: number
  compact?: boolean
}

/** A line through the middle of each row, so many pixels to either side. */
const throughRows = (color: string, reach: number) =>
  `linear-gradient(transparent calc(50% - ${reach}px), ${color} 0 calc(50% + ${reach}px), transparent 0)`

/** The present and the marker on all bars at once: one background that moves, not two elements in each row that are laid out anew. */
export function TimeLines({ rowCount, nowPosition, markerPosition, compact }: TimeLinesProps) {
  const reach = compact ? 4 : 8
  const rowHeight = `${100 / rowCount}%`
  return (
    <span aria-hidden className={classes(columns(compact), 'pointer-events-none absolute inset-0')}>
      <span
        className="col-start-2 self-stretch bg-repeat-y"
        style={{
          backgroundImage: `${throughRows('var(--color-rose-500)', reach + 2)}, ${throughRows('var(--color-faint)', reach)}`,
          backgroundSize: `2px ${rowHeight}, 1px ${rowHeight}`,
          backgroundPosition: `${markerPosition}% 0, ${nowPosition}% 0`,
        }}
      />
    </span>
  )
}

/** The hours over the bars, each centred on its place, and a word over the times. */
export function HourAxis({ everyHours, caption, compact }: { everyHours: number; caption: string; compact?: boolean }) {
  const hours = Array.from({ length: 24 / everyHours + 1 }, (_, step) => step * everyHours)
  return (
    <span className={classes(columns(compact), 'font-normal text-micro text-muted tabular-nums')}>
      <span aria-hidden className="col-start-2 flex justify-between">
        {hours.map((hour) => (
          <span key={hour} className="flex w-0 justify-center whitespace-nowrap">
            {hour}
          </span>
        ))}
      </span>
      <span className="text-right">{caption}</span>
    </span>
  )
}
