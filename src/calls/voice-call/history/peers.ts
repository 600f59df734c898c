import { callName } from '../call/session/participant-views'
import type { CallHistoryEntry, CallPeer } from './database'

/** Whom calling again calls: everybody who was there, or the one who is known of an older call. */
export function peersOf({ call_id, peer_tag, peer_display_name, peers }: CallHistoryEntry): CallPeer[] {
  if (peers.length > 0) return peers
  // A call that reached nobody has its own id there.
  if (peer_tag === call_id) return []
  return [{ user_tag: peer_tag, display_name: peer_display_name?.replace(/ 외 \d+명$/, '') ?? '' }]
}

/** "박하린", "박하린 외 2명" */
export const peerNames = (peers: readonly CallPeer[]): string =>
  callName(
    peers.map(({ user_tag, display_name }) => display_name || user_tag),
    undefined,
  )
