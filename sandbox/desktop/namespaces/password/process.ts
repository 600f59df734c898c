/*
 * Maps each password call to one server request through `ask`, and keeps no vault records here.
 * The exception is `pin`, which is answered from this process's memory. Ids, tags and grants are
 * encoded before they enter a path.
 */
import type { Desktop } from '../../process/desktop'
import { createPins } from './pins'

/**
 * Encoding keeps an id to one path segment: 'a/b' becomes '/passwords/entries/a%2Fb'.
 */
const entryPath = (id: string) => `/passwords/entries/${encodeURIComponent(id)}`
const folderPath = (id: string) => `/passwords/folders/${encodeURIComponent(id)}`
/**
 * For example, a search for 'kim' gives '/passwords/users?q=kim'. Values are encoded by
 * URLSearchParams, so callers pass them raw.
 */
const withQuery = (path: string, query: object) => `${path}?${new URLSearchParams({ ...query })}`

/** The password vault. Its records are the server's, so that people share them; only the PIN stays on this machine. */
export function members({ ask, keychain, world }: Desktop) {
  return {
    vault: {
      getConfig: () => ask('GET', '/passwords/vault'),
      setup: (keys: object) => ask('PUT', '/passwords/vault', keys),
      rotateMaster: (keys: object) => ask('POST', '/passwords/vault/rotate', keys),
      getPublicKey: (tag: string) => ask('GET', `/passwords/public-keys/${encodeURIComponent(tag)}`),
    },
    pin: createPins(() => keychain.session()?.me ?? '', world.now),
    entries: {
      list: (query: object) => ask('GET', withQuery('/passwords/entries', query)),
      trashList: () => ask('GET', '/passwords/trash'),
      get: (id: string) => ask('GET', entryPath(id)),
      create: (entry: object) => ask('POST', '/passwords/entries', entry),
      update: (id: string, entry: object) => ask('PATCH', entryPath(id), entry),
      delete: (id: string) => ask('DELETE', entryPath(id)),
      restore: (id: string) => ask('POST', `${entryPath(id)}/restore`),
      // Reveal, copy and open are POSTs rather than local steps, so the server hears of each such
      // use of an entry.
      reveal: (id: string) => ask('POST', `${entryPath(id)}/reveal`),
      copy: (id: string) => ask('POST', `${entryPath(id)}/copied`),
      urlOpen: (id: string) => ask('POST', `${entryPath(id)}/opened`),
      // The grant goes to the same path that `permissions.list` reads; `permissions.revoke`
      // deletes a single grant below it.
      share: (id: string, grant: object) => ask('POST', `${entryPath(id)}/permissions`, grant),
    },
    permissions: {
      list: (id: string) => ask('GET', `${entryPath(id)}/permissions`),
      revoke: (id: string, grant: string) => ask('DELETE', `${entryPath(id)}/permissions/${encodeURIComponent(grant)}`),
    },
    principals: {
      // Roles and users are looked up apart from any entry, so these paths carry no entry id.
      roles: () => ask('GET', '/passwords/roles'),
      searchUsers: (text: string) => ask('GET', withQuery('/passwords/users', { q: text })),
    },
    audit: { forEntry: (id: string, options: object) => ask('GET', withQuery(`${entryPath(id)}/audit`, options)) },
    folders: {
      list: () => ask('GET', '/passwords/folders'),
      create: (folder: object) => ask('POST', '/passwords/folders', folder),
      update: (id: string, folder: object) => ask('PATCH', folderPath(id), folder),
      delete: (id: string) => ask('DELETE', folderPath(id)),
    },
  }
}
