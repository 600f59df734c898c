import type { Person } from '../../../../people/types'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import type { World } from '../../../world/world'
import { calendarBookOf } from '../../calendar/calendars/home'
import { isActive, tasksOf } from '../tasks/records'
import { startOf } from './days'

const daysAhead = 7

/** The titles of the tasks that somebody moved on that day, and of those that fall due in the week after it. */
export async function taskFacts(world: World, tag: string, day: string) {
  const tasks = [...(await tasksOf(world)).values()].filter((task) => task.assignee_tag === tag)
  const isMoved = ({ status, updated_at }: (typeof tasks)[number]) =>
    (status === 'done' || status === 'in_progress') && seoulDay(Date.parse(updated_at)) === day
  const isDueSoon = (due: number) => due >= startOf(day) && due < startOf(day) + daysAhead * dayMs
  return {
    done: tasks.filter(isMoved).map(({ title }) => title),
    planned: tasks.filter((task) => isActive(task) && !isMoved(task) && isDueSoon(Date.parse(task.due_at ?? ''))).map(({ title }) => title),
  }
}

/** What tasks and calendar say of a member's day. Events that the viewer may not see stay out. */
export async function dayFacts(world: World, tag: string, day: string, viewer: Person) {
  const { done, planned } = await taskFacts(world, tag, day)
  const { events } = (await calendarBookOf(world)).timelineOf(tag, viewer, startOf(day), startOf(day) + daysAhead * dayMs)
  const meetings = events.filter((event) => !event.all_day && event.occurrence_date === day)
  return {
    done: [...done, ...meetings.map(({ title }) => title)],
    planned,
    /** Whole days, and single meetings of several people. */
    important: events
      .filter((event) => event.all_day || (!event.recurring && event.attendees.length > 1))
      .sort((a, b) => a.start_at.localeCompare(b.start_at))
      .map(({ title, occurrence_date, all_day }) => ({ title, date: occurrence_date, all_day })),
  }
}
