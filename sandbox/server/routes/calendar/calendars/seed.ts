/*
 * Builds the calendars and events a world starts with. Sketches give days relative to today and
 * people by given name; these become timestamps and tags, pass through newSeries like other
 * events, and then get their answers and creation times. Shared calendars are derived from the
 * current units, with two fixed ones added.
 */
import { colleagueCalled } from '../../../../people/colleagues'
import { currentUnits } from '../../../company/organisation'
import { dayMs, hourMs, seoulMidnight, seoulWeekday } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import type { World } from '../../../world/world'
import { newSeries } from './event-fields'
import type { Attendee, Calendar, Series } from './records'
import { defaultCalendarId } from './rights'
import { type Sketch, sketches } from './sketches'

const tagOf = (given: string) => colleagueCalled(given)?.tag ?? given

function sharedCalendars(world: World): Calendar[] {
  const teams = currentUnits(world).flatMap(({ id, slug, name, color = '#8b5cf6', lead, members }): Calendar[] => {
    // A unit without a lead gives its calendar to its first member; one without members gets no
    // calendar.
    const [owner] = lead ? [lead] : members.keys()
    return owner ? [{ id: `team-${slug}`, name: `${name}팀`, color, type: 'team', visibility: 'private', owner, unitId: id }] : []
  })
  return [
    { id: 'company', name: '전사 일정', color: '#ef4444', type: 'company', visibility: 'public', owner: tagOf('예린') },
    { id: 'sites', name: '현장·출장', color: '#f59e0b', type: 'team', visibility: 'public', owner: tagOf('하린') },
    ...teams,
  ]
}

/** A weekly meeting began on its first weekday, eight weeks ago. */
function firstDayOf({ day = 0, weekdays }: Sketch, now: number): number {
  // On a Thursday (4), weekdays [1, 3, 5] give 1 - 4 - 56 = -59 days: the Monday of this week,
  // eight weeks back.
  const days = weekdays ? Math.min(...weekdays) - seoulWeekday(now) - 56 : day
  return seoulMidnight(now) + days * dayMs
}

function seriesOf(world: World, sketch: Sketch): Series {
  const { by, calendar, hours, days = 1, weekdays, coming = [], asked = [], outside = [], remind, ...fields } = sketch
  const owner = tagOf(by)
  const midnight = firstDayOf(sketch, world.now())
  // The sketch's own fields follow the weekly rule, so a `recurrence` given there replaces it.
  // Hours are fractions, so 9.5 is 9:30, and a whole-day event ends one second before midnight.
  const series = newSeries(world, owner, calendar ?? defaultCalendarId(owner), {
    recurrence: weekdays && { freq: 'WEEKLY', byweekday: weekdays },
    ...fields,
    all_day: !hours,
    start_at: isoTime(midnight + (hours?.[0] ?? 0) * hourMs),
    end_at: isoTime(midnight + (hours ? hours[1] * hourMs : days * dayMs - 1000)),
    attendees: [
      ...[...coming, ...asked].map((given) => ({ user_tag: tagOf(given) })),
      ...outside.map(([display_name, email]) => ({ kind: 'external', display_name, email })),
    ],
    reminders: [{ minutes_before: remind }],
  })
  // Those who accepted were listed first, so the index tells them apart. This depends on the
  // attendees keeping their order.
  const attendees = series.attendees.map(
    (attendee, index): Attendee => (index < coming.length ? { ...attendee, status: 'accepted' } : attendee),
  )
  // Dated three days before the first day or before now, whichever is earlier, so an event still
  // ahead does not seem to have been created in the future.
  return { ...series, attendees, createdAt: Math.min(midnight, world.now()) - 3 * dayMs }
}

/** A test's own small company starts with empty calendars. */
export function seedCalendars(world: World): { calendars: Calendar[]; series: Series[] } {
  // One organiser missing from the world is enough to leave everything empty, shared calendars
  // included.
  if (!sketches.every(({ by }) => world.people.has(tagOf(by)))) return { calendars: [], series: [] }
  return { calendars: sharedCalendars(world), series: sketches.map((sketch) => seriesOf(world, sketch)) }
}
