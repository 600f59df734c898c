import { type Load, useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { createWindowSignal } from '~/foundation/window/window-signal'

const entriesChanged = createWindowSignal<{ list: string }>('project-entries-changed')

/** The `AuthoredEntry`s of a project or proposal. Its `update`, for after a save, also reaches the user's other windows. */
export function useEntries<Entry>(kind: 'notes' | 'activities', code: string, fetch: (code: string) => Promise<Entry[]>): Load<Entry[]> {
  const load = useLoad(code, fetch)
  const list = `${kind} ${code}`
  useSubscription(entriesChanged.listen, (told) => told.list === list && load.refresh())
  return {
    ...load,
    update(change) {
      load.update(change)
      entriesChanged.send({ list })
    },
  }
}
