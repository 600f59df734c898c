/*
 * Keeps the cards in a local SQLite table, with at most one row for each `shared_key`.
 * `ensureSchema` has to run first, since the other functions take the table for granted. A write
 * looks for the key and then updates or inserts; as these are separate steps, `upsertCard` repeats
 * the write when another one came between them.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { listOf } from '~/platform/bridge/json-fields'
import { type BusinessCard, type CardRecord, readCard } from './card'

type Context = Pick<PluginContext, 'storage'>
type Column = keyof CardRecord

const createTable = `CREATE TABLE IF NOT EXISTS cards (
  id INTEGER PRIMARY KEY AUTOINCREMENT, shared_key TEXT UNIQUE,
  image_url TEXT NOT NULL, image_width INTEGER, image_height INTEGER, original_image_url TEXT,
  name TEXT, name_en TEXT, title TEXT, company TEXT, department TEXT,
  phone TEXT, mobile TEXT, email TEXT, url TEXT, address TEXT, raw_ocr_text TEXT, notes TEXT,
  created_by TEXT, created_at INTEGER NOT NULL, updated_at INTEGER NOT NULL
)`

/**
 * Names, placeholders and values are all mapped from one list, which keeps their positions in
 * step. The key and the two times are not in it, because `writeRow` adds them itself.
 */
const writtenColumns: Column[] = [
  'image_url',
  'image_width',
  'image_height',
  'original_image_url',
  'name',
  'name_en',
  'title',
  'company',
  'department',
  'phone',
  'mobile',
  'email',
  'url',
  'address',
  'raw_ocr_text',
  'notes',
  'created_by',
]
const firstReleaseColumns = writtenColumns.filter((column) => column !== 'original_image_url')

export async function ensureSchema({ storage: { sql } }: Context): Promise<void> {
  await sql.exec(createTable)
  try {
    // `CREATE TABLE IF NOT EXISTS` leaves an existing table as it is, so the column is added
    // separately. On a table that has it already SQLite refuses, and that one failure is expected.
    await sql.exec('ALTER TABLE cards ADD COLUMN original_image_url TEXT')
  } catch (failure) {
    if (!/duplicate column|already exists/i.test(errorMessage(failure))) throw failure
  }
}

async function writeRow({ storage: { sql } }: Context, record: CardRecord, columns: Column[], now: number): Promise<number> {
  const key = record.shared_key
  const values = columns.map((column) => record[column])
  // A record without a key is inserted each time; the UNIQUE column allows several nulls.
  const [row] = key ? await sql.query('SELECT id FROM cards WHERE shared_key = ? LIMIT 1', [key]) : []
  if (row) {
    const assignments = columns.map((column) => `${column}=?`).join(', ')
    // `created_at` is left out, so an update keeps the time of the first insertion.
    await sql.run(`UPDATE cards SET ${assignments}, updated_at=? WHERE shared_key=?`, [...values, now, key])
    return Number(row.id)
  }
  const names = ['shared_key', ...columns, 'created_at', 'updated_at']
  const insertion = `INSERT INTO cards (${names.join(',')}) VALUES (${names.map(() => '?').join(',')})`
  const { lastInsertRowid } = await sql.run(insertion, [key, ...values, now, now])
  return Number(lastInsertRowid ?? 0)
}

/** SQLite words it one way for an update and another for an insertion. */
const lacksOriginalColumn = /(no such column|no column named).*original_image_url/is

/** Writes the row with the record's key, and answers with its id. */
export async function upsertCard(context: Context, record: CardRecord): Promise<number> {
  const now = Date.now()
  try {
    // The `await` matters: without it a rejection would pass by the `catch` below.
    return await writeRow(context, record, writtenColumns, now)
  } catch (failure) {
    const message = errorMessage(failure)
    // The second try leaves out the photo's address, so the other fields are saved even though the
    // column is missing.
    if (lacksOriginalColumn.test(message)) return writeRow(context, record, firstReleaseColumns, now)
    // A save and its own change event both found no row, and the other one inserted it first.
    if (/UNIQUE constraint/i.test(message)) return writeRow(context, record, writtenColumns, now)
    throw failure
  }
}

export async function listCards({ storage: { sql } }: Context): Promise<BusinessCard[]> {
  return listOf(readCard)(await sql.query('SELECT * FROM cards ORDER BY updated_at DESC'))
}

export async function deleteCardByKey({ storage: { sql } }: Context, key: string): Promise<void> {
  await sql.run('DELETE FROM cards WHERE shared_key = ?', [key])
}

export async function deleteCardById({ storage: { sql } }: Context, id: number): Promise<void> {
  await sql.run('DELETE FROM cards WHERE id = ?', [id])
}
