/*
 * Chooses and orders the bookmarks that a list shows, and names the current selection for its
 * heading.
 */
import type { BookmarkSelection } from '../sidebar/group-tree'
import type { GroupsById } from '../store/group-paths'
import type { BookmarkRecord } from '../store/records'

export type BookmarkSort = 'recent' | 'title' | 'visits'

const titles = new Intl.Collator(undefined, { sensitivity: 'base' })

/**
 * Equal visit counts fall back to the latest update: of two bookmarks with 3 visits, the one
 * updated at 200 comes before the one at 100.
 */
const orders: Record<BookmarkSort, (a: BookmarkRecord, b: BookmarkRecord) => number> = {
  recent: (a, b) => b.updated_at - a.updated_at,
  title: (a, b) => titles.compare(a.title, b.title),
  visits: (a, b) => b.visit_count - a.visit_count || b.updated_at - a.updated_at,
}

/** A group lists its own bookmarks only, though its count includes those of its subgroups. */
function isSelected({ pinned, group_id }: BookmarkRecord, selection: BookmarkSelection): boolean {
  if (selection.kind === 'group') return group_id === selection.id
  if (selection.kind === 'pinned') return pinned === 1
  // Two kinds are left here: 'all' takes every record, and 'untagged' takes those without a group,
  // whatever their tags.
  return selection.kind === 'all' || !group_id
}

/**
 * Pinned bookmarks come first in every order, and the chosen comparison decides only between
 * equals. filter makes a new array, so sorting leaves the caller's untouched.
 */
export function arrangeBookmarks(bookmarks: readonly BookmarkRecord[], selection: BookmarkSelection, sort: BookmarkSort): BookmarkRecord[] {
  return bookmarks.filter((bookmark) => isSelected(bookmark, selection)).sort((a, b) => b.pinned - a.pinned || orders[sort](a, b))
}

export function bookmarkFilterTitle(selection: BookmarkSelection, groups: GroupsById): string {
  if (selection.kind === 'group') return groups.get(selection.id)?.name ?? '그룹'
  return { all: '모든 북마크', pinned: '고정 북마크', untagged: '미분류' }[selection.kind]
}
