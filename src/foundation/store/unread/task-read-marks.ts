import { createLocalSetting } from '~/foundation/storage/local-setting'
import type { Unsubscribe } from '~/platform/bridge/events'
import { jsonOf, mapOf, timeTextOf } from '~/platform/bridge/json-fields'
import type { TaskRecord } from '~/platform/bridge/tool-records/tasks'

/** When each task was last opened on this device, by its id. */
type TaskReadMarks = Record<string, string>

type MarkedTask = Pick<TaskRecord, 'id' | 'updated_at'>

const storageKey = 'parlora.tasks.lastRead'
const stored = createLocalSetting(storageKey, 'parlora:task-read', (text) => text ?? '')
const readMarks = jsonOf(mapOf(timeTextOf))

export const taskReadMarks = (): TaskReadMarks => readMarks(stored.getValue())
export const useTaskReadMarks = (): TaskReadMarks => readMarks(stored.useValue())

/** On the desktop, tasks are read in a window of their own, while their badge is in the main one. */
export function onTaskReadInOtherWindow(listener: () => void): Unsubscribe {
  const onStorage = ({ key }: StorageEvent) => key === storageKey && listener()
  window.addEventListener('storage', onStorage)
  return () => window.removeEventListener('storage', onStorage)
}

/** Whether the task has changed since it was last opened, or never was. */
export function hasNews({ id, updated_at }: MarkedTask, marks: TaskReadMarks): boolean {
  return !(Date.parse(marks[id] ?? '') >= Date.parse(updated_at))
}

/** Answers whether there was anything to mark. The mark is never before the task's change, since this device's clock may be behind. */
export function markTaskRead(task: MarkedTask): boolean {
  const marks = taskReadMarks()
  if (!hasNews(task, marks)) return false
  const readAt = new Date(Math.max(Date.now(), Date.parse(task.updated_at)))
  stored.store(JSON.stringify({ ...marks, [task.id]: readAt.toISOString() }))
  return true
}
