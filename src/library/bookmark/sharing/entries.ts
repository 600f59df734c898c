import { fieldsOf, listOf, type Read, recordOf, textOf, textOrNull } from '~/platform/bridge/json-fields'
import type { BookmarkRecord } from '../store/records'

const keyPrefix = 'bookmark:'

export const bookmarkSharedKey = (id: string): string => keyPrefix + id

export const parseBookmarkSharedKey = (key: unknown): string | null =>
  (typeof key === 'string' && key.startsWith(keyPrefix) && key.slice(keyPrefix.length)) || null

interface SharedBookmarkValue {
  url: string
  title?: string
  tags?: string[]
  description?: string
  favicon_url?: string
}

export function bookmarkSharePayload({ url, title, tags, description, favicon_url }: BookmarkRecord): SharedBookmarkValue {
  return { url, title, tags, ...(description && { description }), ...(favicon_url && { favicon_url }) }
}

const isText = (value: unknown) => typeof value === 'string'

/** All but the address may be missing, but nothing may be of another type. */
function isSharedValue(value: unknown): value is SharedBookmarkValue {
  const { url, title, description, favicon_url, tags } = fieldsOf(value)
  const tagList = tags ?? []
  const hasTexts = [title, description, favicon_url].every((field) => isText(field ?? ''))
  return isText(url) && url.trim() !== '' && hasTexts && Array.isArray(tagList) && tagList.every(isText)
}

export const readSubscribers = listOf(textOf)

/** An entry of the shared store, or a change event, which has the same fields. */
export const readSharedBookmarkEntry = recordOf({
  key: textOf,
  value: (value: unknown) => (isSharedValue(value) ? value : undefined),
  created_by: textOrNull,
  last_updated_by: textOrNull,
  updated_at: textOrNull,
  subscribers: readSubscribers,
  deleted_at: textOrNull,
})
export type SharedBookmarkEntry = Read<typeof readSharedBookmarkEntry>

/** The page that the user wants to share is in the shared store already. */
export interface SharingConflict {
  local: BookmarkRecord
  existing: SharedBookmarkEntry
}
