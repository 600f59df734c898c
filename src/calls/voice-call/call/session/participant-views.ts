import type { PeerState } from '../../../engine/room/call-transport'
import { type CallParticipant, peerKey } from '../../../engine/room/participants'
import type { CallPeer } from '../../history/database'

/** Another device in the call, as the window shows it. */
interface ParticipantView {
  entry: CallParticipant
  /** Its voice. */
  stream: MediaStream | null
  state: PeerState
}

/** By peer key, in the order in which they came. */
export type ParticipantViews = ReadonlyMap<string, ParticipantView>

export const withView = (views: ParticipantViews, key: string, view: ParticipantView): ParticipantViews => new Map(views).set(key, view)

export function withoutView(views: ParticipantViews, key: string): ParticipantViews {
  const rest = new Map(views)
  rest.delete(key)
  return rest
}

export function withRoster(views: ParticipantViews, others: readonly CallParticipant[]): ParticipantViews {
  const next = new Map(views)
  for (const entry of others) {
    const key = peerKey(entry)
    next.set(key, { stream: null, state: 'new', ...views.get(key), entry })
  }
  return next
}

/** Whoever left before being heard is told of by no link that ends. */
export function withoutUnheard(views: ParticipantViews, others: readonly CallParticipant[]): ParticipantViews {
  const present = new Set(others.map(peerKey))
  return new Map([...views].filter(([key, { stream }]) => stream || present.has(key)))
}

export const participantName = ({ entry }: ParticipantView): string => entry.display_name || entry.user_tag

export const participantNames = (views: ParticipantViews): string[] => [...views.values()].map(participantName)

/** Whoever has several devices there is one person; the user's own other devices are nobody to call. */
export function callPeers(views: ParticipantViews, me: string | undefined): CallPeer[] {
  const names = new Map([...views.values()].map((view) => [view.entry.user_tag, participantName(view)]))
  names.delete(me ?? '')
  return [...names].map(([user_tag, display_name]) => ({ user_tag, display_name }))
}

/** How the history names the other side: "한지우", "한지우 외 2명". */
export function callName([first, ...others]: readonly string[], hostName: string | undefined): string {
  if (first === undefined) return hostName ?? '통화'
  return others.length > 0 ? `${first} 외 ${others.length}명` : first
}
