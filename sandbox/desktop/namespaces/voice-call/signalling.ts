/*
 * Carries call signals between the windows and the server, and arranges the media connection.
 * Signals from windows go out on one line, and incoming `call:` frames go to the windows. `rooms`
 * follows the joins and leaves that pass through, so that a closed window can be signed out of its
 * call.
 */
import type { Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { textOf } from '../../../server/request-fields'
import type { Desktop } from '../../process/desktop'
import { exchangeWithMediaServer } from '../../process/media-exchange'
import { createSignalLine } from '../../process/signals'
import type { HostWindow } from '../../process/windows'

/** The signals of calls, and the way their voices take. */
export function signalling({ ask, keychain, onFrame, windows }: Desktop) {
  const line = createSignalLine(ask, '/calls/signals')
  /** The room that each window has joined. */
  const rooms = new Map<HostWindow, unknown>()

  onFrame((frame) => {
    if (textOf(frame.type)?.startsWith('call:')) windows.tell('voiceCall.onSignal', frame)
  })
  windows.onClose((window) => {
    // Read before the entry is deleted, because the leave signal needs the room.
    const room_id = rooms.get(window)
    rooms.delete(window)
    // Sent on behalf of a window that closed without leaving; one that left properly has no entry
    // any more.
    if (room_id) void line.send({ type: 'call:leave', room_id })
  })

  return {
    sendSignal(this: HostWindow, signal: Signal) {
      // One room for each window: a later join replaces the earlier one.
      if (signal.type === 'call:join') rooms.set(this, signal.room_id)
      if (signal.type === 'call:leave') rooms.delete(this)
      return line.send(signal)
    },
    // All devices are on this machine.
    getIceServers: () => ({ ice_servers: [] }),
    getMedia: (request: { room_id: string; device_id: string }) => ask('POST', '/calls/media', request),
    voicePath: async (request: { room_id: string; user_tag: string; device_id: string }) =>
      (await ask('POST', '/calls/path', request)).path,
    // Waits for the signals sent before, so that the join comes ahead of the exchange.
    async sdpExchange({ url, sdp }: { url: string; sdp: string }) {
      // The media server lets in who has joined.
      await line.settled()
      return exchangeWithMediaServer(keychain, url, sdp)
    },
  }
}
