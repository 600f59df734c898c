/*
 * Lays out seven day columns with hour labels, a line for the present time and the blocks, and
 * turns pointer presses into gestures. A press is read from the element it hits and becomes a
 * `Gesture`, which each move carries on and which is kept in state for drawing. The blocks
 * themselves are not changed here: while the pointer is held they are drawn as the gesture would
 * leave them, and on release the gesture goes to `onGesture`. Selection belongs to the parent too.
 */
import { type PointerEvent, useRef, useState } from 'react'
import { weekdayLabels } from '~/foundation/dates/labels'
import { twoDigits } from '~/foundation/dates/local-days'
import { useTimeText } from '~/foundation/format/use-time-text'
import { clamp } from '~/foundation/geometry/clamp'
import { pointIn, rectOf } from '~/foundation/geometry/measure'
import { type Drag, usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { classes } from '~/foundation/kit/classes'
import { useEscape } from '~/foundation/kit/layers/keys'
import type { SignagePlaylistEntry } from '../../records'
import type { ScheduleBlock } from './blocks'
import { beginCreate, beginMove, beginResize, blocksDuring, follow, type Gesture, type WeekPoint } from './gestures'
import { useElementHeight } from './grid-height'
import { packLanes } from './lanes'
import { ScheduleBlockShape } from './ScheduleBlockShape'
import { minuteOfWeek, minutesOfDay } from './times'

interface WeekColumnsProps {
  /** That of the schedule, by which it runs. */
  timezone: string | null
  blocks: ScheduleBlock[]
  playlists: readonly SignagePlaylistEntry[]
  selectedId: string | undefined
  /**
   * Undefined clears the selection, as a press beside all blocks does.
   */
  onSelect(id: string | undefined): void
  /** The pointer has let go. */
  onGesture(gesture: Gesture): void
}

/**
 * Pixels assumed for the whole day until it is measured, so that blocks can decide whether to show
 * their times.
 */
const usualHeight = 600
/**
 * The same for one hour, used for the labels. A measured height of 600 gives 25 an hour, which
 * labels every second one.
 */
const usualHourHeight = 30

/** Every hour is labelled where there is room, else every second or third. */
const labelStep = (hourHeight: number) => (hourHeight >= 26 ? 1 : hourHeight >= 15 ? 2 : 3)

/**
 * By weekday from Sunday. An empty tone falls back to the soft text colour, and today's heading
 * uses neither.
 */
const dayTones = ['text-rose-700', '', '', '', '', '', 'text-sky-700']

/** The week, of which the whole day fits the height. Blocks are drawn, moved and resized with the pointer. */
export function WeekColumns({ timezone, blocks, playlists, selectedId, onSelect, onGesture }: WeekColumnsProps) {
  const [measure, height] = useElementHeight()
  const week = useRef<HTMLElement>(null)
  const [gesture, setGesture] = useState<Gesture>()
  // The hook deals in text, so the minute goes in as a string and comes back as a number. Monday
  // 05:30 is 1770: divided by 1440 it gives day 1, and the remainder of 330 places the line.
  const now = Number(useTimeText(() => String(minuteOfWeek(Date.now(), timezone))))
  const today = Math.floor(now / minutesOfDay)

  // Kept beside the state so that Escape can reach the gesture that is under way.
  const followed = useRef<FollowedPointer>(undefined)
  useEscape(gesture !== undefined, () => followed.current?.callOff())
  const drag = usePointerDrag((event) => {
    if (!week.current) return
    const begun = gestureAt(event, week.current, blocks)
    // Selects on the press already, before it is known whether a drag follows.
    onSelect(begun.kind === 'create' ? undefined : begun.id)
    setGesture(begun)
    followed.current = followPointer(week.current, begun, setGesture, onGesture)
    return followed.current
  })

  // The held block takes its new day and times before the lanes are packed, so its neighbours make
  // room during the drag.
  const shown = blocksDuring(blocks, gesture)
  const step = labelStep(height === null ? usualHourHeight : height / 24)
  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto pr-4 pb-4">
      <div className="flex shrink-0 pl-14">
        {weekdayLabels.map((letter, day) => (
          <span
            key={letter}
            className={classes(
              'flex-1 py-1 text-center font-medium text-small',
              day === today ? 'rounded-t-6 bg-accent-tint font-semibold text-accent-ink' : dayTones[day] || 'text-soft',
            )}
          >
            {letter}
          </span>
        ))}
      </div>
      <div ref={measure} className="flex min-h-90 flex-1 select-none">
        <div aria-hidden="true" className="relative w-14 shrink-0 text-caption text-muted">
          {Array.from({ length: 24 }, (_, hour) => hour)
            .filter((hour) => hour > 0 && hour % step === 0)
            .map((hour) => (
              <span key={hour} className="absolute right-2 -translate-y-1/2" style={{ top: `${(hour / 24) * 100}%` }}>
                {twoDigits(hour)}:00
              </span>
            ))}
        </div>
        <section ref={week} aria-label="주간 편성" className="flex flex-1 touch-none border-line border-r border-b" {...drag}>
          {weekdayLabels.map((letter, day) => (
            <div
              key={letter}
              className={classes('relative min-w-0 flex-1 cursor-crosshair border-line border-l', day === today && 'bg-accent-tint')}
              style={hourLines}
            >
              {packLanes(shown.filter((block) => block.day === day)).map((block) => (
                <ScheduleBlockShape
                  key={block.id}
                  block={block}
                  playlists={playlists}
                  gridHeight={height ?? usualHeight}
                  isSelected={block.id === selectedId}
                  onSelect={() => onSelect(block.id)}
                />
              ))}
              {gesture?.kind === 'create' && gesture.day === day && (
                <div className="absolute inset-x-0.5 rounded-4 border border-accent border-dashed bg-accent-tint" style={spanOf(gesture)} />
              )}
              {day === today && (
                <div
                  aria-hidden="true"
                  className="pointer-events-none absolute inset-x-0 z-10 h-px bg-rose-500"
                  style={{ top: `${((now % minutesOfDay) / minutesOfDay) * 100}%` }}
                >
                  <span className="absolute -top-0.75 -left-0.75 size-1.75 rounded-full bg-rose-500" />
                </div>
              )}
            </div>
          ))}
        </section>
      </div>
    </div>
  )
}

