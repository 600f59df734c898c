import type { Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { callSignalBus } from '../signal-bus'
import { persist } from './persist'

/** For what a call can do without. */
export function sendCallSignal(signal: Signal): void {
  callSignalBus.send(signal).catch(() => undefined)
}

/**
 * For what nobody gets into the call without: sent again when the host could not take it. `signal` makes it anew for each try,
 * or nothing once it is needless. `onGivenUp` is also called when the call ends meanwhile.
 */
export function insistOnSignal(signal: () => Signal | undefined, call: AbortSignal, onGivenUp?: () => void): void {
  const send = async () => {
    const current = signal()
    if (current && !(await callSignalBus.send(current))) throw new Error('The host could not take the signal.')
  }
  persist(send, call).catch(() => onGivenUp?.())
}
