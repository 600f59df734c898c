/*
 * Keeps the picked colours and the user's palettes in the plugin's own database. Writes go
 * straight to the tables, and lists are read back through the readers below, which give rows their
 * types. Colours are stored in lower case. The history trims itself with each new pick, while
 * palettes grow without a limit set here.
 */
import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { numberOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

/**
 * palette_id is a plain number with no foreign key, so the code itself has to keep colours and
 * palettes together.
 */
const database = createPluginDatabase('color-picker', {
  tables: {
    history: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      hex: 'TEXT NOT NULL',
      source: 'TEXT NOT NULL',
      picked_at: 'INTEGER NOT NULL',
    },
    palettes: { id: 'INTEGER PRIMARY KEY AUTOINCREMENT', name: 'TEXT NOT NULL', created_at: 'INTEGER NOT NULL' },
    palette_colors: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      palette_id: 'INTEGER NOT NULL',
      hex: 'TEXT NOT NULL',
      label: 'TEXT',
      order_idx: 'INTEGER NOT NULL DEFAULT 0',
    },
  },
})

const readColor = recordOf({ id: numberOf, hex: textOf })
/** Of the history or of a palette. */
export type KeptColor = Read<typeof readColor>

const readPalette = recordOf({ id: numberOf, name: '', count: 0 })
export type Palette = Read<typeof readPalette>

const keptPicks = 200

export const ensurePaletteSchema = () => database.ready()

export async function addHistoryColor(hex: string, source: string): Promise<void> {
  await database.insert('history', { hex: hex.toLowerCase(), source, picked_at: Date.now() })
  // Skips the newest 200 picks and deletes the rest. SQLite takes an OFFSET only together with a
  // LIMIT, and -1 stands for no limit. With 201 rows exactly one is deleted.
  await database.run(`DELETE FROM history WHERE id IN (SELECT id FROM history ORDER BY picked_at DESC LIMIT -1 OFFSET ${keptPicks})`)
}

/**
 * Returns 50 picks unless told otherwise; a limit above 200 gains nothing once the history has
 * been trimmed.
 */
export const listHistoryColors = (limit = 50) => database.rows(readColor, 'SELECT * FROM history ORDER BY picked_at DESC LIMIT ?', [limit])

export async function clearHistoryColors(): Promise<void> {
  await database.run('DELETE FROM history')
}

/** Each with the number of its colours. */
export const listPalettes = () =>
  database.rows(
    readPalette,
    `SELECT *, (SELECT COUNT(*) FROM palette_colors WHERE palette_id = palettes.id) AS count
     FROM palettes ORDER BY created_at DESC`,
  )

export async function createPalette(name: string): Promise<number> {
  const { lastInsertRowid } = await database.insert('palettes', { name, created_at: Date.now() })
  return Number(lastInsertRowid)
}

export async function deletePalette(id: number): Promise<void> {
  // The colours go first. If the second step fails, an empty palette is left, which can be deleted
  // again, rather than colours that belong to none.
  await database.run('DELETE FROM palette_colors WHERE palette_id = ?', [id])
  await database.remove('palettes', id)
}

/**
 * The id settles the order where two colours share a position.
 */
export const listPaletteColors = (paletteId: number) =>
  database.rows(readColor, 'SELECT * FROM palette_colors WHERE palette_id = ? ORDER BY order_idx ASC, id ASC', [paletteId])

/** At the end of the palette. */
export async function addColorToPalette(paletteId: number, hex: string): Promise<void> {
  // The position is one above the highest in this palette, or 0 for an empty one, where MAX gives
  // NULL. It is worked out within the insert, so no separate read is needed. Nothing looks for
  // duplicates: the same colour can be added twice.
  await database.run(
    `INSERT INTO palette_colors (palette_id, hex, order_idx)
     VALUES (?, ?, (SELECT COALESCE(MAX(order_idx) + 1, 0) FROM palette_colors WHERE palette_id = ?))`,
    [paletteId, hex.toLowerCase(), paletteId],
  )
}

/**
 * The positions of the remaining colours stay as they are.
 */
export const deletePaletteColor = (id: number) => database.remove('palette_colors', id)
