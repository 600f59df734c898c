/*
 * Passes calls on to the host's inventory and adds files chosen on this device to it. Library
 * items, pages and collections that the host answers go through a reader before a caller sees
 * them. Adding a file takes its bytes to the file store first, and then creates an item from the
 * url that comes back. An image item carries that url itself, while another file becomes a stored
 * file in the vault and its item holds the id.
 */
import { hostPart } from '~/platform/bridge/host-part'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import type { LibraryListQuery, LibraryShareTarget, NewLibraryItem } from '~/platform/bridge/namespaces/desktop/library'
import { type LibraryItem, readLibraryCollection, readLibraryItem, readLibraryPage } from '~/platform/bridge/tool-records/library'
import { uploadChosenFile } from '../stored-files/upload'

export const uploadCategory = 'inventory'

/** The host's library. Where an item is answered, nothing means that there is none. */
export const inventoryApi = {
  // The host part is looked up inside the async function, at each call. Importing this module
  // therefore needs no host, and a lookup that throws reaches the caller as a rejected promise.
  list: async (query: LibraryListQuery) => readLibraryPage(await hostPart('inventory').list(query)),
  get: async (id: string) => readLibraryItem(await hostPart('inventory').get(id)),
  create: async (item: NewLibraryItem) => readLibraryItem(await hostPart('inventory').create(item)),
  patch: async (id: string, change: { title: string } | { tags: string[] }) =>
    readLibraryItem(await hostPart('inventory').patch(id, change)),
  setVisibility: async (id: string, visibility: LibraryItem['visibility']) =>
    readLibraryItem(await hostPart('inventory').setVisibility(id, visibility)),
  // Here the item is read from the `item` field of the answer, not from the answer itself as in
  // `patch`.
  share: async (id: string, target: LibraryShareTarget) => fieldOf('item', readLibraryItem)(await hostPart('inventory').share(id, target)),
  remove: async (id: string) => hostPart('inventory').remove(id),
  download: async (id: string, name: string) => hostPart('inventory').download(id, name),
  collections: {
    list: async () => listOf(readLibraryCollection)(await hostPart('inventory').collections.list()),
    create: async (collection: { name: string }) => readLibraryCollection(await hostPart('inventory').collections.create(collection)),
    patch: async (id: string, change: { name?: string }) => hostPart('inventory').collections.patch(id, change),
    remove: async (id: string) => hostPart('inventory').collections.remove(id),
  },
  /** A host without a library has no changes to tell of. */
  onChanged: (listener: (change: unknown) => void) => api.inventory?.onChanged(listener) ?? (() => {}),
}

/** Makes a stored file of uploaded bytes, and an item that points at it. */
async function saveVaultUploadToLibrary(url: string, name: string, mime?: string, title?: string) {
  // An empty type goes to the host as null, like a missing one.
  const { file } = await hostPart('vault').fromUpload({ url, name, mime: mime || null })
  return inventoryApi.create({ kind: 'file', vault_file_id: file.id, title: title || name })
}

/** One file after the other. The first failure ends the run; what was added stays. */
export async function uploadToLibrary(files: File[], onAdded: (item: LibraryItem) => void): Promise<void> {
  // Awaiting inside the loop keeps `onAdded` in the order of the files. If the second of three
  // fails, the first has been announced and the third is not tried.
  for (const file of files) {
    const { url, mime, size, thumbUrl } = await uploadChosenFile(file, uploadCategory)
    // A name may come with decomposed letters, so that one Korean syllable is several code points.
    // NFC joins them, and equal names compare as equal.
    const name = file.name.normalize('NFC')
    // The type that the browser gave decides here, not the `mime` of the upload. A file with an
    // empty type takes the vault way.
    const item = file.type.startsWith('image/')
      ? await inventoryApi.create({ kind: 'image', title: name, file: { url, mime, size, thumb_url: thumbUrl ?? undefined } })
      : await saveVaultUploadToLibrary(url, name, mime)
    if (item) onAdded(item)
  }
}
