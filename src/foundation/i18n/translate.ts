import { readLocal } from '~/foundation/storage/local-storage'

export type Locale = 'ko' | 'en'
export interface Dictionary {
  [name: string]: string | Dictionary
}
export type TextParams = Record<string, string | number>

export const localeStorageKey = 'relay-desk.locale'

/** The user's stored choice, else Korean unless the system speaks another language. */
export function detectInitialLocale(): Locale {
  const stored = readLocal(localeStorageKey)
  if (stored === 'ko' || stored === 'en') return stored
  const system = globalThis.navigator?.language || 'ko'
  return system.toLowerCase().startsWith('ko') ? 'ko' : 'en'
}

/** The text at a dotted path; nothing when the path ends on a group or leads nowhere. */
export function lookupTranslation(dictionary: Dictionary | undefined, key: string): string | undefined {
  let node: string | Dictionary | undefined = dictionary
  for (const name of key.split('.')) node = typeof node === 'object' && Object.hasOwn(node, name) ? node[name] : undefined
  return typeof node === 'string' ? node : undefined
}

/** Values are inserted as they are and never filled again. */
export function fillPlaceholders(text: string, params?: TextParams): string {
  if (!params) return text
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) => (Object.hasOwn(params, name) ? String(params[name]) : placeholder))
}
