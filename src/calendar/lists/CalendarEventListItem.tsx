/*
 * Draws one event as a full-width button for the lists, with its colour, title, time, calendar,
 * place and people. Colour and calendar name are looked up through calendarsById on each render,
 * and a click hands the whole event back to the owner.
 */
import { Clock } from 'lucide-react'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { type EventViewProps, eventColor, formatEventTime, titleWithRule } from '../events/display'
import { ColorBar, ColorDot, Fact, PlaceAndPeople, RepeatMark } from '../events/marks'

interface CalendarEventListItemProps extends EventViewProps {
  ev: CalendarEvent
  /**
   * For lists that run over several days. The date shown is that of the start, also for an event
   * that began earlier and is still running.
   */
  showDate?: boolean
  /** It is one of those that the month's cell had no room for. */
  highlighted?: boolean
}

/**
 * Through content-visibility the browser skips layout and paint for rows off screen. It reckons
 * 40px for a row it hasn't drawn yet and afterwards the height it remembers, so the scrollbar
 * stays about right.
 */
export function CalendarEventListItem({
  ev,
  calendarsById,
  showDate = false,
  highlighted = false,
  onEventClick,
}: CalendarEventListItemProps) {
  const color = eventColor(ev, calendarsById)
  // Undefined when the calendar isn't in the map; the row then leaves the name out.
  const calendarName = calendarsById.get(ev.calendar_id)?.name
  return (
    <button
      type="button"
      onClick={() => onEventClick(ev)}
      className={classes(
        'flex w-full gap-2.5 px-4 py-2 text-left -outline-offset-2 transition-colors [contain-intrinsic-size:auto_40px] [content-visibility:auto]',
        highlighted ? 'bg-accent-row shadow-[inset_2px_0_var(--color-accent)]' : 'hover:bg-hover active:bg-press',
      )}
    >
      <ColorBar color={color} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 font-medium text-ink">
          <span className="truncate" {...tooltip(titleWithRule(ev))}>
            {ev.title}
          </span>
          <RepeatMark event={ev} size={12} />
          {highlighted && <Tag tone="indigo">더보기</Tag>}
        </span>
        <span className="flex flex-wrap gap-x-2.5 text-muted text-small">
          {showDate && <Fact>{formatMonthDayWeekday(new Date(ev.start_at))}</Fact>}
          <Fact icon={<Clock />}>{formatEventTime(ev)}</Fact>
          {calendarName && <Fact icon={<ColorDot color={color} size={6} />}>{calendarName}</Fact>}
          <PlaceAndPeople event={ev} />
        </span>
      </span>
    </button>
  )
}
