/*
 * Lays out the twelve months of a year and turns a drag, a tap or a key press on their days into a
 * request for leave. One element around the months hears all events and finds the day through
 * `dayAt`, so the day buttons need no handlers. `useDayDrag` owns the dragged range and reports it
 * on release, while the hover card's day and position are kept here.
 */
import { MousePointerClick } from 'lucide-react'
import { type KeyboardEvent, type PointerEvent, useState } from 'react'
import { addDays, toYmd } from '~/foundation/dates/local-days'
import { type Point, pointOf } from '~/foundation/geometry/measure'
import { dayOf } from '~/foundation/kit/date-fields/typed-dates'
import { formatDays, formatShortMd } from '../labels'
import { workingDaysBetween } from '../rules'
import { DayHoverCard } from './DayHoverCard'
import type { DayIndex, RequestPeriod } from './day-index'
import { LeaveMonthTile } from './LeaveMonthTile'
import { type DayRange, dayAt, useDayDrag } from './use-day-drag'

const months = Array.from({ length: 12 }, (_, month) => month)
/**
 * Up and down move by a week, which is one row of a month's grid.
 */
const arrowSteps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }

/**
 * Searches all twelve months, so ArrowDown on 2026-01-28 focuses 2026-02-04. At the edge of the
 * year no button matches and the focus stays where it is.
 */
function moveBetweenDays(event: KeyboardEvent<HTMLElement>) {
  const [day, step] = [dayAt(event), arrowSteps[event.key]]
  if (!day || !step) return
  event.preventDefault()
  event.currentTarget.querySelector<HTMLElement>(`[data-day="${toYmd(addDays(dayOf(day), step))}"]`)?.focus()
}

interface LeaveYearCalendarProps {
  year: number
  today: string
  index: DayIndex
  myTag: string
  onRequest?: RequestPeriod
}

export function LeaveYearCalendar({ year, today, index, myTag, onRequest }: LeaveYearCalendarProps) {
  const { range, onPointerDown, onPointerOver } = useDayDrag(onRequest)
  const [hover, setHover] = useState<{ day: string; at: Point } | null>(null)
  const followPointer = (event: PointerEvent) => {
    const day = dayAt(event)
    // The card shows only on days with leave and never during a drag; moving onto any other place
    // removes it.
    setHover(day && !range && index.has(day) ? { day, at: pointOf(event) } : null)
  }

  return (
    <div className="select-none">
      <DragStatus range={range} />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it hears the events of the days' buttons */}
      <div
        data-dragging={range ? '' : undefined}
        className="grid @4xl:grid-cols-4 @2xl:grid-cols-3 @md:grid-cols-2 gap-x-6 gap-y-3"
        onPointerDown={(event) => {
          // The card has to go at the press itself, since `followPointer` would remove it only at
          // the next move.
          setHover(null)
          onPointerDown(event)
        }}
        onPointerOver={onPointerOver}
        onPointerMove={followPointer}
        onPointerLeave={() => setHover(null)}
        // The click that follows a tap would land on the backdrop of the dialog that the tap has opened.
        onTouchEnd={(event) => dayAt(event) && event.preventDefault()}
        onKeyDown={moveBetweenDays}
        onClick={(event) => {
          const day = dayAt(event)
          // A click from Enter or Space has a `detail` of 0, one from a pointer counts from 1.
          // Pointer presses are already reported by the end of the drag, so without this check
          // they would be requested twice.
          const isFromKeyboard = event.detail === 0
          if (day && isFromKeyboard) onRequest?.(day, day)
        }}
      >
        {months.map((month) => {
          // Keys such as "2026-02" sort like the months they name. A drag from 2026-02-25 to
          // 2026-04-03 reaches 02, 03 and 04, and the other nine months get null.
          const key = toYmd(new Date(year, month, 1)).slice(0, 7)
          // A month that the drag does not reach is not rendered again.
          const isReached = range !== null && range.start.slice(0, 7) <= key && key <= range.end.slice(0, 7)
          return (
            <LeaveMonthTile
              key={key}
              year={year}
              month={month}
              today={today}
              index={index}
              myTag={myTag}
              range={isReached ? range : null}
            />
          )
        })}
      </div>
      {hover && <DayHoverCard day={hover.day} at={hover.at} entries={index.get(hover.day) ?? []} />}
    </div>
  )
}

/**
 * The line has the same height with either text, so the start of a drag does not shift the days.
 * While dragging it sticks to the top, and lets the pointer through to the days it may cover.
 */
function DragStatus({ range }: { range: DayRange | null }) {
  return (
    <p className={`mb-1 flex h-7 items-center gap-1.5 text-muted text-small ${range ? 'pointer-events-none sticky top-1 z-10' : ''}`}>
      {range ? (
        <span className="rounded-full bg-ink px-3 py-1 font-medium text-white">
          {formatShortMd(range.start)} – {formatShortMd(range.end)} · 근무일 {formatDays(workingDaysBetween(range.start, range.end).length)}
          일 · 놓으면 신청
        </span>
      ) : (
        <>
          <MousePointerClick size={14} />
          날짜를 드래그하면 그 기간으로 휴가를 신청합니다
        </>
      )}
    </p>
  )
}
