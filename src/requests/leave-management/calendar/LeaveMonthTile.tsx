/*
 * Draws one month of the year calendar as a grid of day buttons, coloured by the leave that falls
 * on them. `LeaveMonthTile` looks up each day's entries, `restingLook` turns them into classes,
 * and `DayTile` puts the look of a drag over those. The buttons carry no handlers: their
 * `data-day` attribute tells the listeners of the surrounding calendar which day was meant.
 */
import { holidayName, isWeekendKst } from '~/foundation/dates/holidays'
import { monthGrid, toYmd } from '~/foundation/dates/local-days'
import { classes } from '~/foundation/kit/classes'
import { leaveTypeStyles } from '../labels'
import type { LeaveRequest } from '../records'
import { type DayIndex, summarizeDay } from './day-index'
import type { DayRange } from './use-day-drag'
import { WeekdayHeader } from './WeekdayHeader'

/**
 * One shared array for the days without leave, so that their `entries` prop stays the same object
 * from render to render. It must not be written to.
 */
const nobody: LeaveRequest[] = []

interface LeaveMonthTileProps {
  year: number
  /** From 0. */
  month: number
  today: string
  index: DayIndex
  myTag: string
  /** What is being dragged. */
  range: DayRange | null
}

/** Null for the cells that belong to the months around it. */
const cellsOf = (year: number, month: number) =>
  monthGrid(new Date(year, month, 1))
    .flat()
    .map((date) => (date.getMonth() === month ? toYmd(date) : null))

export function LeaveMonthTile({ year, month, today, index, myTag, range }: LeaveMonthTileProps) {
  // Cells outside the month are null and become empty spans, which keep the days under their
  // weekdays. A day thus has a button in its own month only, and a lookup by `data-day` across the
  // year finds one match.
  const cells = cellsOf(year, month)
  return (
    <section>
      <h4 className="px-1 font-semibold text-ink">{month + 1}월</h4>
      <WeekdayHeader />
      <div className="grid grid-cols-7 gap-0.5">
        {cells.map((day, place) =>
          day ? (
            <DayTile
              key={day}
              day={day}
              entries={index.get(day) ?? nobody}
              myTag={myTag}
              isToday={day === today}
              isDragged={range !== null && range.start <= day && day <= range.end}
            />
          ) : (
            <span key={place} />
          ),
        )}
      </div>
    </section>
  )
}

/**
 * Leave outranks the colours of holidays and weekends. With a pending annual leave of the user and
 * a colleague's approved vacation on one day, the result is the vacation's `ownTile` without the
 * dashed outline.
 */
function restingLook(day: string, entries: LeaveRequest[], myTag: string): string {
  const summary = summarizeDay(entries, myTag)
  if (!summary) return holidayName(day) ? 'font-medium text-rose-700' : isWeekendKst(day) ? 'text-muted' : 'text-ink'
  const { tile, ownTile } = leaveTypeStyles[summary.type]
  return classes(
    summary.isMine ? ownTile : tile,
    summary.isTentative && 'outline-1 outline-current outline-dashed -outline-offset-2 saturate-50',
  )
}

interface DayTileProps {
  day: string
  entries: LeaveRequest[]
  myTag: string
  isToday: boolean
  isDragged: boolean
}

/** Only the days hold a finger back, so that the year can still be scrolled by what lies between them. */
function DayTile({ day, entries, myTag, isToday, isDragged }: DayTileProps) {
  // "2026-02-09" gives 2 and 9, without leading zeros; the year is skipped.
  const [, month, number] = day.split('-').map(Number)
  const look = restingLook(day, entries, myTag)
  return (
    <button
      type="button"
      data-day={day}
      // Tab goes from month to month, the arrow keys from day to day.
      tabIndex={number === 1 ? 0 : -1}
      aria-label={`${month}월 ${number}일${entries.length > 0 ? `, 휴가 ${entries.length}명` : ''}`}
      aria-current={isToday ? 'date' : undefined}
      title={holidayName(day) ?? undefined}
      className={classes(
        'relative h-7 touch-none rounded-4 text-small ring-accent not-in-data-dragging:hover:ring-1 focus-visible:ring-2 narrow:h-9',
        isDragged ? 'bg-ink font-bold text-white' : look,
        isToday && !isDragged && 'inset-ring-2 inset-ring-ink',
      )}
    >
      {number}
      {entries.length > 1 && !isDragged && (
        <span className="absolute top-0.5 right-0.5 font-semibold text-[8px] leading-none">{entries.length}</span>
      )}
    </button>
  )
}
