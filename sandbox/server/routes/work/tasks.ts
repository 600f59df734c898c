/*
 * Keeps tasks between colleagues in a list in memory and offers three routes on it: counts, a
 * filtered list and creation. The list belongs to one call of `routes` and starts empty. New tasks
 * go to its front, so reading it in order gives the newest first. Listing and counting look only
 * at tasks in which the asker is assignee or requester.
 */
import { randomUUID } from 'node:crypto'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { type Fields, fieldsOf, limitOf, oneOf, requiredText, textOf, timeOf } from '../../request-fields'

const activeStatuses = ['todo', 'in_progress']
const priorities = ['low', 'normal', 'high'] as const

interface Task {
  id: string
  title: string
  description: string
  status: string
  priority: (typeof priorities)[number]
  due_at: string | null
  assignee_tag: string
  requester_tag: string
  channel_slug: string | null
  comments: unknown[]
  updated_at: string
}

const concerns = (task: Task, tag: string) => task.assignee_tag === tag || task.requester_tag === tag
const isActive = (task: Task) => activeStatuses.includes(task.status)

function matches(task: Task, query: Fields): boolean {
  const { assignee_tag, requester_tag, statuses } = query
  return (
    (!assignee_tag || task.assignee_tag === assignee_tag) &&
    (!requester_tag || task.requester_tag === requester_tag) &&
    (!textOf(statuses) || String(statuses).split(',').includes(task.status))
  )
}

/** Tasks and requests between colleagues: to create them from a message, and to count them. */
export function routes({ app, world, asker }: Context): void {
  const tasks: Task[] = []

  app.get('/api/v1/tasks/stats', async (request) => {
    const { tag } = asker(request)
    const active = tasks.filter(isActive)
    const assigned = active.filter((task) => task.assignee_tag === tag)
    // A task assigned to oneself counts in both of the first two figures. One without a readable
    // due time is taken as due at infinity, so it is never overdue.
    return {
      assigned_active: assigned.length,
      requester_active: active.filter((task) => task.requester_tag === tag).length,
      overdue: assigned.filter((task) => (timeOf(task.due_at) ?? Number.POSITIVE_INFINITY) < Date.now()).length,
    }
  })

  app.get('/api/v1/tasks', async (request) => {
    const { tag } = asker(request)
    const query = fieldsOf(request.query)
    // `concerns` is joined with the filters, so the query can narrow the asker's own tasks but not
    // reach those of others.
    const found = tasks.filter((task) => concerns(task, tag) && matches(task, query))
    // `total` counts what was found before the cut to the limit.
    return { tasks: found.slice(0, limitOf(query.limit, 200)), total: found.length }
  })

  app.post('/api/v1/tasks', async (request) => {
    const { tag } = asker(request)
    const body = fieldsOf(request.body)
    // Without an assignee the task goes to the asker, who is then both parties.
    const assignee = textOf(body.assignee_tag) ?? tag
    if (!world.people.has(assignee)) throw new Refusal(404, `${assignee} 님을 찾을 수 없습니다.`)
    const task: Task = {
      id: randomUUID(),
      title: requiredText(body, 'title', '제목이 필요합니다.').slice(0, 200),
      description: textOf(body.description) ?? '',
      status: 'todo',
      priority: oneOf(priorities, body.priority) ?? 'normal',
      due_at: textOf(body.due_at) ?? null,
      assignee_tag: assignee,
      requester_tag: tag,
      channel_slug: textOf(body.channel_slug) ?? null,
      comments: [],
      updated_at: new Date().toISOString(),
    }
    tasks.unshift(task)
    // The set drops the second tag when somebody gives themselves a task, so they are told once.
    world.push([...new Set([tag, assignee])], { type: 'task.created', task_id: task.id, task })
    return { task }
  })
}
