import { isRecord } from '~/platform/bridge/json-fields'

/** Local storage may be missing, blocked or full; what is kept there is never worth a failure. */
export function readLocal(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** False when the value could not be kept and is forgotten at the next start. */
export function writeLocal(key: string, value: string): boolean {
  try {
    localStorage.setItem(key, value)
    return true
  } catch {
    return false
  }
}

export function removeLocal(key: string): void {
  try {
    localStorage.removeItem(key)
  } catch {
    // Nothing is kept where storage is out of reach.
  }
}

export function localKeys(): string[] {
  try {
    return Object.keys(localStorage)
  } catch {
    return []
  }
}

export function removeLocalWhere(isRemoved: (key: string) => boolean): void {
  for (const key of localKeys()) if (isRemoved(key)) removeLocal(key)
}

/** What is stored under the key as JSON; null when that is nothing readable. */
export function readLocalJson(key: string): unknown {
  try {
    return JSON.parse(readLocal(key) ?? 'null')
  } catch {
    return null
  }
}

/** The JSON object stored under the key; empty when there is none. */
export function readLocalRecord(key: string): Record<string, unknown> {
  const value = readLocalJson(key)
  return isRecord(value) ? { ...value } : {}
}

/** The JSON list stored under the key; empty when there is none. */
export function readLocalList(key: string): unknown[] {
  const value = readLocalJson(key)
  return Array.isArray(value) ? value : []
}
