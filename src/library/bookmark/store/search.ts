/*
 * Finds bookmarks by typed text, trying the full-text index first and LIKE when that fails or no
 * searchable word is left. Blank text lists everything in scope. Each way puts pinned bookmarks
 * first and keeps to the same scope and limit.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { database } from './database'
import { type BookmarkRecord, type BookmarkScope, decodeBookmarkRow } from './records'

/**
 * The brackets hold the OR together once the condition is joined to others with AND.
 */
const scopeConditions = { mine: '(shared = 0 OR am_i_subscribed = 1)', shared: 'shared = 1' }
const searchedColumns = ['title', 'url', "COALESCE(description, '')", 'tags']
/**
 * SQLite takes a negative LIMIT as none.
 */
const noLimit = -1

export const searchTerms = (text: string): string[] =>
  text
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean)

/**
 * Every word must begin a word of the bookmark. The index splits at each mark, so "node.js" is the words "node js" there.
 * Nothing typed can act as an operator.
 */
function buildBookmarkFtsQuery(text: string): string {
  // Typing "Node.js, react" gives the terms node.js and react, and then the query "node js"*
  // "react"*, where the space between means AND.
  return searchTerms(text)
    .map((term) => term.replace(/[^\p{L}\p{N}_-]/gu, ' ').trim())
    .filter(Boolean)
    .map((term) => `"${term}"*`)
    .join(' ')
}

export async function searchBookmarks(
  { log }: PluginContext,
  typed: string,
  scope?: BookmarkScope,
  limit = noLimit,
): Promise<BookmarkRecord[]> {
  // The 1 is always true, so the AND stays valid without a scope.
  const inScope = scope ? scopeConditions[scope] : '1'
  const select = (condition: string, values: string[]) =>
    database.rows(decodeBookmarkRow, `SELECT * FROM bookmarks WHERE ${condition} ORDER BY pinned DESC, updated_at DESC LIMIT ?`, [
      ...values,
      limit,
    ])

  const text = typed.trim()
  if (!text) return select(inScope, [])

  const query = buildBookmarkFtsQuery(text)
  try {
    // The await is needed for a rejected query to be caught here. A query that runs but finds
    // nothing is final and doesn't go on to LIKE.
    if (query) return await searchFullText(query, inScope, limit)
  } catch (failure) {
    log.warn('FTS5 search failed, falling back to LIKE', failure)
  }
  // Here the text must occur as one piece in a single column, unlike the separate words above.
  const containsText = searchedColumns.map((column) => `LOWER(${column}) LIKE ?`).join(' OR ')
  const patterns = searchedColumns.map(() => `%${text.toLowerCase()}%`)
  return select(`(${containsText}) AND ${inScope}`, patterns)
}

/**
 * A better match has a lower rank in FTS5, so ascending order puts it first.
 */
function searchFullText(query: string, inScope: string, limit: number): Promise<BookmarkRecord[]> {
  return database.rows(
    decodeBookmarkRow,
    `SELECT bookmarks.* FROM bookmarks JOIN bookmarks_fts ON bookmarks_fts.rowid = bookmarks.rowid
     WHERE bookmarks_fts MATCH ? AND ${inScope} ORDER BY pinned DESC, bookmarks_fts.rank, updated_at DESC LIMIT ?`,
    [query, limit],
  )
}
