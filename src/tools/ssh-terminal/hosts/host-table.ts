import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { numberOf, numberOrNull, oneOf, orElse, type Read, recordOf, textOrNull } from '~/platform/bridge/json-fields'

const readHost = recordOf({
  id: numberOf,
  name: '',
  host: '',
  port: 22,
  user: '',
  /** An entry of the password vault. */
  credential_entry_id: textOrNull,
  /** Sealed by the desktop host. */
  encrypted_credential: textOrNull,
  auth_method: orElse(oneOf(['password', 'key']), 'password'),
  /** Above 0 for a favourite. */
  favorite: 0,
  /** Milliseconds since the epoch. */
  last_connected_at: numberOrNull,
})
export type SshHostRecord = Read<typeof readHost>

export type SshLogin = Pick<SshHostRecord, 'encrypted_credential' | 'auth_method'>
type NewSshHost = SshLogin & Pick<SshHostRecord, 'name' | 'host' | 'port' | 'user'>
export type SshHostChange = Partial<NewSshHost & Pick<SshHostRecord, 'favorite'>>

const db = createPluginDatabase('ssh-terminal', {
  tables: {
    hosts: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      name: 'TEXT NOT NULL',
      host: 'TEXT NOT NULL',
      port: 'INTEGER NOT NULL DEFAULT 22',
      user: 'TEXT NOT NULL',
      credential_entry_id: 'TEXT',
      encrypted_credential: 'TEXT',
      auth_method: "TEXT NOT NULL DEFAULT 'password'",
      favorite: 'INTEGER DEFAULT 0',
      last_connected_at: 'INTEGER',
      created_at: 'INTEGER NOT NULL',
      updated_at: 'INTEGER NOT NULL',
    },
  },
})

/** Favourites first, then those connected last. */
export const listSshHosts = (): Promise<SshHostRecord[]> =>
  db.rows(readHost, 'SELECT * FROM hosts ORDER BY favorite DESC, last_connected_at DESC, name ASC')

/** Answers with the new row's id. */
export async function insertSshHost(host: NewSshHost): Promise<number> {
  const now = Date.now()
  const { lastInsertRowid } = await db.insert('hosts', { ...host, favorite: 0, created_at: now, updated_at: now })
  return Number(lastInsertRowid)
}

/**
 * Takes what has changed alone. With another host a stored password goes, lest it be handed to a server it was not typed for. A
 * key stays: it may lie nowhere else, and no server ever gets it.
 */
export async function updateSshHost(id: number, change: SshHostChange): Promise<void> {
  if (Object.keys(change).length === 0) return
  if ('host' in change) await db.run("UPDATE hosts SET encrypted_credential = NULL WHERE id = ? AND auth_method = 'password'", [id])
  await db.update('hosts', id, { ...change, updated_at: Date.now() })
}

export const deleteSshHost = (id: number): Promise<void> => db.remove('hosts', id)

export async function markSshHostConnected(id: number): Promise<void> {
  const now = Date.now()
  await db.update('hosts', id, { last_connected_at: now, updated_at: now })
}
