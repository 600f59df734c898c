/** Local storage may be missing, blocked or full; what is kept there is never worth a failure. */
export function readLocal(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

export function writeLocal(key: string, value: string): void {
  try {
    localStorage.setItem(key, value)
  } catch {
    // The value is forgotten at the next start.
  }
}

/** The JSON object stored under the key; empty when there is none. */
export function readLocalRecord(key: string): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(readLocal(key) ?? '')
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? { ...value } : {}
  } catch {
    return {}
  }
}
