/*
 * Defines the create form's fields and turns them into the request for a new task.
 */
import { momentFromField } from '~/foundation/dates/local-days'
import type { NewTask } from '~/platform/bridge/namespaces/work'
import type { TaskPriority } from '~/platform/bridge/tool-records/tasks'

export interface TaskForm {
  title: string
  description: string
  /**
   * Undefined means the task is for the user.
   */
  assignee: string | undefined
  priority: TaskPriority
  /** Local time, as the field holds it; empty for none. */
  due: string
  /** A slug; empty for none. */
  channel: string
}

export const emptyTaskForm: TaskForm = { title: '', description: '', assignee: undefined, priority: 'normal', due: '', channel: '' }

export function newTaskOf({ title, description, assignee, priority, due, channel }: TaskForm): NewTask {
  // Spreading an empty string or undefined adds nothing, so a blank description or absent assignee
  // leaves its key out altogether. An empty channel is sent as null instead.
  return {
    title: title.trim(),
    ...(description.trim() && { description: description.trim() }),
    ...(assignee && { assignee_tag: assignee }),
    priority,
    due_at: momentFromField(due),
    channel_slug: channel || null,
    parent_message_id: null,
  }
}
