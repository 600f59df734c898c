import { createWindowSignal } from '~/foundation/window/window-signal'
import type { SshState } from '~/platform/bridge/namespaces/desktop/ssh'
import { addressLabel, isSameAddress, type SshAddress } from '../hosts/addresses'

export interface SessionChange extends SshAddress {
  sessionId: string
  state: SshState
}

/** Told by the session's own window, which may be the only one that hears of it from the host. */
export const sessionChanged = createWindowSignal<SessionChange>('ssh-session-changed')

export const isOver = (state: SshState): boolean => state === 'error' || state === 'closed'

/** What ends the waiting at an address. */
const waits = new Map<string, () => void>()

/** For whoever opens another session there. Nobody may have heard how the awaited one ended, and the next is not to pass for it. */
export const stopAwaiting = (address: SshAddress): void => waits.get(addressLabel(address))?.()

/** Calls back once the session that is opened next at this address is connected, and never if that fails. */
export function whenConnected(address: SshAddress, callBack: () => void): void {
  let awaited: string | undefined
  const stop = sessionChanged.listen((event) => {
    if (!isSameAddress(event, address)) return
    // What ends first may be an earlier session, which was opened with a mistyped login.
    if (!isOver(event.state)) awaited ??= event.sessionId
    if (event.sessionId !== awaited) return
    if (event.state === 'connected') callBack()
    if (event.state === 'connected' || isOver(event.state)) stop()
  })
  waits.set(addressLabel(address), stop)
}
