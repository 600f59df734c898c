/*
 * Narrows a list of tasks by the fields of a query, then sorts what is left. A filter whose field
 * is absent lets every task pass, and the latest update decides whenever the asked order ties or
 * is unknown.
 */
import { type TaskRecord, taskPriorities } from '~/platform/bridge/tool-records/tasks'
import { type Fields, textOf, timeOf } from '../../../request-fields'

type Order = (a: TaskRecord, b: TaskRecord) => number

/**
 * A task without a usable due time sorts behind the dated ones, and two such tasks subtract to 0,
 * which leaves them to latestFirst.
 */
const dueOf = (task: TaskRecord) => timeOf(task.due_at) ?? Number.MAX_SAFE_INTEGER
const latestFirst: Order = (a, b) => b.updated_at.localeCompare(a.updated_at)
const orders = new Map<unknown, Order>([
  ['due_at', (a, b) => dueOf(a) - dueOf(b)],
  ['priority', (a, b) => taskPriorities.indexOf(a.priority) - taskPriorities.indexOf(b.priority)],
])

/** The tasks that a list's query asks for, in its order. */
export function searchTasks(tasks: TaskRecord[], query: Fields): TaskRecord[] {
  const statuses = textOf(query.statuses ?? query.status)?.split(',')
  const sought = textOf(query.q)?.toLowerCase() ?? ''
  const order = orders.get(query.sort)
  return tasks
    .filter((task) => !query.assignee_tag || task.assignee_tag === query.assignee_tag)
    .filter((task) => !query.requester_tag || task.requester_tag === query.requester_tag)
    .filter((task) => !statuses || statuses.includes(task.status))
    .filter((task) => `${task.title}\n${task.description}`.toLowerCase().includes(sought))
    .sort((a, b) => order?.(a, b) || latestFirst(a, b))
}
