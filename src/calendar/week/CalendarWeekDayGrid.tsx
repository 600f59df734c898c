/*
 * Lays out one or more days as columns under a row of headers, with the hours down the left side.
 * Events are turned into spans once per render, and every header and column gets the full list
 * along with its own day. The header and the scrolling body are separate boxes, so both use the
 * same gutter and the same scroll bar setting to keep their columns in line.
 */
import { isSameDay } from '~/foundation/dates/local-days'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { type EventViewProps, formatHour } from '../events/display'
import { spanOf } from '../events/spans'
import { useNow } from '../events/use-now'
import { DayColumn, hoursOfDay } from './DayColumn'
import { DayHeader } from './DayHeader'
import { useHourHeight } from './use-hour-height'

interface CalendarWeekDayGridProps extends EventViewProps {
  /** One or seven midnights. */
  days: readonly Date[]
  selectedDate: Date
  events: readonly CalendarEvent[]
  onDayClick(day: Date): void
  /** A day has more events than there is room for. */
  onMoreClick(day: Date): void
  onSlotClick(start: Date): void
}

/**
 * Used for the empty corner of the header as well as for the hour labels, so a change of width
 * moves both.
 */
const timeGutter = 'w-14 shrink-0 narrow:w-10'

/**
 * onSlotClick is taken out of view because only the day columns get it; the other handlers go to
 * headers and columns alike.
 */
export function CalendarWeekDayGrid({ days, selectedDate, events, onSlotClick, ...view }: CalendarWeekDayGridProps) {
  // The body that carries the ref is rendered even while hourHeight is not set, and only its
  // content waits. All heights follow from this one number: at 48 px an hour the columns are 1152
  // px high.
  const { bodyRef, hourHeight } = useHourHeight()
  // A column gets the present time only if it is today's, while the selected day is marked
  // separately and may be another one.
  const now = useNow()
  const spans = events.map(spanOf)
  // The first hour gets no label: each label is centred on its line, and at the very top half of
  // it would be clipped.
  return (
    <section aria-label={days.length === 1 ? '일 달력' : '주 달력'} className="flex h-full flex-col">
      {days.length === 1 && <span className="sr-only">일 보기</span>}
      {/* The header keeps room for a scroll bar as the body does, so that their columns line up however wide the platform's is. */}
      <div className="flex shrink-0 overflow-y-scroll border-line border-b">
        <div className={timeGutter} />
        {days.map((day) => (
          <DayHeader
            key={day.getTime()}
            day={day}
            spans={spans}
            isToday={isSameDay(day, now)}
            isSelected={isSameDay(day, selectedDate)}
            {...view}
          />
        ))}
      </div>
      <div ref={bodyRef} className="min-h-0 flex-1 overflow-y-scroll">
        {hourHeight && (
          <div className="flex overflow-clip" style={{ height: 24 * hourHeight }}>
            <div aria-hidden="true" className={`relative ${timeGutter}`}>
              {hoursOfDay.slice(1).map((hour) => (
                <span
                  key={hour}
                  className="absolute right-2 -translate-y-1/2 text-muted text-tag narrow:right-1"
                  style={{ top: hour * hourHeight }}
                >
                  {formatHour(hour)}
                </span>
              ))}
            </div>
            {days.map((day) => (
              <DayColumn
                key={day.getTime()}
                day={day}
                spans={spans}
                hourHeight={hourHeight}
                now={isSameDay(day, now) ? now : undefined}
                isSelected={isSameDay(day, selectedDate)}
                onSlotClick={onSlotClick}
                {...view}
              />
            ))}
          </div>
        )}
      </div>
    </section>
  )
}
