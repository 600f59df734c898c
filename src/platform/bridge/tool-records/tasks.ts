import { idOf, listOf, oneOf, orElse, type Read, recordOf, textOf, textOrNull, timeOrNull, timeTextOf } from '../json-fields'

/** In the order of the status menu. */
export const taskStatuses = ['todo', 'in_progress', 'done', 'cancelled'] as const
/** The most urgent first. */
export const taskPriorities = ['high', 'normal', 'low'] as const

const readComment = recordOf({ actor_tag: '', text: textOf, at: '' })

/** A personal memo when requester and assignee are the same person, else a request to a colleague. */
export const readTask = recordOf({
  id: idOf,
  title: '',
  description: '',
  status: oneOf(taskStatuses),
  priority: orElse(oneOf(taskPriorities), 'normal'),
  due_at: timeOrNull,
  assignee_tag: '',
  requester_tag: '',
  channel_slug: textOrNull,
  comments: listOf(readComment),
  updated_at: timeTextOf,
})

export type TaskRecord = Read<typeof readTask>
export type TaskComment = Read<typeof readComment>
export type TaskStatus = TaskRecord['status']
export type TaskPriority = TaskRecord['priority']
export type TaskPatch = Partial<Pick<TaskRecord, 'title' | 'description' | 'status' | 'priority' | 'due_at'>>
