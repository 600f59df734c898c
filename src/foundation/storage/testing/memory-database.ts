import sqlite, { type JSValue } from 'node-sqlite3-wasm'

/** The SQL members of `api.plugin.storage` on a real SQLite in memory. */
export function memoryDatabase() {
  const database = new sqlite.Database()
  return {
    sqlExec: async (_pluginId: string, sql: string) => database.exec(sql),
    sqlQuery: async (_pluginId: string, sql: string, parameters?: JSValue[]) => database.all(sql, parameters),
    sqlRun: async (_pluginId: string, sql: string, parameters?: JSValue[]) => ({
      lastInsertRowid: Number(database.run(sql, parameters).lastInsertRowid),
    }),
  }
}
