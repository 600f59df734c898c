export const firstBackoffMs = 1000
const longestBackoffMs = 15_000
const shortestDelayMs = 500
/** How long a server that asks to be spared is left alone. */
export const restMs = 20_000

/** Close code of a server that does not accept the token. */
export const closedUnauthorized = 4001

/** So much of the wait is left to chance, lest all clients of a restarted server return at the same moment. */
const jitter = 0.2

export function reconnectDelay(backoffMs: number): number {
  return Math.max(shortestDelayMs, Math.round(backoffMs + backoffMs * jitter * (2 * Math.random() - 1)))
}

export const nextBackoff = (backoffMs: number): number => Math.min(backoffMs * 2, longestBackoffMs)

/**
 * How long to wait after the server closed the connection. With 4000 it asks to be spared for a while; a page that
 * nobody looks at then does not return by itself, which null says.
 */
export function closeCodePolicy(code: number, hidden: boolean, backoffMs: number): number | null {
  if (code === 4000) return hidden ? null : restMs
  if (code === closedUnauthorized) return 15_000
  return backoffMs
}
