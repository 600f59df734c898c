import { createPluginDatabase } from '~/foundation/storage/plugin-database'
import { jsonOf, listOf, numberOf, oneOf, orElse, type Read, recordOf, textOf, textOrNull } from '~/platform/bridge/json-fields'

/** The calls that this device took part in. */
const database = createPluginDatabase('voice-call', {
  tables: {
    call_history: {
      call_id: 'TEXT PRIMARY KEY',
      peer_tag: 'TEXT NOT NULL',
      direction: 'TEXT NOT NULL',
      end_reason: 'TEXT NOT NULL',
      duration_sec: 'INTEGER NOT NULL',
      initiated_at: 'TEXT NOT NULL',
      ended_at: 'TEXT NOT NULL',
      avg_rtt_ms: 'INTEGER',
      packet_loss_pct: 'REAL',
      avg_bitrate_kbps: 'INTEGER',
      channel_slug: 'TEXT',
      peer_display_name: 'TEXT',
      audio_url: 'TEXT',
      transcript_id: 'TEXT',
    },
    /** Everybody who was there, where the history names the first alone. Calls from before it have no row. */
    call_peers: { call_id: 'TEXT PRIMARY KEY', peers: 'TEXT NOT NULL' },
  },
})

const readPeer = recordOf({ user_tag: textOf, display_name: '' })
export type CallPeer = Read<typeof readPeer>

const readCallHistoryEntry = recordOf({
  call_id: textOf,
  /** The call's own id when it reached nobody. */
  peer_tag: '',
  peer_display_name: textOrNull,
  direction: orElse(oneOf(['incoming', 'outgoing']), 'outgoing'),
  end_reason: '',
  duration_sec: orElse(numberOf, 0),
  initiated_at: '',
  ended_at: '',
  channel_slug: textOrNull,
  audio_url: textOrNull,
  transcript_id: textOrNull,
  /** Empty for a call of which only `peer_tag` is known. */
  peers: jsonOf(listOf(readPeer)),
})
export type CallHistoryEntry = Read<typeof readCallHistoryEntry>

export const pageOfCalls = 100

/** The latest calls, the newest first. */
export const listCalls = (limit = pageOfCalls) =>
  database.rows(
    readCallHistoryEntry,
    `SELECT call_history.*, call_peers.peers FROM call_history LEFT JOIN call_peers ON call_peers.call_id = call_history.call_id
     ORDER BY ended_at DESC LIMIT ?`,
    [limit],
  )

interface CallQuality {
  avg_rtt_ms?: number
  packet_loss_pct?: number
  avg_bitrate_kbps?: number
}

/** A second row of the same call replaces the first. */
export async function saveCall({ peers, ...row }: CallHistoryEntry & CallQuality): Promise<void> {
  await database.upsert('call_history', { avg_rtt_ms: null, packet_loss_pct: null, avg_bitrate_kbps: null, ...row })
  await database.upsert('call_peers', { call_id: row.call_id, peers })
}
