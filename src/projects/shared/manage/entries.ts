import { type Load, useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { createWindowSignal } from '~/foundation/window/window-signal'

export interface TextEdit {
  /** The text as it was when its user began to change it. */
  opened: string
  text: string
}

export interface Entries<Entry> extends Load<Entry[]> {
  /** Before an entry is saved: whether another device has given it another text since. That one is shown then. */
  isOvertaken(id: string, edit: TextEdit): Promise<boolean>
}

const entriesChanged = createWindowSignal<{ list: string }>('project-entries-changed')

/** The `AuthoredEntry`s of a project or proposal. Its `update`, for after a save, also reaches the user's other windows. */
export function useEntries<Entry extends { id: string; body: string }>(
  kind: 'notes' | 'activities',
  code: string,
  fetch: (code: string) => Promise<Entry[]>,
): Entries<Entry> {
  const load = useLoad(code, fetch)
  const list = `${kind} ${code}`
  useSubscription(entriesChanged.listen, (told) => told.list === list && load.refresh())
  return {
    ...load,
    async isOvertaken(id, { opened, text }) {
      const newest = await fetch(code)
      const theirs = newest.find((entry) => entry.id === id)?.body ?? opened
      if (theirs === opened || theirs === text) return false
      load.setData(newest)
      return true
    },
    update(change) {
      load.update(change)
      entriesChanged.send({ list })
    },
  }
}
