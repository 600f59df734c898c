import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { listOf, mapOf, numberOf, numberOrNull, optional, type Read, recordOf, textOf, textOrNull } from '~/platform/bridge/json-fields'

const readAttributes = mapOf((value: unknown) => value ?? undefined)

export const readServiceRecord = recordOf({
  /** Its full name, which no other service has: "Office Printer._ipp._tcp.local". */
  name: textOf,
  /** "_ipp._tcp" */
  type: '',
  host: optional(textOf),
  port: optional(numberOf),
  ipv4: optional(textOf),
  txt: optional((value) => (value ? readAttributes(value) : undefined)),
})
/** A service as the host has just heard of it. */
export type MdnsServiceRecord = Read<typeof readServiceRecord>

const database = createPluginDatabase('mdns-browser', {
  tables: {
    services: {
      name: 'TEXT PRIMARY KEY',
      type: 'TEXT',
      host: 'TEXT',
      port: 'INTEGER',
      ipv4: 'TEXT',
      txt: 'TEXT',
      note: "TEXT DEFAULT ''",
      first_seen: 'INTEGER NOT NULL DEFAULT 0',
      last_seen: 'INTEGER NOT NULL DEFAULT 0',
    },
  },
})

const readServiceRow = recordOf({
  name: textOf,
  type: '',
  host: textOrNull,
  port: numberOrNull,
  ipv4: textOrNull,
  note: '',
})
/** A service that was ever heard of, with the user's note. */
export type MdnsService = Read<typeof readServiceRow>

export const listServices = () => database.rows(readServiceRow, 'SELECT * FROM services ORDER BY type, name')

/** What a service leaves out this time stays as it was known. */
async function storeSighting({ name, type, host, port, ipv4, txt }: MdnsServiceRecord, now: number): Promise<void> {
  await database.run(
    `INSERT INTO services (name, type, host, port, ipv4, txt, note, first_seen, last_seen) VALUES (?, ?, ?, ?, ?, ?, '', ?, ?)
     ON CONFLICT (name) DO UPDATE SET type = excluded.type, host = COALESCE(excluded.host, host), port = COALESCE(excluded.port, port),
       ipv4 = COALESCE(excluded.ipv4, ipv4), txt = COALESCE(excluded.txt, txt), last_seen = excluded.last_seen`,
    [name, type, host, port, ipv4, txt, now, now],
  )
}

const searchMs = 4000

/** Listens for a while, and remembers what it has heard. */
export async function searchServices(): Promise<void> {
  const found = listOf(readServiceRecord)(await api.plugin.service('mdns-browser', 'discover', { duration_ms: searchMs }))
  const now = Date.now()
  for (const service of found) await storeSighting(service, now)
}

/** Also for a service that was heard during a search, and is not stored yet. */
export async function saveServiceNote({ name, type, host, port, ipv4 }: MdnsService, txt: object | undefined, note: string): Promise<void> {
  const now = Date.now()
  await database.run(
    `INSERT INTO services (name, type, host, port, ipv4, txt, note, first_seen, last_seen) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)
     ON CONFLICT (name) DO UPDATE SET note = excluded.note`,
    [name, type, host, port, ipv4, txt, note, now, now],
  )
}
