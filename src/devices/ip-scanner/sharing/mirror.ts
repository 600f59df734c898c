import { endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import type { MyTag, ScannerSession } from '../session/scanner-session'
import { database, findDevice } from '../store/database'
import type { DeviceRow } from '../store/records'
import type { SharedDevice } from './shared-devices'

/** The version as a moment; null for none, or for a text that is no time. */
const momentOf = (version: string | null) => (version && Date.parse(version)) || null

const subscribed = { am_i_subscribed: 1, was_mine: 1 }

/** Whether the user is one of them stays as it was known while their tag can't be read. */
function subscription(subscribers: string[], myTag: MyTag) {
  if (myTag === null) return {}
  return subscribers.includes(myTag) ? subscribed : { am_i_subscribed: 0 }
}

/** What a row says of its entry in the shared store. */
const sharingColumns = ({ last_updated_by, updated_at, subscribers }: Omit<SharedDevice, 'value'>, myTag: MyTag) => ({
  last_updated_by,
  last_updated_at: momentOf(updated_at),
  shared_updated_at: updated_at,
  subscribers: JSON.stringify(subscribers),
  ...subscription(subscribers, myTag),
})

const unsentNoteKey = (ip: string) => `ip-scanner-unsent-note:${ip}`

/** Colleagues don't know the row's note. The user gets it back when a version of theirs takes its place. */
export const keepUnsentNote = (ip: string, note: string): void => writeDraft(unsentNoteKey(ip), note)

/**
 * Takes the colleagues' values over into the device's row. What they don't know of the device stays, and so does what the
 * network has told of it since they were asked for.
 */
export async function applySharedDevice(entry: SharedDevice, myTag: MyTag, askedAt = Number.MAX_SAFE_INTEGER): Promise<void> {
  if (readDraft(unsentNoteKey(entry.value.ip)) === entry.value.note) endDraft(unsentNoteKey(entry.value.ip))
  const now = Date.now()
  const replaced = { note: entry.value.note, monitored: entry.value.monitored, ...sharingColumns(entry, myTag) }
  const kept = { mac: entry.value.mac, hostname: entry.value.hostname, open_ports: entry.value.open_ports }
  const row = { ip: entry.value.ip, first_seen: now, last_seen: now, created_by: entry.created_by, ...kept, ...replaced }
  const columns = Object.keys(row)
  const changes = [
    ...Object.keys(replaced).map((column) => `${column} = excluded.${column}`),
    ...Object.keys(kept).map(
      (column) => `${column} = COALESCE(CASE WHEN last_seen >= ? THEN ${column} END, excluded.${column}, ${column})`,
    ),
    'last_seen = MAX(last_seen, excluded.last_seen)',
    'created_by = COALESCE(created_by, excluded.created_by)',
  ]
  await database.run(
    `INSERT INTO devices (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})
     ON CONFLICT (ip) DO UPDATE SET ${changes.join(', ')}`,
    [...Object.values(row), ...Object.keys(kept).map(() => askedAt)],
  )
  handBackDraft(unsentNoteKey(row.ip), `${row.ip} 메모가 동료의 메모로 바뀌었습니다. 보내지 않은 메모를 복사해 두세요.`)
}

/** After a write of the user's own: the values are the row's already, and whoever writes subscribes. */
export async function storeSharing(ip: string, entry: Omit<SharedDevice, 'value'>): Promise<void> {
  const columns = { ...sharingColumns(entry, null), ...subscribed }
  endDraft(unsentNoteKey(ip))
  await database.run(
    `UPDATE devices SET created_by = COALESCE(created_by, ?), ${Object.keys(columns)
      .map((column) => `${column} = ?`)
      .join(', ')} WHERE ip = ?`,
    [entry.created_by, ...Object.values(columns), ip],
  )
}

export async function storeSubscribers(ip: string, subscribers: string[], myTag: MyTag): Promise<void> {
  const columns = { subscribers, ...subscription(subscribers, myTag) }
  const changes = Object.keys(columns).map((column) => `${column} = ?`)
  await database.run(`UPDATE devices SET ${changes.join(', ')} WHERE ip = ?`, [...Object.values(columns), ip])
}

/** The device has left the shared inventory. What was known of it stays. */
export async function makeLocalAgain(ip: string): Promise<void> {
  await database.run("UPDATE devices SET am_i_subscribed = 0, subscribers = '[]', shared_updated_at = NULL WHERE ip = ?", [ip])
}

/** Whether the row has this version of the entry, or a later one. */
export function isKnownVersion(device: DeviceRow | undefined, { updated_at }: Pick<SharedDevice, 'updated_at'>): boolean {
  const known = momentOf(device?.shared_updated_at ?? null)
  const told = momentOf(updated_at)
  return known !== null && told !== null && told <= known
}

/** Shows a row that was written by other means than a change of the session. */
export async function showStored({ change }: ScannerSession, ip: string): Promise<void> {
  const device = await findDevice(ip)
  if (device) change({ kind: 'stored', device })
}
