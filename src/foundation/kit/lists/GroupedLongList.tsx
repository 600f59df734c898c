import type { ReactNode } from 'react'
import { GroupedVirtuoso } from 'react-virtuoso'
import { scrollerRing } from './LongList'

interface GroupedLongListProps<Group, Item> {
  groups: readonly Group[]
  itemsOf(group: Group): readonly Item[]
  /** Stays at the top while the group's rows scroll, so it needs a background of its own. */
  header(group: Group): ReactNode
  /** One row, as in a `LongList`. */
  children(item: Item): ReactNode
  /** Accessible name. */
  label: string
}

const overscan = 300

/** A `LongList` whose rows stand in groups under headers. */
export function GroupedLongList<Group, Item>({ groups, itemsOf, header, children, label }: GroupedLongListProps<Group, Item>) {
  const items = groups.flatMap(itemsOf)
  // For one render after the list has shrunk, the library still asks for rows that are gone.
  return (
    <GroupedVirtuoso
      role="group"
      aria-label={label}
      className={scrollerRing}
      groupCounts={groups.map((group) => itemsOf(group).length)}
      groupContent={(index) => groups[index] !== undefined && header(groups[index])}
      itemContent={(index) => items[index] !== undefined && children(items[index])}
      increaseViewportBy={overscan}
    />
  )
}
