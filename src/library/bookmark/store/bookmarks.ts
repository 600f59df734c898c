/*
 * Holds the queries on the bookmarks table, whose full rows are all read through
 * decodeBookmarkRow.
 */
import { fieldOf, textOf } from '~/platform/bridge/json-fields'
import { database } from './database'
import { type BookmarkRecord, decodeBookmarkRow } from './records'

export const listBookmarks = () => database.rows(decodeBookmarkRow, 'SELECT * FROM bookmarks ORDER BY pinned DESC, updated_at DESC')

export const listUrlHashes = () => database.rows(fieldOf('url_hash', textOf), 'SELECT url_hash FROM bookmarks')

export const findBookmark = (id: string) => database.row(decodeBookmarkRow, 'SELECT * FROM bookmarks WHERE id = ?', [id])

/**
 * The table doesn't force hashes to be unique, so this takes one match of possibly several.
 */
export async function findBookmarkByUrlHash(hash: string): Promise<BookmarkRecord | null> {
  return (await database.row(decodeBookmarkRow, 'SELECT * FROM bookmarks WHERE url_hash = ? LIMIT 1', [hash])) ?? null
}

export const insertBookmark = (bookmark: BookmarkRecord) => database.insert('bookmarks', bookmark)

/**
 * Overrides any id among the changes, and stamps the current time over a given updated_at. The row
 * thereby moves up among the recent ones; a change that must not do so calls database.update
 * directly.
 */
export const updateBookmark = (id: string, changes: Partial<BookmarkRecord>) =>
  database.update('bookmarks', id, { ...changes, id: undefined, updated_at: Date.now() })

export const deleteBookmark = (id: string) => database.remove('bookmarks', id)

/**
 * The increment happens inside SQL, so no earlier read can go stale.
 */
export async function recordBookmarkVisit(id: string): Promise<void> {
  const now = Date.now()
  await database.run('UPDATE bookmarks SET visit_count = visit_count + 1, last_visited_at = ?, updated_at = ? WHERE id = ?', [now, now, id])
}
