import { useState, useSyncExternalStore } from 'react'
import { readDraft, subscribeToDrafts } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import type { TaskRecord } from '~/platform/bridge/tool-records/tasks'

/** What is being written for a task outlives its place on the screen under these keys. */
export const taskDraftKeys = (id: string) => ({
  title: `task-title:${id}`,
  description: `task-description:${id}`,
  comment: `task-comment:${id}`,
})

/**
 * The selected task. One that leaves the list, finished or filtered out, stays until its comment is sent or emptied, and its
 * title and description are saved or left as they were.
 */
export function useSelectedTask(listed: readonly TaskRecord[] | undefined) {
  const [id, select] = useState<string>()
  /** As it last stood in the list. */
  const [held, hold] = useState<TaskRecord>()
  const drafts = taskDraftKeys(id ?? '')
  const hasComment = useDraft(drafts.comment, '')[0].trim() !== ''
  const isEditing = useSyncExternalStore(subscribeToDrafts, () =>
    [drafts.title, drafts.description].some((key) => readDraft(key) !== undefined),
  )
  const found = listed?.find((task) => task.id === id)
  if (found && found !== held) hold(found)
  const selected = found ?? ((hasComment || isEditing) && held?.id === id ? held : undefined)
  if (listed && id && !selected) select(undefined)
  return { selected, select, hold }
}
