import { answerText } from '~/foundation/server/answer-text'
import type { SignageHeartbeat, SignagePlayEvent } from '../digital-signage/records'

/** Where a screen plays from. It keeps what it was started with, whatever becomes of the settings. */
export interface Connection {
  /** The server's address, without a slash at its end. */
  base: string
  token: string
}

/** What a screen asks for itself. The server knows it by its token. */
export function createDeviceClient({ base, token }: Connection) {
  const ask = (path: string, request?: RequestInit) =>
    fetch(`${base}/api/v1/signage/displays/me/${path}`, {
      ...request,
      headers: { 'X-Client-Token': token, ...(request?.body ? { 'Content-Type': 'application/json' } : {}) },
    })
  const post = (path: string, body: object, keepalive = false) => ask(path, { method: 'POST', body: JSON.stringify(body), keepalive })
  return {
    getPlaylist: (signal: AbortSignal) => ask('playlist', { signal }),
    postHeartbeat: (heartbeat: SignageHeartbeat) => post('heartbeat', heartbeat),
    /** With `keepalive` the request outlives the page. */
    async postPlayEvents(events: readonly SignagePlayEvent[], keepalive: boolean): Promise<{ status: number }> {
      const answer = await post('play-events', { events }, keepalive)
      // Fails where a gateway has answered: then they have not been counted.
      if (answer.ok) await answerText(answer)
      return answer
    },
  }
}

export type DeviceClient = ReturnType<typeof createDeviceClient>
