/*
 * Turns each library call into a request to the server and keeps no records of its own. When the
 * server sends the frame `inventory.changed`, the windows are told, with no word of what changed,
 * so they have to ask again.
 */
import type { Desktop } from '../../process/desktop'
import { saveContent } from '../vault/save-content'

/**
 * Encoding keeps an id within one step of the path: `a/b` becomes `a%2Fb`.
 */
const itemPath = (id: string) => `/inventory/items/${encodeURIComponent(id)}`
const collectionPath = (id: string) => `/inventory/collections/${encodeURIComponent(id)}`

/** The library. Its records are the server's, so that two installations meet. */
export function members(desktop: Desktop) {
  const { ask, windows, onFrame } = desktop
  onFrame(({ type }) => {
    if (type === 'inventory.changed') windows.tell('inventory.onChanged')
  })
  return {
    list: (query: Record<string, string>) => ask('GET', `/inventory/items?${new URLSearchParams(query)}`),
    // The server wraps the record in `item`. Here the page gets the bare record, while `create`
    // and `patch` pass the answer on whole.
    get: async (id: string) => (await ask('GET', itemPath(id))).item,
    create: (item: object) => ask('POST', '/inventory/items', item),
    patch: (id: string, change: object) => ask('PATCH', itemPath(id), change),
    setVisibility: (id: string, visibility: string) => ask('PATCH', itemPath(id), { visibility }),
    share: (id: string, target: object) => ask('POST', `${itemPath(id)}/share`, target),
    remove: (id: string) => ask('DELETE', itemPath(id)),
    // The content is saved under the given name instead of being returned to the page as a record.
    download: (id: string, name: string) => saveContent(desktop, `${itemPath(id)}/content`, name),
    collections: {
      // Unwrapped like `get`, so the page receives the list itself.
      list: async () => (await ask('GET', '/inventory/collections')).collections,
      create: (collection: object) => ask('POST', '/inventory/collections', collection),
      patch: (id: string, change: object) => ask('PATCH', collectionPath(id), change),
      remove: (id: string) => ask('DELETE', collectionPath(id)),
    },
  }
}
