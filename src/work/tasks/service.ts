import { fieldOf, listOf, mustRead, recordOf } from '~/platform/bridge/json-fields'
import type { TaskFilter } from '~/platform/bridge/namespaces/work'
import { readTask, type TaskPatch } from '~/platform/bridge/tool-records/tasks'

const readPage = recordOf({ tasks: listOf(readTask), total: 0 })
const readChanged = fieldOf('task', readTask)
/** Asked for alone, a task may come as it is or, as after a change, in an envelope. */
const readSingle = (answer: unknown) => readTask(answer) ?? readChanged(answer)

export const listTasks = async (filter: TaskFilter) => mustRead(readPage, await api.tasks.list(filter))
export const getTask = async (id: string) => mustRead(readSingle, await api.tasks.get(id))
export const updateTask = async (id: string, patch: TaskPatch) => mustRead(readChanged, await api.tasks.update(id, patch))
export const addTaskComment = async (id: string, text: string) => mustRead(readChanged, await api.tasks.addComment(id, text))
