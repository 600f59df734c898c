/*
 * Heads one day of the week: a button with weekday, date and holiday, and under it a lane with one
 * all-day event and a count of the others. allDayEvents picks the lane's events from spans,
 * including timed ones that last a day or more, which the day's column draws as well. A selected
 * day gets the same tint as its column, so the two read as one strip.
 */
import { holidayName } from '~/foundation/dates/holidays'
import { formatMonthDayWeekday, weekdayLabels } from '~/foundation/dates/labels'
import { toYmd } from '~/foundation/dates/local-days'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { type EventViewProps, eventColor, restDayColor, tinted } from '../events/display'
import { EventChip } from '../events/EventChip'
import type { EventSpan } from '../events/spans'
import { allDayEvents } from './day-layout'

interface DayHeaderProps extends EventViewProps {
  day: Date
  /**
   * Their order matters: the first that qualifies for the lane is the one shown by name.
   */
  spans: readonly EventSpan[]
  isToday: boolean
  isSelected: boolean
  onDayClick(day: Date): void
  onMoreClick(day: Date): void
}

/** The day's name, and below it the lane of what lasts all day. */
export function DayHeader(props: DayHeaderProps) {
  const { day, spans, isToday, isSelected, calendarsById, onDayClick, onMoreClick, onEventClick } = props
  // Null on an ordinary day. In the label, join turns null into an empty string, and trim removes
  // the space left behind.
  const holiday = holidayName(toYmd(day))
  // Of three events, the first becomes the chip and the button reads +2개. With none, first is
  // undefined and the lane stays empty, but min-h-6 keeps its height.
  const [first, ...others] = allDayEvents(day, spans)
  // Today's accent circle wins over the dark one of a selected day; if today is selected,
  // aria-pressed and the tinted background still tell it. A weekday for which restDayColor gives
  // nothing is muted.
  return (
    <div className={classes('@container flex min-w-0 flex-1 flex-col border-line border-l', isSelected && 'bg-accent-row/40')}>
      <button
        type="button"
        aria-label={[formatMonthDayWeekday(day), holiday].join(' ').trim()}
        aria-pressed={isSelected}
        aria-current={isToday ? 'date' : undefined}
        {...tooltip(holiday ?? undefined)}
        onClick={() => onDayClick(day)}
        className="flex h-10 shrink-0 items-center gap-x-1 px-2 -outline-offset-2 transition-colors hover:bg-hover @max-[88px]:h-auto @max-[88px]:flex-col @max-[88px]:px-0 @max-[88px]:py-1"
      >
        <span className={classes('text-caption', restDayColor(day.getDay(), holiday !== null) ?? 'text-muted')}>
          {weekdayLabels[day.getDay()]}
        </span>
        <span
          className={classes(
            'grid size-6.5 shrink-0 place-items-center rounded-full font-semibold',
            isToday ? 'bg-accent text-white' : isSelected ? 'bg-ink text-white' : 'text-ink',
          )}
        >
          {day.getDate()}
        </span>
        {holiday && <span className="max-w-full truncate text-rose-700 text-tag">{holiday}</span>}
      </button>
      <div className="flex min-h-6 gap-x-0.5 px-0.5 pb-1 @max-[88px]:flex-col">
        {first && (
          <EventChip
            event={first}
            hint={first.title}
            className="grow @max-[88px]:grow-0"
            style={tinted(eventColor(first, calendarsById), 'block')}
            onClick={onEventClick}
          />
        )}
        {others.length > 0 && (
          <button type="button" onClick={() => onMoreClick(day)} className="shrink-0 rounded-4 px-1 text-caption text-muted hover:bg-press">
            +{others.length}개
          </button>
        )}
      </div>
    </div>
  )
}
