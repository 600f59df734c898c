/*
 * Shows one month as a grid of days and hands the picked one to the caller, who holds the value.
 * The cursor drives the view: its month is the one shown and its cell is the only day that Tab
 * reaches. Keys and the month buttons move the cursor without picking anything. Days are kept as
 * "2026-03-12" texts and become dates only for arithmetic and labels.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { formatMonthDayWeekday, formatYearMonth, weekdayLabels } from '~/foundation/dates/labels'
import { addDays, addMonths, monthGrid, toYmd } from '~/foundation/dates/local-days'
import { Button } from '../buttons/Button'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'
import { dayOf, isWithin, type Limits, readDay } from './typed-dates'

interface DayPickerProps extends Limits {
  /** "2026-03-12", or empty. */
  value: string
  onPick(day: string): void
}

const dayKeys: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }
const monthKeys: Record<string, number> = { PageUp: -1, PageDown: 1 }

/**
 * A month to pick a day from, which takes the focus. Arrow keys go through the days, Page Up and Down through the months, with
 * Shift through the years.
 */
export function DayPicker({ value, onPick, min, max }: DayPickerProps) {
  // Read once, so that the marked day stays the same for as long as the picker is mounted.
  const [today] = useState(() => toYmd(new Date()))
  const isOffered = (day: string) => isWithin(day, { min, max })
  // Without a readable value it starts at today, or at the limit that today lies beyond: on
  // 2026-03-12 with a `min` of 2026-04-01 it opens in April. Plain text comparison works because
  // this form sorts by date.
  const [cursor, setCursor] = useState(() => readDay(value) ?? (isOffered(today) ? today : min && today < min ? min : max || today))
  const month = dayOf(cursor)

  const cursorButton = useRef<HTMLButtonElement>(null)
  // True at first, so that opening the picker focuses the cursor's cell. The month buttons leave
  // it false and thus keep the focus, ready to be pressed again.
  const focusFollows = useRef(true)
  // By the time a layout effect runs, the ref already points to the new cursor's cell, even in a
  // month that has just been drawn.
  useLayoutEffect(() => {
    if (cursor && focusFollows.current) cursorButton.current?.focus({ preventScroll: true })
    focusFollows.current = false
  }, [cursor])

  function moveCursor(event: KeyboardEvent) {
    const days = dayKeys[event.key]
    const months = monthKeys[event.key]
    // Shift turns a step of -1 month into -12. Any other key gives undefined and keeps its usual
    // effect, so Tab still leaves the grid and Enter clicks the day.
    const next = days ? addDays(month, days) : months && addMonths(month, event.shiftKey ? months * 12 : months)
    if (!next) return
    event.preventDefault()
    focusFollows.current = true
    // The cursor may pass the limits. Days out there are only `aria-disabled`, so they can still
    // take the focus, and a click on them picks nothing.
    setCursor(toYmd(next))
  }

  return (
    <div className="w-60 p-2 narrow:w-full narrow:px-4">
      <div className="flex items-center gap-0.5 pb-1 pl-2">
        <span aria-live="polite" className="flex-1 font-semibold text-ink">
          {formatYearMonth(month)}
        </span>
        <Button variant="plain" size="small" disabled={!isOffered(today)} onClick={() => onPick(today)}>
          오늘
        </Button>
        <IconButton label="이전 달" size="small" onClick={() => setCursor(toYmd(addMonths(month, -1)))}>
          <ChevronLeft />
        </IconButton>
        <IconButton label="다음 달" size="small" onClick={() => setCursor(toYmd(addMonths(month, 1)))}>
          <ChevronRight />
        </IconButton>
      </div>
      <div className="grid grid-cols-7 text-center">
        {weekdayLabels.map((weekday) => (
          <span key={weekday} aria-hidden="true" className="py-1 text-caption text-muted">
            {weekday}
          </span>
        ))}
        {monthGrid(month)
          .flat()
          .map((date) => {
            const day = toYmd(date)
            // Today keeps its accent even when it belongs to a neighbouring month, whose other
            // days are muted.
            const ink = day === today ? 'font-semibold text-accent-ink' : date.getMonth() === month.getMonth() ? 'text-ink' : 'text-muted'
            return (
              <button
                key={day}
                ref={day === cursor ? cursorButton : undefined}
                type="button"
                tabIndex={day === cursor ? 0 : -1}
                aria-label={`${date.getFullYear()}년 ${formatMonthDayWeekday(date)}`}
                aria-pressed={day === value}
                aria-current={day === today ? 'date' : undefined}
                aria-disabled={!isOffered(day)}
                onKeyDown={moveCursor}
                onClick={() => isOffered(day) && onPick(day)}
                className={classes(
                  'h-8 rounded-6 -outline-offset-2 aria-disabled:cursor-not-allowed aria-disabled:opacity-40 narrow:h-11 narrow:text-[15px]',
                  day === value ? 'bg-accent font-semibold text-white' : `${ink} hover:bg-hover`,
                  day === today && day !== value && 'bg-accent-tint',
                )}
              >
                {date.getDate()}
              </button>
            )
          })}
      </div>
    </div>
  )
}
