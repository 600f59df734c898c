import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { defaultProjectId, nowIso } from './records'

/** Each column's name with its SQL definition, in the order of the table. */
export const projectColumns = {
  id: 'TEXT PRIMARY KEY',
  name: 'TEXT NOT NULL',
  description: 'TEXT',
  color: "TEXT NOT NULL DEFAULT 'indigo'",
  publish_channel: 'TEXT',
  archived: 'INTEGER NOT NULL DEFAULT 0',
  created_at: 'TEXT NOT NULL',
  updated_at: 'TEXT NOT NULL',
}

export const itemColumns = {
  id: 'TEXT PRIMARY KEY',
  project_id: `TEXT NOT NULL DEFAULT '${defaultProjectId}'`,
  source: 'TEXT NOT NULL',
  title: 'TEXT NOT NULL',
  description: 'TEXT',
  category: 'TEXT NOT NULL',
  priority: 'TEXT NOT NULL',
  status: 'TEXT NOT NULL',
  progress: 'INTEGER NOT NULL DEFAULT 0',
  effort: 'TEXT',
  dependencies: "TEXT NOT NULL DEFAULT '[]'",
  decisions: "TEXT NOT NULL DEFAULT '[]'",
  updates: "TEXT NOT NULL DEFAULT '[]'",
  pr_links: "TEXT NOT NULL DEFAULT '[]'",
  assigned_to: 'TEXT',
  sort_order: 'INTEGER NOT NULL DEFAULT 0',
  created_at: 'TEXT NOT NULL',
  updated_at: 'TEXT NOT NULL',
  completed_at: 'TEXT',
}

const tables = [
  { label: 'projects', name: 'vision_projects', columns: projectColumns },
  { label: 'items', name: 'vision_items', columns: itemColumns },
]

/** Columns that the first databases lack. Each is tried once, as the marker remembers. */
const migrations = [
  { marker: 'vision.schema.v2_projects', column: 'project_id', label: 'marker' },
  { marker: 'vision.schema.v3_sort_order', column: 'sort_order', label: 'sort_order marker' },
] as const

/** Creates the tables and brings older ones up to date. It never fails: what is missing shows at the first reading. */
export async function ensureVisionSchema({ storage, log }: PluginContext): Promise<void> {
  for (const { label, name, columns } of tables) {
    const definitions = Object.entries(columns).map(([column, type]) => `${column} ${type}`)
    try {
      await storage.sql.exec(`CREATE TABLE IF NOT EXISTS ${name} (${definitions.join(', ')})`)
    } catch (failure) {
      log.error(`vision schema: ${label} table create failed`, errorMessage(failure))
    }
  }
  for (const { marker, column, label } of migrations) {
    try {
      if (await storage.kv.get(marker)) continue
    } catch {
      // Trying again is harmless.
    }
    try {
      await storage.sql.exec(`ALTER TABLE vision_items ADD COLUMN ${column} ${itemColumns[column]}`)
    } catch {
      // A table that was just created has the column.
    }
    try {
      await storage.kv.set(marker, nowIso())
    } catch (failure) {
      log.warn(`vision schema: ${label} set failed`, errorMessage(failure))
    }
  }
}
