/*
 * Holds the state behind the task view: the list for the current choice, the counts and the open
 * task. Server events and reloads by hand go through one debounced call that fetches list and
 * counts together. An event about the open task is also applied at once through `replace`, ahead
 * of that fetch. Whenever the selection changes, an effect marks the task read.
 */
import { useEffect, useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import type { PluginContext } from '~/foundation/plugins/context'
import { useAppStore } from '~/foundation/store/app-store'
import { markTaskRead } from '~/foundation/store/unread/task-read-marks'
import { errorMessage } from '~/platform/bridge/errors'
import { readTask, type TaskRecord } from '~/platform/bridge/tool-records/tasks'
import { loadTaskCounts, loadTaskTab, type TaskChoice } from './list/task-tabs'
import { isInHand, taskDraftKeys } from './task-in-hand'

/**
 * Events closer together than this lead to a single reload.
 */
const eventsSettleMs = 250

/** The answer to a change may come after the event of a later one. */
const isOlder = (task: TaskRecord, held: TaskRecord) => Date.parse(task.updated_at) < Date.parse(held.updated_at)

/** The listed tasks, the tabs' counts and the selection, kept current by the server's events. */
export function useTasks(me: string, choice: TaskChoice, log: PluginContext['log']) {
  const [selected, select] = useState<TaskRecord>()
  // A null key stands for no load, as long as the user isn't known.
  const tasks = useLoad(me ? { ...choice, me } : null, loadTaskTab, {
    keepPrevious: true,
    // The selection is swapped for the fresh copy from the list, so the open task shows what was
    // just loaded.
    onLoaded(listed) {
      // One that leaves the list, finished or filtered out, closes under nobody who is writing in it.
      if (selected) select(listed.find(({ id }) => id === selected.id) ?? (isInHand(selected.id) ? selected : undefined))
    },
    onFailure: (failure) => log.warn('tasks: load failed', errorMessage(failure)),
  })
  // The loader doesn't use `tab`; it is in the key so that changing tabs counts again. The search
  // is left out, so typing doesn't.
  const counts = useLoad(me ? { me, tab: choice.tab } : null, () => loadTaskCounts(me), { keepPrevious: true })
  // Puts a changed task into the list and the selection, each compared with the copy it holds. An
  // older answer is ignored, while one with an equal time is taken.
  const replace = (changed: TaskRecord) => {
    const newest = (task: TaskRecord) => (task.id === changed.id && !isOlder(changed, task) ? changed : task)
    tasks.update((listed) => listed.map(newest))
    select((task) => task && newest(task))
  }

  const reloadSoon = useDebouncedCall(async () => void (await Promise.all([tasks.reload(), counts.refresh()])), eventsSettleMs)
  // Goes without the wait, but through the same debounced call, so a pending reload isn't run a
  // second time.
  useSubscription(api.onWelcome, reloadSoon.now)
  useSubscription(api.onTaskEvent, (event) => {
    reloadSoon()
    // Comes before the check of the selection, because drafts may be left for a task that isn't
    // open.
    if (event.type === 'task.deleted' && event.task_id) {
      for (const key of Object.values(taskDraftKeys(event.task_id))) handBackDraft(key)
    }
    if (event.task_id !== selected?.id) return
    // An event may carry no readable task; the reload then brings the change.
    const changed = readTask(event.task)
    if (changed) replace(changed)
    if (event.type === 'task.deleted') select(undefined)
  })

  useEffect(() => {
    // The unread count is refreshed only when marking changed something.
    if (selected && markTaskRead(selected)) void useAppStore.getState().refreshTasksUnreadCount()
  }, [selected])

  return { tasks: { ...tasks, reload: reloadSoon.now }, counts: counts.data, selected, select, replace }
}
