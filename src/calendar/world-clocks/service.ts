import { fieldsOf } from '~/platform/bridge/json-fields'
import type { StoredClocks } from './clock-list'

export interface ClockServer {
  base: string
  token: string
}

const addressOn = ({ base }: ClockServer) => `${base}/api/v1/world-clocks`

/** Null before the first upload; undefined when the server gives no answer that can be read. */
export async function fetchWorldClocks(server: ClockServer, signal?: AbortSignal): Promise<StoredClocks | null | undefined> {
  try {
    const response = await fetch(addressOn(server), { headers: { 'x-client-token': server.token }, signal })
    if (response.status === 404) return null
    if (!response.ok) return undefined
    const { clocks } = fieldsOf(await response.json())
    return Array.isArray(clocks) ? clocks : []
  } catch {
    return undefined
  }
}

/** Whether the server has taken the list. */
export function putWorldClocks(server: ClockServer, clocks: StoredClocks, signal: AbortSignal): Promise<boolean> {
  const headers = { 'content-type': 'application/json', 'x-client-token': server.token }
  return fetch(addressOn(server), { method: 'PUT', headers, body: JSON.stringify({ clocks }), signal }).then(
    (response) => response.ok,
    () => false,
  )
}
