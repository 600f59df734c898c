/*
 * Builds the call history of one machine from two sources: the recordings that the server lists
 * for the user, and a fixed list of calls that ended in other ways. Both are brought into the
 * PastCall shape first, so a single loop can insert them. Times are worked out from the end of a
 * call, and its start follows from the duration.
 */
import type { Database } from 'node-sqlite3-wasm'
import { hourMs, minuteMs } from '~/foundation/dates/durations'
import { listOf } from '~/platform/bridge/json-fields'
import { readCallRecording } from '~/platform/bridge/tool-records/call-recordings'
import type { Desktop } from '../process/desktop'

/**
 * A missing reason means that the call ended normally, which is how recorded calls come out.
 */
interface PastCall {
  peer: string
  name?: string
  direction: 'incoming' | 'outgoing'
  reason?: string
  seconds?: number
  endedAt: number
  recording?: { id: string; call_id: string; audio_url: string }
}

/** How calls can end that nobody recorded, with the age of each in hours. */
const unrecorded: [peer: string, name: string, direction: PastCall['direction'], reason: string, seconds: number, age: number][] = [
  ['subin.oh', '오수빈', 'incoming', 'timeout', 0, 1],
  ['doyun.lee', '이도윤', 'outgoing', 'rejected', 0, 3],
  ['taekyung.yoon', '윤태경', 'incoming', 'normal', 42, 7],
  ['garam.moon', '문가람', 'outgoing', 'failed', 0, 21],
  ['bora.hwang', '황보라', 'outgoing', 'cancelled', 0, 26],
  ['chaewon.lim', '임채원', 'outgoing', 'offline', 0, 50],
  ['yerin.shin', '신예린', 'outgoing', 'busy', 0, 76],
]

/** The calls that this machine remembers: those its user recorded, and some that ended otherwise. Who recorded none has none. */
export async function seedDatabase({ ask, world }: Desktop, database: Database): Promise<void> {
  const { recordings } = await ask('GET', '/calls/recordings?limit=500')
  // A call with several peers keeps the first one's tag and counts the rest in the name: three
  // names give the first "외 2명". Directions alternate by position, starting with outgoing.
  const recorded = listOf(readCallRecording)(recordings).map(
    ({ peer_tags: [peer = ''], peer_names: [first = '', ...others], created_at, duration_sec, ...recording }, place): PastCall => ({
      peer,
      name: others.length ? `${first} 외 ${others.length}명` : first,
      direction: place % 2 ? 'incoming' : 'outgoing',
      seconds: duration_sec,
      endedAt: Date.parse(created_at),
      recording,
    }),
  )
  // Returns before the table is created, so such a user's database has no call_history at all.
  if (recorded.length === 0) return
  database.exec(`CREATE TABLE call_history (call_id TEXT PRIMARY KEY, peer_tag TEXT NOT NULL, direction TEXT NOT NULL,
    end_reason TEXT NOT NULL, duration_sec INTEGER NOT NULL, initiated_at TEXT NOT NULL, ended_at TEXT NOT NULL,
    avg_rtt_ms INTEGER, packet_loss_pct REAL, avg_bitrate_kbps INTEGER,
    channel_slug TEXT, peer_display_name TEXT, audio_url TEXT, transcript_id TEXT)`)
  // An age of 1 puts the end 1 hour and 7 minutes before the world's present.
  const others = unrecorded.map(
    ([peer, name, direction, reason, seconds, age]): PastCall => ({
      peer,
      name,
      direction,
      reason,
      seconds,
      endedAt: world.now() - age * hourMs - 7 * minuteMs,
    }),
  )
  // The position runs on through both lists: after two recordings the first unrecorded call
  // becomes past-call-2. This keeps the generated primary keys distinct.
  for (const [place, call] of [...recorded, ...others].entries()) {
    const { peer, name = null, direction, reason = 'normal', seconds = 0, endedAt, recording } = call
    // The 42 second call therefore starts 42 seconds before its end, while a call that was not
    // answered starts and ends at the same moment. Columns left out here, such as the bitrate,
    // stay NULL.
    database.run(
      `INSERT INTO call_history (call_id, peer_tag, peer_display_name, direction, end_reason, duration_sec, initiated_at, ended_at,
        audio_url, transcript_id) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      [
        recording?.call_id ?? `past-call-${place}`,
        peer,
        name,
        direction,
        reason,
        seconds,
        new Date(endedAt - seconds * 1000).toISOString(),
        new Date(endedAt).toISOString(),
        recording?.audio_url ?? null,
        recording?.id ?? null,
      ],
    )
  }
}
