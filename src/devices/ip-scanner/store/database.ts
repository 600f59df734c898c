/*
 * Keeps the scanner's devices and its past scans in SQLite, and turns stored rows into typed
 * records through the readers of the records module. A sighting creates a device's row or
 * refreshes it, while the narrower updates need the row to be there already.
 */
import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { type OpenPort, readDeviceRow, readScanRecord, type ScannedHost } from './records'

/**
 * The primary key on ip is what the ON CONFLICT (ip) clauses rely on. The column was_mine outlives
 * am_i_subscribed, which is how a withdrawn device is told from one that was never subscribed to.
 */
export const database = createPluginDatabase('ip-scanner', {
  tables: {
    devices: {
      ip: 'TEXT PRIMARY KEY',
      mac: 'TEXT',
      hostname: 'TEXT',
      note: "TEXT DEFAULT ''",
      monitored: 'INTEGER DEFAULT 0',
      open_ports: 'TEXT',
      first_seen: 'INTEGER NOT NULL DEFAULT 0',
      last_seen: 'INTEGER NOT NULL DEFAULT 0',
      created_by: 'TEXT',
      last_updated_by: 'TEXT',
      last_updated_at: 'INTEGER',
      shared_updated_at: 'TEXT',
      subscribers: 'TEXT',
      am_i_subscribed: 'INTEGER DEFAULT 0',
      was_mine: 'INTEGER DEFAULT 0',
    },
    scans: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      prefix: 'TEXT NOT NULL',
      started_at: 'INTEGER NOT NULL',
      completed_at: 'INTEGER NOT NULL',
      host_count: 'INTEGER NOT NULL',
      raw: 'TEXT NOT NULL',
    },
  },
})

export const listDevices = () => database.rows(readDeviceRow, 'SELECT * FROM devices')
export const findDevice = (ip: string) => database.row(readDeviceRow, 'SELECT * FROM devices WHERE ip = ?', [ip])

/** Newest first. */
export const listScans = () => database.rows(readScanRecord, 'SELECT * FROM scans ORDER BY started_at DESC')

/** Nothing that the host did not tell is lost, and the note stays. */
export async function recordSighting({ ip, mac, hostname }: Pick<ScannedHost, 'ip' | 'mac' | 'hostname'>, now: number): Promise<void> {
  // A new row gets the same time as first and last sighting; later ones move only last_seen. A
  // stored hostname "nas" survives a sighting without a hostname.
  await database.run(
    `INSERT INTO devices (ip, mac, hostname, note, monitored, first_seen, last_seen) VALUES (?, ?, ?, '', 0, ?, ?)
     ON CONFLICT (ip) DO UPDATE SET mac = COALESCE(excluded.mac, mac), hostname = COALESCE(excluded.hostname, hostname),
       last_seen = excluded.last_seen`,
    [ip, mac, hostname, now, now],
  )
}

/** Nothing happens for an address that has no row, as with the two below. */
export async function storeHostname(ip: string, hostname: string): Promise<void> {
  await database.run('UPDATE devices SET hostname = ? WHERE ip = ?', [hostname, ip])
}

export async function storePorts(ip: string, ports: OpenPort[]): Promise<void> {
  await database.run('UPDATE devices SET open_ports = ? WHERE ip = ?', [ports, ip])
}

export async function storeNote(ip: string, note: string): Promise<void> {
  // Leaves shared_updated_at alone: the next push names that version, so the store can refuse a
  // note written over a colleague's newer one.
  await database.run('UPDATE devices SET note = ? WHERE ip = ?', [note, ip])
}
