/*
 * Holds plugin grants and one SQLite database for each plugin, both in memory, and joins them to
 * the plugin services. A statement is checked first, then the plugin's database is opened if need
 * be, then the statement runs. Services get the same `databaseOf`, so a plugin's service and its
 * page work on the same tables. Forgetting the user empties all of this.
 */
import sqlite, { type Database, type JSValue } from 'node-sqlite3-wasm'
import type { PluginBridge, PluginGrant } from '~/platform/bridge/namespaces/plugins'
import { sqliteBuildOf } from '../../../server/routes/library/bookmarks/switches'
import type { Desktop } from '../../process/desktop'
import { pluginServices, seedPluginDatabase } from './services'

type Parts = Pick<PluginBridge, 'permissions' | 'service'> & { storage: Pick<PluginBridge['storage'], 'sqlExec' | 'sqlQuery' | 'sqlRun'> }

/** A plugin reaches its own database only; these statements open and write files by name. Values are bound, so no word of theirs stands here. */
function refuseFiles(sql: string): void {
  if (/\b(attach|vacuum)\b/i.test(sql)) throw new Error('SQL: ATTACH and VACUUM are not allowed.')
}

/** Each plugin's consent, its database and its service. Its plain values are kept as those of the browser are. */
export function members(desktop: Desktop): Parts {
  const grants = new Map<string, PluginGrant>()
  const databases = new Map<string, Promise<Database>>()

  // Without a file name the database lives in memory and is gone once closed. A failed seed is
  // only logged, so the plugin still gets a database, perhaps without its first data.
  async function openDatabase(pluginId: string): Promise<Database> {
    const database = new sqlite.Database()
    await seedPluginDatabase(desktop, pluginId, database).catch((failure) => desktop.log(`${pluginId}: seed: ${failure}`))
    return database
  }
  // The promise is stored, not the finished database, so two calls at once share one opening and
  // one seed.
  function databaseOf(pluginId: string): Promise<Database> {
    const opening = databases.get(pluginId) ?? openDatabase(pluginId)
    databases.set(pluginId, opening)
    return opening
  }
  // Both checks come before the opening, so a refused statement creates no database. Where the
  // simulated machine's SQLite build lacks FTS5, the error is raised here.
  async function databaseFor(pluginId: string, sql: string): Promise<Database> {
    refuseFiles(sql)
    if (!sqliteBuildOf(desktop.world).hasFts5 && /\bUSING fts5\b/i.test(sql)) throw new Error('no such module: fts5')
    return databaseOf(pluginId)
  }
  // Parameters that were left out arrive as null.
  const bound = (parameters?: unknown[] | null) => (parameters ?? []).map(toSqlValue)

  desktop.onForgetUser(() => {
    grants.clear()
    // A database may still be opening, so it is closed once its promise settles; the map is
    // emptied at once and the next statement starts a new one.
    for (const opening of databases.values()) void opening.then((database) => database.close())
    databases.clear()
    for (const key of desktop.keychain.keys()) if (key.startsWith('plugin:kv:')) desktop.keychain.remove(key)
  })

  return {
    permissions: {
      get: async (pluginId) => grants.get(pluginId) ?? null,
      grant: async (plugin_id, manifest_version, permissions) => {
        const grant = { plugin_id, manifest_version, permissions, granted_at: new Date().toISOString() }
        grants.set(plugin_id, grant)
        return grant
      },
      revoke: async (pluginId) => void grants.delete(pluginId),
      list: async () => [...grants.values()],
    },
    storage: {
      sqlExec: async (pluginId, sql) => (await databaseFor(pluginId, sql)).exec(sql),
      sqlQuery: async (pluginId, sql, parameters) => (await databaseFor(pluginId, sql)).all(sql, bound(parameters)),
      sqlRun: async (pluginId, sql, parameters) => ({
        lastInsertRowid: Number((await databaseFor(pluginId, sql)).run(sql, bound(parameters)).lastInsertRowid),
      }),
    },
    service: pluginServices(desktop, databaseOf),
  }
}

/**
 * Fits a plugin's value to what SQLite can bind. Missing values become NULL, text, numbers and
 * booleans pass unchanged, and objects or arrays are stored as JSON text: `{ a: 1 }` becomes
 * '{"a":1}'.
 */
function toSqlValue(value: unknown): JSValue {
  if (value === null || value === undefined) return null
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? value : JSON.stringify(value)
}
