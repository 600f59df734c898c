/*
 * Gathers tasks, events, projects, proposals, portal nodes and free items into one list for one
 * person. Each source has a function that turns its records into nodes through `nodeOf`;
 * `timelineFor` joins them, marks the critical path and then filters. The result is built anew on
 * each call and nothing is written back to the sources. The filter narrows what is shown, while
 * who may see a task or event is settled earlier, in the source functions.
 */
import type { GanttNode } from '~/projects/gantt-chart/records'
import type { Person } from '../../../../people/types'
import { projectsOf } from '../../../company/projects'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { type Fields, textOf, textsOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { calendarBookOf } from '../../calendar/calendars/home'
import { concerns, tasksOf } from '../../work/tasks/records'
import { proposalsOf } from '../proposals/home'
import { criticalPathOf } from './findings'
import { nodeOf, planOf } from './plan'
import { connectionsOf } from './portals'

/** What ended longer ago has left the timeline. */
const lookBackMs = 60 * dayMs
/**
 * Limits calendar events only. The look back also applies to completed projects.
 */
const lookAheadMs = 120 * dayMs

const dayOf = (time: string | null) => (time ? seoulDay(Date.parse(time)) : null)
/**
 * Progress is set only for done; otherwise the 0 of `nodeOf` stands, even for active nodes.
 */
const stateOf = (isDone: boolean, hasBegun: boolean) =>
  isDone ? { statusCategory: 'done', progress: 100 } : { statusCategory: hasBegun ? 'active' : 'planned' }

/**
 * Tasks have a due date but no start, so their `start` stays null. Cancelled ones are left out.
 */
async function taskNodes(world: World, { tag }: Person): Promise<GanttNode[]> {
  return [...(await tasksOf(world)).values()]
    .filter((task) => concerns(task, tag) && task.status !== 'cancelled')
    .map(({ id, title, description, status, due_at, assignee_tag }) =>
      nodeOf('task', id, title, {
        end: dayOf(due_at),
        description,
        assignee: nameOf(world, assignee_tag),
        ...stateOf(status === 'done', status === 'in_progress'),
      }),
    )
}

/** Recurring meetings would bury everything else. */
async function eventNodes(world: World, person: Person): Promise<GanttNode[]> {
  const now = world.now()
  const events = (await calendarBookOf(world)).eventsFor(person, now - lookBackMs, now + lookAheadMs)
  return events
    .filter(({ recurring }) => !recurring)
    .map(({ id, title, description, start_at, end_at }) => {
      const [start, end] = [Date.parse(start_at), Date.parse(end_at)]
      // An end is exclusive: a meeting until midnight would otherwise reach into the next day, so
      // one millisecond is taken off. `Math.max` keeps an event of zero length from ending before
      // it starts.
      const dates = { start: seoulDay(start), end: seoulDay(Math.max(start, end - 1)) }
      return nodeOf('calendar', id, title, { ...dates, description: description ?? '', ...stateOf(end <= now, start <= now) })
    })
}

async function projectNodes(world: World): Promise<GanttNode[]> {
  // Compared as text with `completionDate`. Only completed projects age out; an open one stays
  // however old its dates are, and a cancelled one is dropped.
  const earliest = seoulDay(world.now() - lookBackMs)
  return [...(await projectsOf(world)).values()]
    .filter(({ progress, completionDate }) => progress !== '취소' && (progress !== '완료' || completionDate >= earliest))
    .map(({ code, name, client, pm, progress, contractDate, completionDate }) =>
      nodeOf('project', code, name, {
        start: contractDate || null,
        end: completionDate || null,
        description: client,
        assignee: nameOf(world, pm) || null,
        ...stateOf(progress === '완료' || progress === '발행', progress === '진행'),
      }),
    )
}

/**
 * Lost proposals are left out. A lead counts as planned, a won one as done, and the stages between
 * as active.
 */
async function proposalNodes(world: World): Promise<GanttNode[]> {
  return [...(await proposalsOf(world)).values()]
    .filter(({ stage }) => stage !== 'lost')
    .map(({ proposal_code, name, description, stage, owner_name, created_at, expected_close }) =>
      nodeOf('proposal', proposal_code, name, {
        start: dayOf(created_at),
        end: expected_close || null,
        description,
        assignee: owner_name || null,
        ...stateOf(stage === 'won', stage !== 'lead'),
      }),
    )
}

/** The timeline as somebody sees it: tasks and events are their own. A filter comes as a query or as a body. */
export async function timelineFor(world: World, person: Person, filter: Fields = {}) {
  const plan = planOf(world)
  const portals = [...(await connectionsOf(world)).values()].filter(({ record }) => record.enabled)
  const company = await Promise.all([taskNodes(world, person), eventNodes(world, person), projectNodes(world), proposalNodes(world)])
  const all = [...portals.flatMap(({ nodes }) => nodes), ...company.flat(), ...plan.items.values()]
  const links = [...plan.links.values()]
  // Worked out over all nodes before any filter, so that searching or hiding a source does not
  // change which nodes are critical.
  const critical = criticalPathOf(all, links)

  const search = textOf(filter.search)?.trim().toLowerCase() ?? ''
  // A query brings one string, such as `gantt,portal`, a body may bring a list. An empty list
  // means no restriction.
  const sources = textOf(filter.sources)?.split(',') ?? textsOf(filter.sources)
  // The line break between title and assignee keeps a word from matching across the two. Without a
  // search term everything matches.
  const found = all.filter(({ title, assignee }) => `${title}\n${assignee ?? ''}`.toLowerCase().includes(search))
  const counts: Record<string, number> = {}
  // Counted after the search but before the source filter, so hidden sources still report how much
  // they would add.
  for (const { source } of found) counts[source] = (counts[source] ?? 0) + 1

  // Each node is copied, since the originals are the stored ones of the plan and portals and must
  // not take on `criticalPath`.
  const nodes = found
    .filter(({ source }) => sources.length === 0 || sources.includes(source))
    .map((node) => ({ ...node, criticalPath: critical.has(node.id) }))
  // A link stays if either end is shown, so one end may have no node in the answer: with only
  // `portal` chosen, the link from `gantt:install` to the power work remains.
  const ids = new Set(nodes.map(({ id }) => id))
  return {
    nodes,
    links: links.filter((link) => ids.has(link.from_node) || ids.has(link.to_node)),
    meta: { counts, portals: portals.map(({ record: { id, name, color, sync_status } }) => ({ id, name, color, sync_status })) },
  }
}
