import type { ReactNode } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'

interface LoadedListProps<Item> {
  load: Load<Item[]>
  /** Stands in place of a list without entries. */
  empty: ReactNode
  children(items: Item[]): ReactNode
}

/** The list of a tab, or what stands for it. */
export function LoadedList<Item>({ load, empty, children }: LoadedListProps<Item>) {
  return <Loaded load={load}>{(items) => (items.length > 0 ? children(items) : empty)}</Loaded>
}
