/*
 * Draws events as a long list grouped by day, beginning at a given date. `agendaDays` makes the
 * groups; each gets a header with its date and a row for each of its events, and a click on a row
 * hands its event back to the parent.
 */
import { CalendarDays, Repeat } from 'lucide-react'
import { holidayName } from '~/foundation/dates/holidays'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { isSameDay, toYmd } from '~/foundation/dates/local-days'
import { classes } from '~/foundation/kit/classes'
import { GroupedLongList } from '~/foundation/kit/lists/GroupedLongList'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { type EventViewProps, eventColor, formatRule, formatStart } from '../events/display'
import { AttendeeTagLabel, ColorBar, ColorDot, Fact, PlaceAndPeople, RepeatMark } from '../events/marks'
import { useNow } from '../events/use-now'
import { agendaDays } from './event-lists'

interface CalendarAgendaListProps extends EventViewProps {
  events: readonly CalendarEvent[]
  from: Date
}

export function CalendarAgendaList({ events, from, ...view }: CalendarAgendaListProps) {
  // Serves only to mark today's header. It moves by itself at midnight, so the mark passes to the
  // next day in a list that stays open.
  const now = useNow()
  const days = agendaDays(events, from)
  // Comes after the hooks, which have to run on every drawing, also when there is nothing to list.
  if (days.length === 0) return <EmptyState icon={<CalendarDays size={20} />} title="예정된 일정이 없습니다" />
  // The key is the starting day: another day mounts a new list, which keeps no state of the old
  // one, while a change of the events alone, or of the hour in `from`, keeps it.
  return (
    <GroupedLongList
      key={toYmd(from)}
      label="일정 목록"
      groups={days}
      itemsOf={(listed) => listed.events}
      header={({ day }) => <AgendaHeader day={day} isToday={isSameDay(day, now)} />}
    >
      {(event) => <AgendaRow event={event} {...view} />}
    </GroupedLongList>
  )
}

function AgendaHeader({ day, isToday }: { day: Date; isToday: boolean }) {
  // Looked up by the day's text, not by the `Date`; an ordinary day gives nothing to draw.
  const holiday = holidayName(toYmd(day))
  return (
    <h2 className="flex h-8 items-center gap-2 bg-sunken px-5 text-small narrow:px-4">
      <span className={classes('font-semibold', isToday ? 'text-accent-ink' : 'text-ink')}>{formatMonthDayWeekday(day)}</span>
      {isToday && <Tag tone="indigo">오늘</Tag>}
      {holiday && <span className="text-rose-700">{holiday}</span>}
    </h2>
  )
}

/**
 * The row isn't told which day's group it stands in: the time on its left comes from the event's
 * own start. If the event's calendar isn't in the map, the dot stays, in the event's own or the
 * fallback colour, with no name beside it.
 */
function AgendaRow({ event, calendarsById, onEventClick }: EventViewProps & { event: CalendarEvent }) {
  const color = eventColor(event, calendarsById)
  // Empty for an event that doesn't repeat, which leaves out the whole fact, icon included.
  const rule = formatRule(event)
  return (
    <button
      type="button"
      onClick={() => onEventClick(event)}
      className="flex w-full gap-3 px-5 py-2 text-left -outline-offset-2 transition-colors hover:bg-hover active:bg-press narrow:px-4"
    >
      <ColorBar color={color} />
      <span className="w-10 shrink-0 font-medium text-soft">{event.all_day ? '종일' : formatStart(event)}</span>
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 font-medium text-ink narrow:text-[15px]">
          <span className="truncate">{event.title}</span>
          <RepeatMark event={event} size={12} />
        </span>
        <span className="flex flex-wrap gap-x-3 text-muted text-small">
          <Fact icon={<ColorDot color={color} size={6} />}>{calendarsById.get(event.calendar_id)?.name}</Fact>
          {rule && <Fact icon={<Repeat />}>{rule}</Fact>}
          <PlaceAndPeople event={event} />
          {event.owner_tag && <AttendeeTagLabel tag={event.owner_tag} />}
        </span>
      </span>
    </button>
  )
}
