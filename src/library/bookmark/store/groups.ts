/*
 * Holds the queries on the groups table; deleting a group also releases whatever refers to it.
 */
import { database } from './database'
import { type BookmarkGroup, readBookmarkGroup } from './records'

export const listBookmarkGroups = () => database.rows(readBookmarkGroup, 'SELECT * FROM bookmark_groups ORDER BY sort_order, name')

export const insertBookmarkGroup = (group: BookmarkGroup) => database.insert('bookmark_groups', group)

export const updateBookmarkGroup = (id: string, changes: Partial<BookmarkGroup>) =>
  database.update('bookmark_groups', id, { ...changes, id: undefined, updated_at: Date.now() })

/** Its subgroups move to the top level, and its own bookmarks lose their group. */
export async function deleteBookmarkGroup(id: string): Promise<void> {
  // References go before the group itself, so stopping halfway leaves an emptier group and not
  // rows that point to a missing one.
  await database.run('UPDATE bookmark_groups SET parent_id = NULL WHERE parent_id = ?', [id])
  await database.run('UPDATE bookmarks SET group_id = NULL, updated_at = ? WHERE group_id = ?', [Date.now(), id])
  await database.remove('bookmark_groups', id)
}
