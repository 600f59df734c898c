import { isSameAddress, type SshAddress } from '../hosts/addresses'

/**
 * Calls back once the session that is opened next at this address is connected, and never if that fails. The answer stops
 * the waiting, for a session that could not be opened at all.
 */
export function whenConnected(address: SshAddress, callBack: () => void): () => void {
  let awaited: string | undefined
  const stop = api.ssh?.onState((event) => {
    if (!isSameAddress(event, address)) return
    awaited ??= event.sessionId
    if (event.sessionId !== awaited) return
    if (event.state === 'connected') callBack()
    if (event.state === 'connected' || event.state === 'error' || event.state === 'closed') stop?.()
  })
  return () => stop?.()
}
