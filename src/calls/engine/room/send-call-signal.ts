import type { Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { callSignalBus } from '../signal-bus'

/** A call lives on without a signal that the host could not take: joins are repeated, and a lost link is made anew. */
export function sendCallSignal(signal: Signal): void {
  callSignalBus.send(signal).catch(() => undefined)
}
