/*
 * Searches the loaded items, collects their tags and applies single changes to the list. The
 * functions are pure: they leave the given array alone, so they can serve as state updates.
 */
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import type { LibraryScope } from '../labels'

const maxTagChips = 24

export function searchItems(items: LibraryItem[], text: string): LibraryItem[] {
  const wanted = text.trim().toLowerCase()
  if (!wanted) return items
  return items.filter(({ title, description = '', tags }) =>
    [title, description, ...tags].some((part) => part.toLowerCase().includes(wanted)),
  )
}

/**
 * Duplicates go before the cut, so the limit counts distinct tags, in sorted order.
 */
export function tagChips(items: LibraryItem[]): string[] {
  return [...new Set(items.flatMap(({ tags }) => tags))].sort().slice(0, maxTagChips)
}

export const withoutItem = (items: LibraryItem[], id: string) => items.filter((item) => item.id !== id)

/** A change event may have listed the new item already. */
export const withNewItem = (items: LibraryItem[], item: LibraryItem) => [item, ...withoutItem(items, item.id)]

/**
 * An item made private leaves the company list; otherwise it is replaced in place, and an unlisted
 * one is not added.
 */
export function withUpdatedItem(items: LibraryItem[], updated: LibraryItem, scope: LibraryScope): LibraryItem[] {
  if (scope === 'org' && updated.visibility !== 'org') return withoutItem(items, updated.id)
  return items.map((item) => (item.id === updated.id ? updated : item))
}
