import type { Unsubscribe } from '~/platform/bridge/events'
import { textOf } from '~/platform/bridge/json-fields'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'

export const roomOf = (signal: ReceivedSignal): string | undefined => textOf(signal.room_id) ?? textOf(signal.call_id)

/** The caller has hung up, or another device of the user's has answered. */
export const isWithdrawal = ({ type }: ReceivedSignal): boolean => type === 'call:cancel' || type === 'call:handled'

/** By room. */
const waiting = new Map<string, ReceivedSignal>()
let stopListening: Unsubscribe | undefined

/** For the first moment of the main window: keeps who calls until it can ring. */
export function keepEarlyCalls(): void {
  stopListening ??= api.voiceCall?.onSignal((signal) => {
    const room = roomOf(signal)
    if (room && signal.type === 'call:room-invite') waiting.set(room, signal)
    if (room && isWithdrawal(signal)) waiting.delete(room)
  })
}

/** Those who still call, once the window can ring; from then on nothing is kept. */
export function takeEarlyCalls(): ReceivedSignal[] {
  stopListening?.()
  const calls = [...waiting.values()]
  waiting.clear()
  return calls
}
