import { textOf } from '~/platform/bridge/json-fields'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'

interface Cast {
  callId: string
  presenter: string
}

interface CastState {
  /** What is on the screen now. */
  cast: Cast | null
  /** Tells the room for a moment that somebody else took over. */
  takenOverBy: { presenter: string } | null
}

export const noCast: CastState = { cast: null, takenOverBy: null }

/** The cast that a signal invites this room's screen to; nothing for all other signals. */
export function castOf(signal: ReceivedSignal): Cast | undefined {
  const callId = textOf(signal.call_id)
  if (signal.type !== 'screen:invite' || signal.target_kind !== 'display' || !callId) return undefined
  return { callId, presenter: signal.from_display_name || signal.from_user_tag || '발표자' }
}

/** The latest cast wins the screen; a repeated invitation changes nothing. */
export function afterCast(state: CastState, next: Cast): CastState {
  if (state.cast?.callId === next.callId) return state
  return { cast: next, takenOverBy: state.cast ? { presenter: next.presenter } : state.takenOverBy }
}
