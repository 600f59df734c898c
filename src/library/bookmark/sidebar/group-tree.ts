/*
 * Counts bookmarks by filter and by group, and nests the flat list of groups into a tree. The
 * counts are needed first, because the tree adds them up from the lowest groups to the top.
 */
import type { BookmarkGroup, BookmarkRecord } from '../store/records'

/** "untagged" are the bookmarks without a group. */
export type BookmarkSelection = { kind: 'all' | 'pinned' | 'untagged' } | { kind: 'group'; id: string }

interface BookmarkCounts {
  all: number
  pinned: number
  untagged: number
  /** Without those of subgroups. */
  byGroup: Map<string, number>
}

export interface BookmarkTreeNode {
  group: BookmarkGroup
  children: BookmarkTreeNode[]
  /** With those of all groups below. */
  totalCount: number
}

export function bookmarkCounts(bookmarks: readonly BookmarkRecord[]): BookmarkCounts {
  const counts: BookmarkCounts = { all: bookmarks.length, pinned: 0, untagged: 0, byGroup: new Map() }
  for (const { pinned, group_id } of bookmarks) {
    if (pinned) counts.pinned += 1
    // Independent of the pin: a pinned bookmark without a group counts under both pinned and
    // untagged.
    if (group_id) counts.byGroup.set(group_id, (counts.byGroup.get(group_id) ?? 0) + 1)
    else counts.untagged += 1
  }
  return counts
}

/** A group whose parent is missing stands at the top level. */
export function buildGroupTree(groups: readonly BookmarkGroup[], { byGroup }: BookmarkCounts): BookmarkTreeNode[] {
  // Sorted once up front; the filters below keep that order among siblings. Equal sort orders fall
  // back to the name.
  const sorted = groups.toSorted((a, b) => a.sort_order - b.sort_order || a.name.localeCompare(b.name))
  // Null is never among the ids, so a group without a parent also lands at the top level.
  const ids = new Set<string | null>(groups.map(({ id }) => id))
  const toNode = (group: BookmarkGroup): BookmarkTreeNode => {
    const children = sorted.filter(({ parent_id }) => parent_id === group.id).map(toNode)
    // With 2 bookmarks of its own and subgroups totalling 3 and 1, a group shows 6.
    return { group, children, totalCount: children.reduce((sum, child) => sum + child.totalCount, byGroup.get(group.id) ?? 0) }
  }
  return sorted.filter(({ parent_id }) => !ids.has(parent_id)).map(toNode)
}
