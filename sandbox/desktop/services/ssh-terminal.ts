/*
 * Creates the hosts table and fills it with one row per saved server. The credentials are sealed
 * first, so the rows hold only what sealCredential returns. Hosts and ports come from
 * savedServers, which the past commands use as well, so a saved server and its recorded commands
 * agree on both.
 */
import type { Database } from 'node-sqlite3-wasm'
import { hourMs } from '~/foundation/dates/durations'
import { sshKeyOf, sshPassphrase, sshPassword, sshUser } from '../../server/ssh-servers/home'
import { sealCredential } from '../process/credentials'
import type { Desktop } from '../process/desktop'
import { savedServers } from '../ssh/past-commands'

/** Three servers that somebody has saved: with a password, with a key, and without any credential. */
export async function seedDatabase(desktop: Desktop, database: Database): Promise<void> {
  const { privateKey } = await sshKeyOf(desktop.world)
  const password = sealCredential(desktop, { method: 'password', password: sshPassword })
  const key = sealCredential(desktop, { method: 'key', privateKey, passphrase: sshPassphrase })
  const now = desktop.world.now()
  // There is no IF NOT EXISTS, so a second run on the same database throws here.
  database.exec(`CREATE TABLE hosts (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, host TEXT NOT NULL,
    port INTEGER NOT NULL DEFAULT 22, user TEXT NOT NULL, credential_entry_id TEXT, encrypted_credential TEXT,
    auth_method TEXT NOT NULL DEFAULT 'password', favorite INTEGER DEFAULT 0, last_connected_at INTEGER,
    created_at INTEGER NOT NULL, updated_at INTEGER NOT NULL)`)
  // The last number is the time of the last connection. It equals the age of the newest past
  // command on that server: 3, 27 and 26 hours.
  const saved = [
    ['빌드 서버', savedServers.build, password, 'password', 1, now - 3 * hourMs],
    ['파일 서버', savedServers.files, key, 'key', 0, now - 27 * hourMs],
    ['테스트 DB', savedServers.database, null, 'password', 0, now - 26 * hourMs],
  ] as const
  // The row was created 400 hours ago, before the oldest past command at 170 hours, and was last
  // updated when it last connected.
  for (const [name, { host, port }, credential, method, favorite, connectedAt] of saved) {
    database.run(
      `INSERT INTO hosts (name, host, port, user, encrypted_credential, auth_method, favorite, last_connected_at, created_at, updated_at)
        VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      [name, host, port, sshUser, credential, method, favorite, connectedAt, now - 400 * hourMs, connectedAt],
    )
  }
}
