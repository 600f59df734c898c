/*
 * Defines the tabs and orders of the task list and turns a choice of them into requests to the
 * server. `filterOf` gives both the list and most of the counts their filter, so a tab's number
 * and its rows follow the same rule. What the server can't do, leaving out own memos and ordering
 * by priority with the newest first, is done here on the rows that come back.
 */
import type { TaskFilter } from '~/platform/bridge/namespaces/work'
import { type TaskRecord, taskPriorities } from '~/platform/bridge/tool-records/tasks'
import { listTasks } from '../service'

/**
 * The keys double as the `TaskTab` type, and with it as the keys of `TaskCounts`, so a new tab has
 * to be counted as well.
 */
export const taskTabs = [
  { key: 'mine', label: '내 할일', tooltip: '내가 담당 (본인 메모 + 받은 요청 모두)' },
  { key: 'received', label: '받은 요청', tooltip: '다른 사용자가 나에게 요청한 것' },
  { key: 'requested', label: '내가 요청', tooltip: '내가 다른 사용자에게 요청한 것' },
  { key: 'done', label: '완료', tooltip: '완료되거나 취소된 할일 — 최근 100건' },
] as const

export const taskSorts = [
  { value: '-updated_at', label: '최신순' },
  { value: 'due_at', label: '마감순' },
  { value: 'priority', label: '우선순위' },
] as const

type TaskTab = (typeof taskTabs)[number]['key']
export type TaskCounts = Record<TaskTab, number>

/** What the user has asked the list to show. */
export interface TaskChoice {
  tab: TaskTab
  sort: (typeof taskSorts)[number]['value']
  search: string
}

function filterOf(tab: TaskTab, me: string): TaskFilter {
  if (tab === 'done') return { statuses: 'done,cancelled', scope: 'mine' }
  // "mine" and "received" send the same filter; they part only when `fromOthers` removes the
  // user's own memos.
  return { [tab === 'requested' ? 'requester_tag' : 'assignee_tag']: me, statuses: 'todo,in_progress', scope: 'all' }
}

/** The server can't leave out the user's own memos. */
const fromOthers = (tasks: TaskRecord[], me: string) => tasks.filter((task) => task.requester_tag !== me)

/**
 * A difference of 0 is falsy, so equal priorities fall through to the date, later first.
 */
const byPriority = (a: TaskRecord, b: TaskRecord) =>
  taskPriorities.indexOf(a.priority) - taskPriorities.indexOf(b.priority) || Date.parse(b.updated_at) - Date.parse(a.updated_at)

/**
 * Has to be generous for "received", where memos use up places before they are filtered out.
 */
const mostActive = 500

export async function loadTaskTab({ tab, sort, search, me }: TaskChoice & { me: string }): Promise<TaskRecord[]> {
  const q = search.trim()
  // A search of spaces only trims to nothing and sends no `q`.
  const { tasks } = await listTasks({ ...filterOf(tab, me), sort, limit: tab === 'done' ? 200 : mostActive, ...(q && { q }) })
  const listed = tab === 'received' ? fromOthers(tasks, me) : tasks
  // `toSorted` makes a new array and leaves the answer as it came.
  return sort === 'priority' ? listed.toSorted(byPriority) : listed
}

export async function loadTaskCounts(me: string): Promise<TaskCounts> {
  // Where `total` is enough, one row is asked for. "received" needs the rows themselves, because
  // its total includes memos.
  const ask = (tab: TaskTab, limit: number) => listTasks({ ...filterOf(tab, me), limit })
  const [mine, received, requested, done] = await Promise.all([
    ask('mine', 1),
    ask('received', mostActive),
    ask('requested', 1),
    // What was cancelled is listed there too, but is nothing achieved.
    listTasks({ status: 'done', scope: 'mine', limit: 1 }),
  ])
  return { mine: mine.total, received: fromOthers(received.tasks, me).length, requested: requested.total, done: done.total }
}
