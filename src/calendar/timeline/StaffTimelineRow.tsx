/*
 * Draws one colleague's row: a name cell that stays in view, and a track as wide as the axis.
 * splitTimelineItems separates what fills the day, which goes into a strip on top, from timed
 * items, which are placed as bars in lanes below. The axis that turns times into x also turns a
 * click on the track back into a time. An item that carries no event is a private one and is drawn
 * as a grey '바쁨' block without title or click handler.
 */
import { Pin } from 'lucide-react'
import type { CSSProperties } from 'react'
import { pointIn } from '~/foundation/geometry/measure'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { type CalendarsById, type EventViewProps, eventColor, formatHours, formatRule, tinted } from '../events/display'
import { EventChip } from '../events/EventChip'
import { openByClick } from '../events/open-by-click'
import { axisWidth, type TimeAxis, timeAtX, timelineMetrics, xOfTime } from './axis'
import { countItems, type StaffMember } from './staff'
import { splitTimelineItems, type TimelineItem } from './timeline-items'

/** Stays in place while the hours scroll sideways. */
export const nameColumn =
  'sticky left-0 z-1 flex w-50 shrink-0 items-center border-line border-r bg-sheet pr-1.5 pl-5 narrow:w-38 narrow:pr-0 narrow:pl-3'

interface StaffTimelineRowProps extends StaffMember, EventViewProps {
  /** The person's, where somebody else in the list has that name, too. */
  identifier: string
  /**
   * The header and all rows must get the same axis, or the bars would no longer stand under their
   * hours.
   */
  axis: TimeAxis
  /** Where the line of the present runs, when it is within the shown hours. */
  nowLeft: number | undefined
  pinned: boolean
  onTogglePin(): void
  onCreateForUser(start: Date): void
}

/**
 * What remains in view is the calendars and the click handler for events, which are handed on to
 * the strip and the bars.
 */
export function StaffTimelineRow({
  user,
  identifier,
  row,
  axis,
  nowLeft,
  pinned,
  onTogglePin,
  onCreateForUser,
  ...view
}: StaffTimelineRowProps) {
  const { laneHeight, allDayStrip, extraRowHeight, leastBarWidth } = timelineMetrics
  // An unknown day gives the same empty track as a free one; only the text in the name cell tells
  // them apart.
  const { allDay, timed, laneCount } = splitTimelineItems(row?.events ?? [], row?.busy ?? [])
  // Without anything that fills the day the lanes move up, and the row is 22 px lower.
  const lanesTop = allDay.length > 0 ? allDayStrip : 0
  // On an axis from 7 with 64 px an hour, an event from 10:30 to 10:40 gets left 224 and, as its
  // true 10.7 px are too few to see or hit, width 12. In lane 1 below a strip its top is 22 + 24 +
  // 2 = 48. Times beyond the shown hours are held at the edge, so a long item is cut there.
  const placeOf = ({ start, end }: TimelineItem, lane: number): CSSProperties => ({
    left: xOfTime(start, axis),
    width: Math.max(leastBarWidth, xOfTime(end, axis) - xOfTime(start, axis)),
    top: lanesTop + lane * laneHeight + 2,
  })
  // The click is measured from the left edge of the track, which stands for winStartHour. The grid
  // is a background tile of one hour's width, which meets the hours because the window starts on a
  // full hour. The line of the present ignores the pointer, so a click on it still reaches what
  // lies beneath.
  return (
    <li className="flex border-well border-b">
      <Person user={user} identifier={identifier} row={row} pinned={pinned} onTogglePin={onTogglePin} />
      {/* A shortcut for the pointer; the keyboard invites a colleague in the editor. */}
      <div
        className="relative flex cursor-pointer items-center bg-[linear-gradient(to_left,var(--color-slate-100)_1px,transparent_1px)]"
        style={{ width: axisWidth(axis), backgroundSize: `${axis.pxPerHour}px` }}
        {...openByClick((click) => onCreateForUser(timeAtX(pointIn(click.currentTarget, click).x, axis)))}
      >
        <div className="relative mt-1 w-full" style={{ height: lanesTop + laneCount * laneHeight + extraRowHeight / 2 }}>
          {allDay.length > 0 && <AllDayStrip items={allDay} {...view} />}
          {timed.map(({ item, lane }) => (
            <Bar key={item.key} event={item.ev} place={placeOf(item, lane)} {...view} />
          ))}
        </div>
        {nowLeft !== undefined && (
          <div className="pointer-events-none absolute top-0 -bottom-px w-px bg-rose-500/60" style={{ left: nowLeft }} />
        )}
      </div>
    </li>
  )
}

