import { readDraft } from '~/foundation/drafts/drafts'

/** What is being written for a task outlives its place on the screen under these keys. */
export const taskDraftKeys = (id: string) => ({
  title: `task-title:${id}`,
  description: `task-description:${id}`,
  comment: `task-comment:${id}`,
})

/** Whether the user of the open task is in one of its fields or menus, or has left something there that is neither sent nor saved. */
export function isInHand(id: string): boolean {
  const isInside = document.activeElement?.matches('textarea, input:not([enterkeyhint="search"]), [role^="menu"]')
  return isInside || Object.values(taskDraftKeys(id)).some((key) => readDraft(key) !== undefined)
}