/**
 * One line at the top of a tile that is a 24th of the column high, repeated for each hour.
 */
const hourLines = {
  backgroundImage: 'linear-gradient(var(--color-line) 1px, transparent 1px)',
  backgroundSize: `100% ${100 / 24}%`,
}

/**
 * From 09:00 to 10:30 this gives a top of 37.5% and a height of 6.25%.
 */
const spanOf = ({ startMin, endMin }: Pick<Gesture, 'startMin' | 'endMin'>) => ({
  top: `${(startMin / minutesOfDay) * 100}%`,
  height: `${((endMin - startMin) / minutesOfDay) * 100}%`,
})

/**
 * The clamps hold a pointer that has left the week at its nearest edge. At the right border the
 * division gives 7, which must become 6; minute 1440 is allowed, so that a block can end at
 * midnight.
 */
function weekPoint(week: Element, event: PointerEvent): WeekPoint {
  const { x, y } = pointIn(week, event)
  const { width, height } = rectOf(week)
  return { day: clamp(Math.floor((x / width) * 7), 0, 6), minute: clamp((y / height) * minutesOfDay, 0, minutesOfDay) }
}

/** A press on a block's edge resizes it, on the rest of it moves it, and beside all blocks draws a new one. */
function gestureAt(event: PointerEvent, week: Element, blocks: ScheduleBlock[]): Gesture {
  const point = weekPoint(week, event)
  const pressed = event.target instanceof Element ? event.target : null
  // The press usually lands on a span inside the button, so the search climbs to the element that
  // carries the id.
  const id = pressed?.closest<HTMLElement>('[data-block]')?.dataset.block
  const block = blocks.find((candidate) => candidate.id === id)
  if (!block) return beginCreate(point)
  // The edge strips lie within the block, so this is asked once the block is known.
  const edge = pressed?.closest<HTMLElement>('[data-edge]')?.dataset.edge
  return edge === 'top' || edge === 'bottom' ? beginResize(`resize-${edge}`, block) : beginMove(block, point)
}

interface FollowedPointer extends Drag {
  /** Nothing comes of the gesture, though the pointer is still held. */
  callOff(): void
}

/**
 * Keeps the gesture in a closure rather than in React state, so that each move builds on the one
 * before and the end hands over the last, whether or not a render came between.
 */
function followPointer(
  week: Element,
  begun: Gesture,
  show: (gesture: Gesture | undefined) => void,
  finish: (gesture: Gesture) => void,
): FollowedPointer {
  let current = begun
  let isOff = false
  return {
    onMove({ x, y }, event) {
      // A first move of no distance must not count. `follow` would mark a pressed block as moved,
      // and would shrink a new block from its 15 minutes to nothing. Once a move has counted,
      // `current` is another object, and a return to the starting point is followed.
      if (isOff || (x === 0 && y === 0 && current === begun)) return
      const next = follow(current, weekPoint(week, event))
      // `current` is replaced even when the slot is the same, since `follow` also sets `moved`.
      const isElsewhere = next.day !== current.day || next.startMin !== current.startMin || next.endMin !== current.endMin
      current = next
      // Most moves stay within a step and change nothing on screen.
      if (isElsewhere) show(next)
    },
    onEnd(_, isCancelled) {
      // The preview goes in any case; the blocks change just when the gesture was neither
      // cancelled nor called off.
      show(undefined)
      if (!isCancelled && !isOff) finish(current)
    },
    callOff() {
      isOff = true
      show(undefined)
    },
  }
}
