/*
 * Declares the tables for printers, saved templates and print jobs, each column with its SQL type
 * and constraints. Templates and jobs hold their label as JSON in `scene_json`, with its size in
 * columns of its own. `thumbnail_png` may be null, as a template is saved even when its label
 * can't be drawn.
 */
import { createPluginDatabase } from '~/foundation/storage/plugin-database'

/**
 * Besides naming the database, this id addresses the tool's `notify-change` service and the window
 * opened for a print order, so all three depend on the same value.
 */
export const printerPluginId = 'niimbot-printer'

/** The printer tool's tables, which the designer's window writes to as well. */
export const labelDatabase = createPluginDatabase(printerPluginId, {
  tables: {
    printers: {
      /** As the platform names the Bluetooth device. */
      id: 'TEXT PRIMARY KEY',
      name: 'TEXT NOT NULL',
      paired_at: 'INTEGER NOT NULL',
      model: 'TEXT',
      serial: 'TEXT',
      firmware: 'TEXT',
      hardware: 'TEXT',
      label_width_mm: 'INTEGER NOT NULL DEFAULT 12',
      label_height_mm: 'INTEGER NOT NULL DEFAULT 40',
      default_density: 'INTEGER NOT NULL DEFAULT 3',
      default_type: 'INTEGER NOT NULL DEFAULT 1',
      last_used_at: 'INTEGER',
    },
    templates: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      name: 'TEXT NOT NULL',
      width_mm: 'INTEGER NOT NULL',
      height_mm: 'INTEGER NOT NULL',
      scene_json: 'TEXT NOT NULL',
      updated_at: 'INTEGER NOT NULL',
      thumbnail_png: 'TEXT',
    },
    print_jobs: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      scene_json: 'TEXT NOT NULL',
      width_mm: 'INTEGER NOT NULL',
      height_mm: 'INTEGER NOT NULL',
      density: 'INTEGER NOT NULL',
      quantity: 'INTEGER NOT NULL',
      dither_algo: 'TEXT NOT NULL',
      status: 'TEXT NOT NULL',
      started_at: 'INTEGER NOT NULL',
      printer_id: 'TEXT',
      template_id: 'INTEGER',
      thumbnail_png: 'TEXT',
      error_msg: 'TEXT',
      completed_at: 'INTEGER',
    },
  },
})
