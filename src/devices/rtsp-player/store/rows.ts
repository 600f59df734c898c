/*
 * Keeps the cameras in a plugin database table and reads them back as records. Both ways of
 * writing share one upsert and differ in what they replace on an existing row: a local save
 * replaces all but the id and creation time, while a synced copy also leaves the login and
 * rtsp_url alone.
 */
import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { type CameraRecord, readCameraRow, type SyncedCamera } from './records'

const database = createPluginDatabase('rtsp-player', {
  tables: {
    cameras: {
      id: 'TEXT PRIMARY KEY',
      name: 'TEXT NOT NULL',
      note: "TEXT DEFAULT ''",
      rtsp_url: 'TEXT',
      created_at: 'INTEGER NOT NULL',
      vendor: 'TEXT',
      location: 'TEXT',
      streams: 'TEXT',
      username: 'TEXT',
      password: 'TEXT',
    },
  },
})

/**
 * The order must match the values bound in writeRow, as the placeholders go by position. The
 * rtsp_url value there is the first stream's address.
 */
const columns = ['id', 'name', 'vendor', 'location', 'note', 'username', 'password', 'streams', 'rtsp_url', 'created_at']
const ownColumns = ['username', 'password', 'rtsp_url']

/**
 * A new id gets all columns, whatever replaced says; the list matters when the id exists. For
 * ['name'] the update reads name = excluded.name, the value this insert brought.
 */
async function writeRow(camera: CameraRecord, replaced: string[]): Promise<void> {
  const { id, name, vendor, location, note, username, password, streams, created_at } = camera
  await database.run(
    `INSERT INTO cameras (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})
      ON CONFLICT (id) DO UPDATE SET ${replaced.map((column) => `${column} = excluded.${column}`).join(', ')}`,
    [id, name, vendor, location, note, username, password, streams, streams[0]?.url ?? '', created_at],
  )
}

/** Newest first. Passwords are as they are stored. */
export const listRows = () => database.rows(readCameraRow, 'SELECT * FROM cameras ORDER BY created_at DESC')

export const findRow = (id: string) => database.row(readCameraRow, 'SELECT * FROM cameras WHERE id = ?', [id])

export const removeRow = (id: string) => database.remove('cameras', id)

const changeable = columns.filter((column) => column !== 'id' && column !== 'created_at')

export const saveRow = (camera: CameraRecord) => writeRow(camera, changeable)

/** Takes over what another device has saved. The login stays this device's own. */
export const adoptRow = (camera: SyncedCamera) =>
  writeRow(
    camera,
    changeable.filter((column) => !ownColumns.includes(column)),
  )
