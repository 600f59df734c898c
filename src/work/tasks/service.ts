import { makeOnce } from '~/foundation/edits/make-once'
import { useAppStore } from '~/foundation/store/app-store'
import { fieldOf, listOf, mustRead, recordOf } from '~/platform/bridge/json-fields'
import type { TaskFilter } from '~/platform/bridge/namespaces/work'
import { readTask, type TaskPatch, type TaskRecord } from '~/platform/bridge/tool-records/tasks'

const readPage = recordOf({ tasks: listOf(readTask), total: 0 })
const readChanged = fieldOf('task', readTask)

export const listTasks = async (filter: TaskFilter) => mustRead(readPage, await api.tasks.list(filter))
export const updateTask = async (id: string, patch: TaskPatch) => mustRead(readChanged, await api.tasks.update(id, patch))

async function findComment(id: string, text: string, since: number): Promise<TaskRecord | undefined> {
  const me = useAppStore.getState().settings?.user_tag
  const task = readChanged(await api.tasks.get(id))
  return task?.comments.some((comment) => comment.actor_tag === me && comment.text === text && Date.parse(comment.at) >= since)
    ? task
    : undefined
}

/** Adds a comment once, also when the answer to a first try was lost: nobody can take one back. */
export const addTaskComment = (id: string, text: string) =>
  makeOnce(
    `task-comment:${id}:tried`,
    text,
    async () => mustRead(readChanged, await api.tasks.addComment(id, text)),
    (since) => findComment(id, text, since),
  )
