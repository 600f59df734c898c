const storageKey = 'parlora:device_key'

/** Identifies this installation to the server; made on first use. */
export function getDeviceKey(): string {
  try {
    const kept = localStorage.getItem(storageKey)
    if (kept) return kept
    const made = makeDeviceKey()
    localStorage.setItem(storageKey, made)
    return made
  } catch {
    return 'web-ephemeral'
  }
}

/** UUIDs are made only on pages served over a secure connection. */
function makeDeviceKey(): string {
  return crypto.randomUUID?.() ?? `web-${Date.now()}-${Math.floor(Math.random() * 1_000_000_000)}`
}
