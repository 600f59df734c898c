import type { KeyboardEvent, PointerEvent, ReactNode } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { pointIn, rectOf } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { classes } from '~/foundation/kit/classes'
import type { AvailabilityCell } from '../zones/lanes'

/* Spans throughout, since the compact board stands inside a button. */

/** What all rows of a board have in common. Positions are percentages of my day. */
export interface BoardMarks {
  nowPosition: number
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

export function ClockAvailabilityRow({ icon, name, cells, time, onScrub, ...marks }: ClockAvailabilityRowProps) {
  const bar = <ClockAvailabilityBar cells={cells} {...marks} />
  return (
    <span className={classes(columns(marks.compact), marks.compact ? 'h-5 text-caption' : 'h-7 text-small narrow:h-9')}>
      <span className={classes('flex min-w-0 items-center text-soft', marks.compact ? 'gap-1' : 'gap-1.5')}>
        {icon}
        <span title={name} className="truncate">
          {name}
        </span>
      </span>
      {onScrub ? (
        <Scrubber name={name} time={time} position={marks.markerPosition} onScrub={onScrub}>
          {bar}
        </Scrubber>
      ) : (
        bar
      )}
      <span className="justify-self-end whitespace-nowrap font-bold text-ink tabular-nums">{time}</span>
    </span>
  )
}

function Cells({ cells }: { cells: AvailabilityCell[] }) {
  return <span className="absolute inset-0 rounded-4 bg-press" style={{ backgroundImage: cellGradient(cells) }} />
}

function ClockAvailabilityBar({ cells, nowPosition, markerPosition, compact }: BoardMarks & { cells: AvailabilityCell[] }) {
  return (
    <span className={classes('relative block w-full', compact ? 'h-2' : 'h-4')}>
      <Cells cells={cells} />
      <span className="absolute inset-y-0 w-px bg-faint" style={{ left: `${nowPosition}%` }} />
      <span className="absolute -inset-y-0.5 -ml-px w-0.5 rounded-full bg-rose-500" style={{ left: `${markerPosition}%` }} />
    </span>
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