type PersonProps = Pick<StaffTimelineRowProps, 'user' | 'identifier' | 'row' | 'pinned' | 'onTogglePin'>

function Person({ user, identifier, row, pinned, onTogglePin }: PersonProps) {
  // A pinned person whom the search did not return comes with a null display_name, so the tag is
  // passed along for finding the name.
  const name = useDisplayName(user.user_tag, user.display_name)
  // This is 0 for an unknown day as well, so the text below tests row first and stays blank until
  // there is an answer. Its line has a fixed height, which keeps the row from jumping when the
  // answer comes.
  const count = countItems(row)
  return (
    <div className={classes(nameColumn, 'has-row-controls gap-2.5 py-1.5 narrow:gap-2')}>
      <ProfileAvatar tag={user.user_tag} display={user.display_name} sizeClass="size-8" />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink leading-4.5">{name}</p>
        {identifier && <p className="wrap-anywhere font-normal text-caption text-muted">{identifier}</p>}
        <p className="h-4 whitespace-nowrap font-normal text-caption text-muted">{row && (count > 0 ? `일정 ${count}` : '일정 없음')}</p>
      </div>
      <IconButton label={pinned ? '고정 해제' : '고정'} size="small" className={pinned ? undefined : 'row-control'} onClick={onTogglePin}>
        <Pin className={pinned ? 'fill-current text-accent' : 'text-faint'} />
      </IconButton>
    </div>
  )
}

/**
 * Shared by the strip and the bars, so private time looks alike in both. At the usual root size
 * h-5 is 20 px, which with the 2 px offset of a bar fits into a lane of 24.
 */
const busyLook = 'h-5 overflow-hidden whitespace-nowrap rounded-4 bg-slate-100 px-1.5 text-caption text-soft leading-5'

/**
 * These items share the width evenly instead of being placed by time, since they fill the day
 * anyway. Of six items four are shown, followed by +2.
 */
function AllDayStrip({ items, calendarsById, onEventClick }: EventViewProps & { items: TimelineItem[] }) {
  const { mostAllDayItems } = timelineMetrics
  return (
    <div className="flex h-5.5 items-end gap-1 px-1">
      {items.slice(0, mostAllDayItems).map(({ key, ev }) =>
        ev ? (
          <EventChip
            key={key}
            event={ev}
            hint={ev.title}
            className="flex-1"
            style={tinted(eventColor(ev, calendarsById), 'block')}
            onClick={onEventClick}
          />
        ) : (
          <span key={key} {...tooltip('비공개 일정 (종일)')} className={classes('flex-1', busyLook)}>
            바쁨
          </span>
        ),
      )}
      {items.length > mostAllDayItems && <span className="text-caption text-muted leading-5">+{items.length - mostAllDayItems}</span>}
    </div>
  )
}

function describe(event: CalendarEvent, calendarsById: CalendarsById): string {
  // A calendar that is not in the map yields undefined, and the hint then does without its line.
  const calendar = calendarsById.get(event.calendar_id)
  const rule = formatRule(event)
  // Missing or empty parts are dropped before joining, so the hint has no blank lines.
  return [event.title, formatHours(event), event.location, calendar && `· ${calendar.name}`, rule && `↻ ${rule}`].filter(Boolean).join('\n')
}

/**
 * Laid over the grey of private bars only; private items in the strip stay plain.
 */
const hatched = 'bg-[repeating-linear-gradient(135deg,transparent_0_4px,var(--color-slate-200)_4px_5px)]'

function Bar({ event, place, calendarsById, onEventClick }: EventViewProps & { event: CalendarEvent | undefined; place: CSSProperties }) {
  // Private time has to leave here, because the hint and the colour below both need an event.
  if (!event) {
    return (
      <span {...tooltip('비공개 일정 (바쁨)')} className={classes('absolute', busyLook, hatched)} style={place}>
        바쁨
      </span>
    )
  }
  return (
    <EventChip
      event={event}
      hint={describe(event, calendarsById)}
      className="absolute border-l-2 px-1!"
      style={{ ...place, ...tinted(eventColor(event, calendarsById), 'block') }}
      onClick={onEventClick}
    />
  )
}
