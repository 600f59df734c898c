import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { numberOf, oneOf, type Read, recordOf, textOf, textOrNull } from '~/platform/bridge/json-fields'

const database = createPluginDatabase('screen-capture', {
  tables: {
    captures: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      file_path: 'TEXT NOT NULL',
      thumb_path: 'TEXT',
      width: 'INTEGER NOT NULL',
      height: 'INTEGER NOT NULL',
      mode: 'TEXT NOT NULL',
      source_label: 'TEXT',
      created_at: 'INTEGER NOT NULL',
    },
  },
})

const captureModes = ['fullscreen', 'display', 'window', 'region'] as const
export type CaptureMode = (typeof captureModes)[number]

const readCapture = recordOf({
  id: numberOf,
  file_path: textOf,
  thumb_path: textOrNull,
  width: 0,
  height: 0,
  mode: oneOf(captureModes),
  source_label: textOrNull,
  created_at: 0,
})
export type CaptureRecord = Read<typeof readCapture>

/** The files of those that are dropped stay on the disk. */
const keptCaptures = 100
const newest = `ORDER BY created_at DESC LIMIT ${keptCaptures}`

export const ensureCaptureSchema = () => database.ready()

export async function insertCapture(capture: Omit<CaptureRecord, 'id' | 'created_at'>): Promise<CaptureRecord> {
  const created_at = Date.now()
  const { lastInsertRowid } = await database.insert('captures', { ...capture, created_at })
  await database.run(`DELETE FROM captures WHERE id NOT IN (SELECT id FROM captures ${newest})`)
  return { ...capture, id: Number(lastInsertRowid), created_at }
}

export const listCaptures = () => database.rows(readCapture, `SELECT * FROM captures ${newest}`)

export const deleteCaptureRow = (id: number) => database.remove('captures', id)
