/*
 * Keeps a single WebSocket to the messenger server open and passes what arrives to its listeners.
 * Both connect and disconnect work on the shared socket variable, which also tells a handler
 * whether its own line is still the current one. A close that nobody asked for sets a timer that
 * calls connect again, and connect does nothing once the keychain has no session.
 */
import { WebSocket } from 'ws'
import type { ConnectionState } from '~/platform/bridge/records'
import { closeCodePolicy, closedUnauthorized, firstBackoffMs, nextBackoff, reconnectDelay } from '~/platform/socket/reconnect-delay'
import { type Fields, fieldsOf } from '../../server/request-fields'
import type { Keychain } from './keychain'

interface ConnectionListeners {
  heard(frame: Fields): void
  changed(state: Exclude<ConnectionState, 'connected'>): void
  /** The server does not accept the token. */
  refused(): void
}

export type ServerConnection = ReturnType<typeof createServerConnection>

/** The installation's one line to the messenger server. It comes back after a loss for as long as somebody is signed in. */
export function createServerConnection(keychain: Keychain, { heard, changed, refused }: ConnectionListeners) {
  let socket: WebSocket | undefined
  let retry: NodeJS.Timeout | undefined
  let backoffMs = firstBackoffMs

  function connect(): void {
    const session = keychain.session()
    if (!session || socket) return
    clearTimeout(retry)
    changed('connecting')
    // Replacing only the leading "http" turns "https" into "wss" as well.
    const opening = new WebSocket(`${session.serverUrl.replace(/^http/, 'ws')}/api/v1/ws`)
    socket = opening
    opening.on('open', () => send({ type: 'hello', token: session.token, platform: 'desktop' }))
    opening.on('message', (data) => {
      // The wait starts over at the first message, not at the opening, so a server that accepts
      // the line and drops it at once doesn't reset it.
      backoffMs = firstBackoffMs
      heard(fieldsOf(JSON.parse(String(data))))
    })
    // The line closes after every failure, and that is heard below.
    opening.on('error', () => undefined)
    opening.on('close', (code) => {
      if (socket !== opening) return
      socket = undefined
      changed('disconnected')
      // A wait given by the policy for this close code goes before the current backoff. The timer
      // is set before refused() runs, so a listener that calls disconnect() there also cancels it.
      retry = setTimeout(connect, reconnectDelay(closeCodePolicy(code, false, backoffMs) ?? backoffMs))
      backoffMs = nextBackoff(backoffMs)
      if (code === closedUnauthorized) refused()
    })
  }

  function disconnect(): void {
    clearTimeout(retry)
    const closing = socket
    // Cleared before terminate(), so that the close handler finds another value here and sets no
    // new timer.
    socket = undefined
    closing?.terminate()
    changed('disconnected')
  }

  function send(frame: object): void {
    // A frame sent while the line isn't open is dropped, not queued.
    if (socket?.readyState === WebSocket.OPEN) socket.send(JSON.stringify(frame))
  }

  return {
    isOpen: () => socket?.readyState === WebSocket.OPEN,
    connect,
    disconnect,
    send,
    reconnect(): void {
      backoffMs = firstBackoffMs
      disconnect()
      connect()
    },
  }
}
