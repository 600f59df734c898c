/*
 * Puts together the status board of one day as one viewer may see it. boardOfDay asks boardEntry
 * for every member at once, then sorts and counts the entries and adds the ace, the rest day and
 * the project figures. An entry takes the first source that applies: departure, what the member
 * wrote, what tasks and meetings show, or nothing. The viewer is passed down to dayFacts because
 * the events shown depend on them, so a board built for one person does not fit another.
 */
import type { BoardCounts, ProjectsSummary, StatusBoardDay, StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import type { Person } from '../../../../people/types'
import { leaveLabel, leaveOn } from '../../../company/leave'
import { currentUnits, organisationOf, personnelFileOf, unitsLedBy, unitsOf } from '../../../company/organisation'
import { projectsOf } from '../../../company/projects'
import { isAdministrator } from '../../../company/rights'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { aceOfDay } from './aces'
import { dayFacts } from './day-facts'
import { entryKey, startOf } from './days'
import { boardMembers, writtenOf } from './records'
import { restDayOf } from './rest-day'

const statusOrder = ['posted', 'auto', 'missing']
const dueSoonDays = 30

const timeText = (time: number) => new Date(time).toISOString()

/** Who has left is still shown with their last team. */
export function departmentOf(world: World, tag: string) {
  // Current units come first. Failing those, the first unit that still lists the tag is taken, and
  // the result is undefined if none does.
  return unitsOf(world, tag)[0] ?? [...organisationOf(world).units.values()].find((unit) => unit.members.has(tag))
}

export async function boardEntry(world: World, { tag, departed }: Person, day: string, viewer: Person): Promise<StatusBoardEntry> {
  const department = departmentOf(world, tag)
  // The later returns all spread over this, so an entry counts as missing until something better
  // is found.
  const blank: StatusBoardEntry = {
    user_tag: tag,
    display_name: nameOf(world, tag),
    department: department?.name ?? null,
    department_slug: department?.slug ?? null,
    is_lead: unitsLedBy(world, tag).length > 0,
    status: 'missing',
    source: 'manual',
    today: '',
    upcoming: '',
    blockers: '',
    updated_at: null,
    leave: null,
    important_events: [],
  }
  // Leaves early, without leave, tasks or written text. The status stays missing, which is why
  // countsOf has to set these entries apart by employment.
  if (departed) {
    const { departedAt } = personnelFileOf(world, tag)
    return { ...blank, employment: 'departed', departed_at: departedAt === undefined ? undefined : timeText(departedAt) }
  }

  const leave = (await leaveOn(world, day)).get(tag)
  const { done, planned, important } = await dayFacts(world, tag, day, viewer)
  const entry = { ...blank, leave: leave ? { label: leaveLabel(leave) } : null, important_events: important }
  const written = (await writtenOf(world)).get(entryKey(tag, day))
  // Written text wins over the facts from tasks, but leave and important events are kept beside
  // it.
  if (written) {
    const { today, upcoming, blockers, source, updatedAt } = written
    return { ...entry, status: 'posted', today, upcoming, blockers, source, updated_at: timeText(updatedAt) }
  }
  // A whole day off is not filled from tasks; a half day still is. Planned work alone does not
  // make an entry auto either: something must be done.
  const isAway = leave && !leave.halfDay
  return isAway || done.length === 0 ? entry : { ...entry, status: 'auto', today: done.join('\n'), upcoming: planned.join('\n') }
}

/**
 * Posted, auto and missing add up to the total, which leaves out the departed: ten entries with
 * one departed give a total of 9. Those on leave are counted a second time, since they also have a
 * status.
 */
function countsOf(entries: StatusBoardEntry[]): BoardCounts {
  const employed = entries.filter((entry) => entry.employment !== 'departed')
  const withStatus = (status: string) => employed.filter((entry) => entry.status === status).length
  return {
    total: employed.length,
    posted: withStatus('posted'),
    auto: withStatus('auto'),
    missing: withStatus('missing'),
    on_leave: employed.filter((entry) => entry.leave).length,
    departed: entries.length - employed.length,
  }
}

/** The projects of the day's year. */
export async function projectsOn(world: World, day: string) {
  const year = Number(day.slice(0, 4))
  const all = [...(await projectsOf(world)).values()].filter((project) => project.year === year)
  const active = all.filter((project) => project.progress === '진행')
  // Dates are compared as text, which works while both are written year first. Both ends count:
  // for 2026-03-12 the range runs up to and including 2026-04-11.
  const horizon = seoulDay(startOf(day) + dueSoonDays * dayMs)
  return { year, all, active, dueSoon: active.filter(({ completionDate }) => completionDate >= day && completionDate <= horizon) }
}

async function projectsSummary(world: World, day: string): Promise<ProjectsSummary> {
  const { year, all, active, dueSoon } = await projectsOn(world, day)
  const by_progress = [...new Set(all.map((project) => project.progress))]
    .map((value) => ({ value, count: all.filter((project) => project.progress === value).length }))
    .sort((a, b) => b.count - a.count)
  return { year, total: all.length, active: active.length, by_progress, attention: { due_soon: dueSoon.length } }
}

export async function boardOfDay(world: World, day: string, viewer: Person): Promise<StatusBoardDay> {
  // The results keep the order of the members however long each takes, and the stable sort below
  // keeps that order within a status.
  const entries = await Promise.all(boardMembers(world).map((member) => boardEntry(world, member, day, viewer)))
  return {
    updates: entries.sort((a, b) => statusOrder.indexOf(a.status) - statusOrder.indexOf(b.status)),
    departments: currentUnits(world)
      .filter((unit) => entries.some((entry) => entry.department_slug === unit.slug))
      .map(({ slug, name }) => ({ slug, name })),
    counts: countsOf(entries),
    worker_of_day: await aceOfDay(world, day),
    rest_day: restDayOf(world, day),
    projects_summary: await projectsSummary(world, day),
    can_manage: isAdministrator(world, viewer.tag),
  }
}
