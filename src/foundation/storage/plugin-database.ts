import { onUserChange } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { listOf, type Reader } from '~/platform/bridge/json-fields'
import { pluginSql } from './plugin-storage'

/** Each column's name with its SQL definition. One added in a later release must be nullable or have a default. */
type Columns = Record<string, string>

/** A boolean is kept as 1 or 0, a list or record as JSON: `booleanOf` and `jsonOf` read them back. */
type Value = string | number | boolean | object | null | undefined

/** Of a record only the table's own columns are written, and of those only the ones that are not `undefined`. */
type Row<Table> = { [Column in keyof Table]?: Value }

/** As the database keeps it. */
export function stored(value: unknown): unknown {
  if (typeof value === 'boolean') return Number(value)
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : (value ?? null)
}

async function ensureTable(pluginId: string, table: string, columns: Columns): Promise<void> {
  const sql = pluginSql(pluginId)
  const definitions = Object.entries(columns).map(([name, type]) => ({ name, text: `"${name}" ${type}` }))
  await sql.exec(`CREATE TABLE IF NOT EXISTS ${table} (${definitions.map(({ text }) => text).join(', ')})`)
  const present = (await sql.query(`PRAGMA table_info(${table})`)).map(({ name }) => name)
  for (const { name, text } of definitions.filter(({ name }) => !present.includes(name))) {
    try {
      await sql.exec(`ALTER TABLE ${table} ADD COLUMN ${text}`)
    } catch (failure) {
      // A duplicate means that another window was quicker. Otherwise the old rows can at least be read.
      if (!errorMessage(failure).includes('duplicate column')) console.warn(`[${pluginId}] ALTER ${table} ADD ${name} 실패`, failure)
    }
  }
}

/**
 * A plugin's database on the desktop host, for the top of a module; it needs no context. The first call creates the
 * tables and adds the columns that an older database lacks.
 *
 *   const db = createPluginDatabase('bookmark', { tables: { groups: { id: 'TEXT PRIMARY KEY', name: 'TEXT NOT NULL' } } })
 *   const listGroups = () => db.rows(readGroup, 'SELECT * FROM groups ORDER BY name')
 *   const saveGroup = (group: Group) => db.upsert('groups', group)
 */
export function createPluginDatabase<Tables extends Record<string, Columns>>(pluginId: string, { tables }: { tables: Tables }) {
  type Name = keyof Tables & string
  const sql = pluginSql(pluginId)
  let preparation: Promise<void> | undefined
  // A host may keep a database for each user.
  onUserChange(() => {
    preparation = undefined
  })

  async function prepare(): Promise<void> {
    for (const [table, columns] of Object.entries(tables)) await ensureTable(pluginId, table, columns)
  }

  function ready(): Promise<void> {
    preparation ??= prepare().catch((failure) => {
      preparation = undefined
      throw failure
    })
    return preparation
  }

  /** The rows that can be read. */
  async function rows<T>(read: Reader<T>, query: string, parameters: Value[] = []): Promise<T[]> {
    await ready()
    return listOf(read)(await sql.query(query, parameters.map(stored)))
  }

  async function run(statement: string, parameters: Value[] = []): Promise<{ lastInsertRowid?: number }> {
    await ready()
    return sql.run(statement, parameters.map(stored))
  }

  /** The names come from the schema, never from the record, which may be an imported one. */
  function cells(table: Name, row: Row<Columns>) {
    const given = Object.keys(tables[table] ?? {}).filter((name) => row[name] !== undefined)
    return { names: given.map((name) => `"${name}"`), values: given.map((name) => row[name]) }
  }

  const insertion = (table: Name, names: string[]) =>
    `INSERT INTO ${table} (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`

  return {
    ready,
    rows,
    run,
    row: async <T>(read: Reader<T>, query: string, parameters?: Value[]): Promise<T | undefined> =>
      (await rows(read, query, parameters))[0],

    insert<Table extends Name>(table: Table, row: Row<Tables[Table]>) {
      const { names, values } = cells(table, row)
      return run(insertion(table, names), values)
    },

    /** Inserts the row, or changes the given columns of the one with the same key. */
    async upsert<Table extends Name>(table: Table, row: Row<Tables[Table]>): Promise<void> {
      const { names, values } = cells(table, row)
      await run(
        `${insertion(table, names)} ON CONFLICT DO UPDATE SET ${names.map((name) => `${name} = excluded.${name}`).join(', ')}`,
        values,
      )
    },

    /** For a table with a column `id`, as is `remove`. */
    async update<Table extends Name>(table: Table, id: string | number, patch: Row<Tables[Table]>): Promise<void> {
      const { names, values } = cells(table, patch)
      if (names.length) await run(`UPDATE ${table} SET ${names.map((name) => `${name} = ?`).join(', ')} WHERE id = ?`, [...values, id])
    },

    async remove(table: Name, id: string | number): Promise<void> {
      await run(`DELETE FROM ${table} WHERE id = ?`, [id])
    },
  }
}
