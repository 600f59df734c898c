import { createSharedTurns } from '~/foundation/async/pacing/in-turn'
import type { PluginContext } from '~/foundation/plugins/context'
import { stored } from '~/foundation/storage/plugin-database'
import type { Fields } from '~/platform/bridge/json-fields'
import { itemColumns, projectColumns } from './schema'

/**
 * Every operation that writes takes its turn here, from its first read to its last write: a change builds on the whole
 * record, so that the user's and the agents' would undo each other, in whichever windows they work. Within a turn only the
 * functions of this file write, since an operation that waited for its own turn would wait for ever.
 */
export const inTurn = createSharedTurns('parlora:vision:writes')

function upsertInto(table: string, columns: object): string {
  const names = Object.keys(columns)
  const changes = names.filter((name) => name !== 'id' && name !== 'created_at').map((name) => `${name} = excluded.${name}`)
  const places = names.map(() => '?')
  return `INSERT INTO ${table} (${names.join(', ')}) VALUES (${places.join(', ')}) ON CONFLICT(id) DO UPDATE SET ${changes.join(', ')}`
}

const upsertItem = upsertInto('vision_items', itemColumns)
const upsertProject = upsertInto('vision_projects', projectColumns)

const cellsOf = (record: Readonly<Fields>, columns: object) => Object.keys(columns).map((name) => stored(record[name]))

/** Writes the whole record. One from a file may lack what the table requires; the database then refuses it. */
export async function writeItem({ storage }: PluginContext, item: Readonly<Fields>): Promise<void> {
  await storage.sql.run(upsertItem, cellsOf({ ...item, sort_order: item.sort_order ?? 0 }, itemColumns))
}

export async function writeProject({ storage }: PluginContext, project: Readonly<Fields>): Promise<void> {
  await storage.sql.run(upsertProject, cellsOf({ ...project, archived: project.archived === true }, projectColumns))
}
