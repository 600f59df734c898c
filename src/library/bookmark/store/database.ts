/*
 * Declares the tables for bookmarks and groups, and adds a full-text index that triggers keep in
 * step with the bookmarks. ensureBookmarkSchema creates the tables first, because the triggers are
 * attached to them. Where the index can't be made, searching falls back to LIKE.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { createPluginDatabase } from '~/foundation/storage/plugin-database'

export const database = createPluginDatabase('bookmark', {
  tables: {
    bookmarks: {
      id: 'TEXT PRIMARY KEY',
      url: 'TEXT NOT NULL',
      url_hash: 'TEXT NOT NULL',
      title: "TEXT NOT NULL DEFAULT ''",
      description: 'TEXT',
      favicon_url: 'TEXT',
      group_id: 'TEXT',
      tags: "TEXT NOT NULL DEFAULT '[]'",
      pinned: 'INTEGER NOT NULL DEFAULT 0',
      visit_count: 'INTEGER NOT NULL DEFAULT 0',
      last_visited_at: 'INTEGER',
      created_at: 'INTEGER NOT NULL',
      updated_at: 'INTEGER NOT NULL',
      shared_key: 'TEXT',
      shared: 'INTEGER NOT NULL DEFAULT 0',
      created_by: 'TEXT',
      last_updated_by: 'TEXT',
      shared_updated_at: 'TEXT',
      subscribers: "TEXT NOT NULL DEFAULT '[]'",
      am_i_subscribed: 'INTEGER NOT NULL DEFAULT 0',
      was_mine: 'INTEGER NOT NULL DEFAULT 0',
    },
    bookmark_groups: {
      id: 'TEXT PRIMARY KEY',
      name: 'TEXT NOT NULL',
      color: 'TEXT',
      icon: 'TEXT',
      parent_id: 'TEXT',
      sort_order: 'INTEGER NOT NULL DEFAULT 0',
      created_at: 'INTEGER NOT NULL',
      updated_at: 'INTEGER NOT NULL',
    },
  },
})

/**
 * Index rows share the rowid of their bookmark, which is what the search joins on; the bookmark's
 * own id is text and can't serve there.
 */
const intoIndex = 'INSERT INTO bookmarks_fts (rowid, title, url, description, tags)'
/**
 * In a trigger, new is the row after the change and old the one before. An update removes the old
 * index row and then adds the new one.
 */
const indexNewRow = `${intoIndex} VALUES (new.rowid, new.title, new.url, COALESCE(new.description, ''), new.tags);`
const forgetOldRow = 'DELETE FROM bookmarks_fts WHERE rowid = old.rowid;'

/**
 * The order counts: the table, then its triggers, then the rows not indexed yet. Running it all
 * again changes nothing that is already in place.
 */
const fullTextIndex = [
  "CREATE VIRTUAL TABLE IF NOT EXISTS bookmarks_fts USING fts5(title, url, description, tags, tokenize = 'unicode61 remove_diacritics 2')",
  `CREATE TRIGGER IF NOT EXISTS bookmarks_ai AFTER INSERT ON bookmarks BEGIN ${indexNewRow} END`,
  `CREATE TRIGGER IF NOT EXISTS bookmarks_ad AFTER DELETE ON bookmarks BEGIN ${forgetOldRow} END`,
  `CREATE TRIGGER IF NOT EXISTS bookmarks_au AFTER UPDATE ON bookmarks BEGIN ${forgetOldRow} ${indexNewRow} END`,
  // Rows from a time when the host had no FTS5.
  `${intoIndex} SELECT rowid, title, url, COALESCE(description, ''), tags FROM bookmarks WHERE rowid NOT IN (SELECT rowid FROM bookmarks_fts)`,
]

/** The tables must stand; the full-text index is only tried, since not every host's SQLite has it. */
export async function ensureBookmarkSchema({ storage, log }: PluginContext): Promise<void> {
  // Outside the try, so a failure here reaches the caller.
  await database.ready()
  try {
    // The first failure ends the loop. Without the index table no trigger is created, which would
    // otherwise make every write to bookmarks fail.
    for (const statement of fullTextIndex) await storage.sql.exec(statement)
  } catch (failure) {
    log.warn('FTS5 unavailable — falling back to LIKE search', failure)
  }
}
