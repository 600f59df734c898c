/*
 * Small marks that the rows and chips of events are put together from: colours, the repeat sign
 * and short facts with an icon. They hold no state and draw what their props give them; the
 * attendee's label also looks up a name.
 */
import { MapPin, Repeat, User, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { useDisplayName } from '~/foundation/people/names'
import type { CalendarEvent } from '~/platform/bridge/tool-records/calendar'
import { isRecurring } from '../recurrence/summary'

export function ColorDot({ color, size = 8 }: { color: string; size?: number }) {
  // Hidden from screen readers, as the colour has no text to read out.
  return <span aria-hidden="true" className="shrink-0 rounded-full" style={{ backgroundColor: color, width: size, height: size }} />
}

/** Runs down the left of a list's row. */
export function ColorBar({ color }: { color: string }) {
  return <span aria-hidden="true" className="my-0.5 w-0.75 shrink-0 self-stretch rounded-full" style={{ backgroundColor: color }} />
}

/** Nothing for an event that doesn't repeat. */
export function RepeatMark({ event, size = 10 }: { event: CalendarEvent; size?: number }) {
  return isRecurring(event.recurrence) && <Repeat role="img" aria-label="반복" size={size} className="opacity-70" />
}

/** One short fact on the second line of a row. */
export function Fact({ icon, children }: { icon?: ReactNode; children: ReactNode }) {
  // `min-w-0` lets the fact shrink below the width of its text; without it a long place would not
  // be truncated.
  return (
    <span className="flex min-w-0 items-center gap-1 *:[svg]:size-3 *:[svg]:text-faint">
      {icon}
      <span className="truncate">{children}</span>
    </span>
  )
}

/**
 * The count is compared with 0 because React would draw a bare `0` as text.
 */
export function PlaceAndPeople({ event: { location, attendees } }: { event: CalendarEvent }) {
  return (
    <>
      {location && <Fact icon={<MapPin />}>{location}</Fact>}
      {attendees.length > 0 && <Fact icon={<Users role="img" aria-label="참석자" />}>{attendees.length}</Fact>}
    </>
  )
}

/**
 * A component of its own, so that a row can leave it out without calling the hook conditionally.
 */
export function AttendeeTagLabel({ tag }: { tag: string }) {
  const name = useDisplayName(tag, tag)
  return <Fact icon={<User />}>{name}</Fact>
}
