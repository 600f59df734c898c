import { createWindowSignal } from '~/foundation/window/window-signal'
import type { SshState } from '~/platform/bridge/namespaces/desktop/ssh'
import { isSameAddress, type SshAddress } from '../hosts/addresses'

export interface SessionChange extends SshAddress {
  sessionId: string
  state: SshState
}

/** Told by the session's own window, which may be the only one that hears of it from the host. */
export const sessionChanged = createWindowSignal<SessionChange>('ssh-session-changed')

export const isOver = (state: SshState): boolean => state === 'error' || state === 'closed'

/**
 * Calls back once the session that is opened next at this address is connected, and never if that fails. The answer stops
 * the waiting, for a session that could not be opened at all.
 */
export function whenConnected(address: SshAddress, callBack: () => void): () => void {
  let awaited: string | undefined
  const stop = sessionChanged.listen((event) => {
    if (!isSameAddress(event, address)) return
    awaited ??= event.sessionId
    if (event.sessionId !== awaited) return
    if (event.state === 'connected') callBack()
    if (event.state === 'connected' || isOver(event.state)) stop()
  })
  return stop
}
