/*
 * Draws a month as a grid of seven columns, each cell with its date, holiday, a few events and a
 * way to create one. monthDays sorts the events into days, and the grid adds to each day whether
 * it is today, selected or outside the month. The cells hold no state: presses go up through the
 * handlers, and the selection comes back down as selectedDate.
 */
import { Plus } from 'lucide-react'
import { holidayName } from '~/foundation/dates/holidays'
import { formatMonthDayWeekday, weekdayLabels } from '~/foundation/dates/labels'
import { isSameDay, toYmd } from '~/foundation/dates/local-days'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { type EventViewProps, eventColor, formatStart, restDayColor, tinted, titleWithRule } from '../events/display'
import { EventChip } from '../events/EventChip'
import { ColorDot } from '../events/marks'
import { openByClick } from '../events/open-by-click'
import { useNow } from '../events/use-now'
import { type MonthDay, monthDays } from './month-days'

/**
 * A day with five events shows two chips and a button for the other three.
 */
const chipsPerDay = 2

interface DayHandlers extends EventViewProps {
  onDayClick(day: Date): void
  /**
   * Reached by a double click on the cell or by its plus button. A double click fires two single
   * clicks first, so onDayClick runs for that day before this does, and has to bear being called
   * twice.
   */
  onCreateClick(day: Date): void
  /**
   * `hidden` holds the events without a chip, not the whole day.
   */
  onMoreClick(day: Date, hidden: CalendarEvent[]): void
}

interface CalendarMonthGridProps extends DayHandlers {
  /** Any date of the month to show. */
  cursor: Date
  selectedDate: Date
  events: readonly CalendarEvent[]
}

/**
 * `handlers` also carries calendarsById, as everything not named here is spread into each cell.
 */
export function CalendarMonthGrid({ cursor, selectedDate, events, ...handlers }: CalendarMonthGridProps) {
  const now = useNow()
  // Includes days of the neighbouring months. Comparing the month alone is enough to tell them
  // apart, as 42 days can't reach the same month of another year.
  const days = monthDays(cursor, events)
  return (
    <section aria-label="월 달력" className="@container/month flex h-full flex-col">
      <div className="grid shrink-0 grid-cols-7 border-line border-b">
        {weekdayLabels.map((letter, weekday) => (
          <span
            key={letter}
            className={classes('ml-1.5 w-6 py-1.5 text-center text-caption @max-2xl/month:ml-0.5', restDayColor(weekday) ?? 'text-muted')}
          >
            {letter}
          </span>
        ))}
      </div>
      <div className="grid min-h-0 flex-1 auto-rows-[minmax(min-content,1fr)] grid-cols-7 overflow-y-auto">
        {days.map((cell) => (
          <DayCell
            key={cell.day.getTime()}
            {...cell}
            {...handlers}
            isToday={isSameDay(cell.day, now)}
            isSelected={isSameDay(cell.day, selectedDate)}
            isOutside={cell.day.getMonth() !== cursor.getMonth()}
          />
        ))}
      </div>
    </section>
  )
}

interface DayCellProps extends MonthDay, DayHandlers {
  isToday: boolean
  /**
   * Besides the look, this decides whether the plus button can be reached with Tab. With just the
   * selected day's one in the tab order, the keyboard needn't pass one for each cell.
   */
  isSelected: boolean
  /**
   * Greys the date; the sunken background gives way to that of a selected day.
   */
  isOutside: boolean
}

/**
 * The layers depend on the order of the elements. The cell's button is absolute and comes first,
 * so the positioned chips and buttons after it lie on top and take their own clicks. The row with
 * the date takes no pointer events, so a press on it falls through and selects the day.
 */
