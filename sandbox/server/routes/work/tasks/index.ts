/*
 * Serves the tasks between colleagues: counting, searching, reading, creating, changing,
 * commenting and deleting. The records live in the map of `tasksOf`, which is shared per world.
 * Routes for a single task go through `namedTask`, which finds it and checks that the asker is a
 * party; creating, changing and commenting end in `store`, which stamps the time, saves and tells
 * both parties. Deletion bypasses `store` and sends its own event.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { type TaskPatch, type TaskRecord, taskPriorities, taskStatuses } from '~/platform/bridge/tool-records/tasks'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, oneOf, requiredText, textOf, timeOf } from '../../../request-fields'
import { concerns, isActive, tasksOf } from './records'
import { searchTasks } from './search'

const titleOf = (body: Fields) => requiredText(body, 'title', '제목이 필요합니다.').slice(0, 200)

/** The fields of a task that the request names. */
function changesOf(body: Fields): TaskPatch {
  const status = oneOf(taskStatuses, body.status)
  const priority = oneOf(taskPriorities, body.priority)
  const due = timeOf(body.due_at)
  // A field that is not named is left out, not set to undefined, so spreading the result over a
  // task keeps the old value. An unknown status or priority is left out as well. A due date that
  // is named but cannot be read, such as null, clears the old one.
  return {
    ...('title' in body && { title: titleOf(body) }),
    ...('description' in body && { description: textOf(body.description)?.slice(0, 8000) ?? '' }),
    ...(status && { status }),
    ...(priority && { priority }),
    ...('due_at' in body && { due_at: due === undefined ? null : new Date(due).toISOString() }),
  }
}

/** Tasks and requests between colleagues. Only its two parties see and change a task; only its requester deletes it. */
export function routes({ app, world, asker, onGrowth }: Context): void {
  onGrowth(async () => {
    const tasks = await tasksOf(world)
    // Set by id, so a memo with an id already in the map replaces that task instead of doubling
    // it.
    for (const memo of (await import('./seed')).manyMemos(world.now())) tasks.set(memo.id, memo)
  })
  const nowText = () => new Date(world.now()).toISOString()
  const ownTasks = async (tag: string) => [...(await tasksOf(world)).values()].filter((task) => concerns(task, tag))
  // The set keeps somebody who is both requester and assignee from being told twice.
  const tellParties = (task: TaskRecord, event: { type: string; task?: TaskRecord }) =>
    world.push([...new Set([task.requester_tag, task.assignee_tag])], { ...event, task_id: task.id })

  async function namedTask(request: FastifyRequest): Promise<TaskRecord> {
    const task = (await tasksOf(world)).get(String(fieldsOf(request.params).id))
    // A missing task is 404 and somebody else's is 403, so the order matters: `concerns` needs a
    // task to look at.
    if (!task) throw new Refusal(404, '할일을 찾을 수 없습니다.')
    if (!concerns(task, asker(request).tag)) throw new Refusal(403, '담당자와 요청자만 볼 수 있습니다.')
    return task
  }

  async function store(type: string, changed: Omit<TaskRecord, 'updated_at'>): Promise<{ task: TaskRecord }> {
    // The time comes after the spread, so each stored change gets a fresh one. The new object
    // takes the old one's place under the same id, and a Map keeps that place in its order.
    const task = { ...changed, updated_at: nowText() }
    const tasks = await tasksOf(world)
    tasks.set(task.id, task)
    tellParties(task, { type, task })
    return { task }
  }

  app.get('/api/v1/tasks/stats', async (request) => {
    const { tag } = asker(request)
    const active = (await ownTasks(tag)).filter(isActive)
    const assigned = active.filter((task) => task.assignee_tag === tag)
    // Overdue looks at assigned tasks only, and a missing due time counts as infinity.
    return {
      assigned_active: assigned.length,
      requester_active: active.filter((task) => task.requester_tag === tag).length,
      overdue: assigned.filter((task) => (timeOf(task.due_at) ?? Number.POSITIVE_INFINITY) < world.now()).length,
    }
  })

  app.get('/api/v1/tasks', async (request) => {
    const query = fieldsOf(request.query)
    // The search receives only the asker's own tasks, so nothing in the query can widen it to
    // those of others.
    const found = searchTasks(await ownTasks(asker(request).tag), query)
    return { tasks: found.slice(0, limitOf(query.limit, 200)), total: found.length }
  })

  app.get('/api/v1/tasks/:id', namedTask)

  app.post('/api/v1/tasks', async (request) => {
    const { tag } = asker(request)
    const body = fieldsOf(request.body)
    const assignee = textOf(body.assignee_tag) ?? tag
    if (!world.people.has(assignee)) throw new Refusal(404, `${assignee} 님을 찾을 수 없습니다.`)
    return store('task.created', {
      id: randomUUID(),
      title: titleOf(body),
      description: '',
      priority: 'normal',
      due_at: null,
      ...changesOf(body),
      status: 'todo',
      assignee_tag: assignee,
      requester_tag: tag,
      channel_slug: textOf(body.channel_slug) ?? null,
      comments: [],
    })
  })

  // `changesOf` yields neither id nor parties nor comments, so a patch cannot move a task to other
  // people, whatever the body holds.
  app.patch('/api/v1/tasks/:id', async (request) =>
    store('task.updated', { ...(await namedTask(request)), ...changesOf(fieldsOf(request.body)) }),
  )

  app.post('/api/v1/tasks/:id/comments', async (request) => {
    const task = await namedTask(request)
    const comment = {
      actor_tag: asker(request).tag,
      text: requiredText(fieldsOf(request.body), 'text', '댓글 내용이 필요합니다.'),
      at: nowText(),
    }
    // Builds a new list instead of pushing, so the stored record stays untouched until `store`
    // replaces it.
    return store('task.commented', { ...task, comments: [...task.comments, comment] })
  })

  app.delete('/api/v1/tasks/:id', async (request) => {
    const task = await namedTask(request)
    // Stricter than `namedTask`, which lets the assignee through as well.
    if (task.requester_tag !== asker(request).tag) throw new Refusal(403, '요청자만 삭제할 수 있습니다.')
    const tasks = await tasksOf(world)
    tasks.delete(task.id)
    // The parties are read from the record in hand, as the map no longer has it. The event carries
    // only the id.
    tellParties(task, { type: 'task.deleted' })
    return { ok: true }
  })
}
