import { makeOnce } from '~/foundation/edits/make-once'
import { useAppStore } from '~/foundation/store/app-store'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import type { NewTask } from '~/platform/bridge/namespaces/work'
import { readTask } from '~/platform/bridge/tool-records/tasks'

const readTasks = fieldOf('tasks', listOf(readTask))

const sameTime = (one: string | null, other: string | null) => (one && Date.parse(one)) === (other && Date.parse(other))

async function findTask({ title, description = '', assignee_tag, due_at = null, channel_slug = null }: NewTask, since: number) {
  const me = useAppStore.getState().settings?.user_tag ?? ''
  const newest = await api.tasks.list({ requester_tag: me, statuses: 'todo,in_progress', scope: 'all', sort: '-updated_at', limit: 50 })
  return readTasks(newest)?.find(
    (task) =>
      Date.parse(task.updated_at) >= since &&
      task.title === title &&
      task.description === description &&
      task.assignee_tag === (assignee_tag ?? me) &&
      task.channel_slug === channel_slug &&
      sameTime(task.due_at, due_at),
  )
}

/** Creates a task once, also when the answer to a first try was lost. */
export async function createTask(task: NewTask): Promise<void> {
  await makeOnce<NewTask, unknown>(
    'new-task:tried',
    task,
    (wanted) => api.tasks.create(wanted),
    (since) => findTask(task, since),
  )
}