function DayCell(props: DayCellProps) {
  const { day, events, isToday, isSelected, isOutside, calendarsById, onDayClick, onCreateClick, onEventClick, onMoreClick } = props
  // Looked up by the local date. Null means no holiday; otherwise the name is shown and the date
  // gets a rest day's colour, unless it is today, which has its own.
  const holiday = holidayName(toYmd(day))
  // Since all-day events come first in `events`, it is the later timed ones that end up here. With
  // two events or fewer it is empty and the more button is left out.
  const hidden = events.slice(chipsPerDay)
  return (
    <div
      data-day={toYmd(day)}
      className={classes(
        'group relative flex min-h-25 min-w-0 flex-col gap-0.5 border-line border-r border-b p-1.5 nth-[7n]:border-r-0 nth-last-[-n+7]:border-b-0 @max-2xl/month:p-0.5',
        isSelected ? 'bg-accent-row/60' : isOutside && 'bg-sunken',
      )}
    >
      {/* The whole cell is this button; what else can be pressed lies over it. */}
      <button
        type="button"
        aria-label={formatMonthDayWeekday(day)}
        aria-pressed={isSelected}
        aria-current={isToday ? 'date' : undefined}
        onClick={() => onDayClick(day)}
        onDoubleClick={() => onCreateClick(day)}
        className={classes(
          'absolute inset-0 -outline-offset-2 transition-colors',
          isSelected ? 'inset-ring inset-ring-accent-focus' : 'hover:bg-hover/50',
        )}
      />
      <div
        className={classes(
          'pointer-events-none relative mb-0.5 flex items-center gap-x-1 @max-2xl/month:flex-wrap',
          isOutside ? 'text-muted saturate-50' : 'font-medium text-body',
        )}
      >
        <span
          className={classes(
            'grid size-6 shrink-0 place-items-center rounded-full text-small',
            isToday ? 'bg-accent font-semibold text-white' : restDayColor(day.getDay(), holiday !== null),
          )}
        >
          {day.getDate()}
        </span>
        {holiday && <span className="truncate text-rose-700 text-tag @max-2xl/month:w-full @max-2xl/month:px-1">{holiday}</span>}
      </div>
      <button
        type="button"
        aria-label={`${formatMonthDayWeekday(day)} 새 일정`}
        {...tooltip('새 일정')}
        tabIndex={isSelected ? 0 : -1}
        {...openByClick(() => onCreateClick(day))}
        className={classes(
          'absolute top-1.5 right-1.5 grid size-6 place-items-center rounded-6 text-soft transition-opacity hover:bg-press focus-visible:opacity-100 @max-2xl/month:top-0.5 @max-2xl/month:right-0.5',
          'pointer-events-none opacity-0 group-hover:pointer-events-auto group-hover:opacity-100',
          // A finger can't hover: it finds the button on the day that it has chosen.
          isSelected ? 'pointer-coarse:pointer-events-auto pointer-coarse:opacity-100' : 'pointer-coarse:hidden',
        )}
      >
        <Plus size={14} />
      </button>
      {events.slice(0, chipsPerDay).map((event) => {
        // Tints the chip, and for an all-day event the dot that stands where others show their
        // start. In a narrow grid that lead is hidden from sight but still read out by screen
        // readers.
        const color = eventColor(event, calendarsById)
        return (
          <EventChip
            key={event.id}
            event={event}
            hint={titleWithRule(event)}
            lead={
              <span className="flex shrink-0 font-normal proportional-nums @max-2xl/month:sr-only">
                {event.all_day ? <ColorDot color={color} size={6} /> : formatStart(event)}
              </span>
            }
            className="relative shrink-0 @max-2xl/month:px-1"
            style={tinted(color, 'chip')}
            onClick={onEventClick}
          />
        )
      })}
      {hidden.length > 0 && (
        <button
          type="button"
          onClick={() => onMoreClick(day, hidden)}
          className="relative self-start whitespace-nowrap rounded-4 px-1.5 text-caption text-muted hover:bg-press hover:text-ink @max-2xl/month:px-1"
        >
          +{hidden.length}
          <span className="@max-[22rem]/month:sr-only">개 더</span>
        </button>
      )}
    </div>
  )
}
