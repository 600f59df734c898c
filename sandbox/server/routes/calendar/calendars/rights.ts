/*
 * Decides who may see, write in and manage a calendar, and whom an event occupies. The rights
 * build on one another: managing includes writing, and in a team calendar seeing is enough to
 * write. Membership is looked up in the organisation at the time of asking, so a change of team
 * takes effect without touching the calendar.
 */
import type { Person } from '../../../../people/types'
import { organisationOf } from '../../../company/organisation'
import { isAdministrator } from '../../../company/rights'
import type { World } from '../../../world/world'
import type { Calendar, Series } from './records'

export const defaultCalendarId = (tag: string) => `default-${tag}`

export function seesCalendar(world: World, calendar: Calendar, person: Person): boolean {
  if (calendar.owner === person.tag) return true
  // A public calendar is decided here alone, so a guest does not see it even as a member of its
  // unit.
  if (calendar.visibility === 'public') return person.kind === 'internal'
  return (
    organisationOf(world)
      .units.get(calendar.unitId ?? '')
      ?.members.has(person.tag) ?? false
  )
}

/** May delete the calendar, and change anybody's events in it. */
export function managesCalendar(world: World, calendar: Calendar, person: Person): boolean {
  return calendar.owner === person.tag || (calendar.visibility === 'public' && isAdministrator(world, person.tag))
}

export function writesInCalendar(world: World, calendar: Calendar, person: Person): boolean {
  return managesCalendar(world, calendar, person) || (calendar.type === 'team' && seesCalendar(world, calendar, person))
}

export const isInvited = (series: Series, tag: string) => series.attendees.some((attendee) => attendee.user_tag === tag)

/** Whose time the event takes: its owner's and that of the invited colleagues, unless they declined. */
export function participantsOf({ owner, attendees }: Series): string[] {
  const declined = attendees.filter(({ status }) => status === 'declined').map((attendee) => attendee.user_tag)
  // Attendees from outside have no tag and drop out. The set keeps an owner who is also listed as
  // an attendee from appearing twice.
  const tags = new Set([owner, ...attendees.flatMap((attendee) => attendee.user_tag ?? [])])
  return [...tags].filter((tag) => !declined.includes(tag))
}
