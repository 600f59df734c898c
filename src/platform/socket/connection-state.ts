/*
 * Keeps the window's connection state and emits `ws:state` only on a change, after storing the new
 * value.
 */
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { ConnectionState } from '~/platform/bridge/records'

let state: ConnectionState = 'disconnected'

export const getWsState = (): ConnectionState => state

export function setWsState(next: ConnectionState): void {
  if (next === state) return
  state = next
  emitWsEvent('ws:state', next)
}
