/*
 * Serves each person's own folders and works out which folders lie below a given one. Folders form
 * a tree through parentId, and entries point at them by folderId, so deleting a folder also has to
 * touch the entries.
 */
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText } from '../../../request-fields'
import { newId, type PasswordStore, type StoredFolder } from './records'

const base = '/api/v1/passwords/folders'

/** A folder shows what lies in those below it too. */
export function withSubfolders({ folders }: PasswordStore, id: string): Set<string> {
  // A Set visits members added while it is being walked, so one loop reaches every depth, and a
  // cycle ends because an id is added only once. From vault-folder-sites the first round adds
  // seongsu and pier, and the round for pier adds pier-devices.
  const found = new Set([id])
  for (const known of found) for (const folder of folders.values()) if (folder.parentId === known) found.add(folder.id)
  return found
}

const folderRecord = ({ id, name, parentId }: StoredFolder) => ({ _id: id, name, parentId })

export function folderRoutes({ app, asker }: Context, store: () => Promise<PasswordStore>): void {
  async function ownFolder(request: FastifyRequest<{ Params: { id: string } }>) {
    const { tag } = asker(request)
    const folder = (await store()).folders.get(request.params.id)
    // A missing folder and somebody else's give the same 404. What is returned is the stored
    // object itself, so a rename takes effect without setting it again.
    if (folder?.owner !== tag) throw new Refusal(404, '404: folder not found')
    return folder
  }

  app.get(base, async (request) => {
    const { tag } = asker(request)
    const folders = [...(await store()).folders.values()].filter(({ owner }) => owner === tag)
    return { folders: folders.map(folderRecord) }
  })

  app.post(base, async (request) => {
    const { tag } = asker(request)
    const folder = { id: newId('vault-folder'), owner: tag, name: requiredText(fieldsOf(request.body), 'name'), parentId: null }
    const { folders } = await store()
    folders.set(folder.id, folder)
    return folderRecord(folder)
  })

  app.patch<{ Params: { id: string } }>(`${base}/:id`, async (request) => {
    const folder = await ownFolder(request)
    folder.name = requiredText(fieldsOf(request.body), 'name')
    return folderRecord(folder)
  })

  app.delete<{ Params: { id: string } }>(`${base}/:id`, async (request) => {
    const { id } = await ownFolder(request)
    const { folders, entries } = await store()
    folders.delete(id)
    // Entries outlive their folder and move out of it. Deleted ones are covered too, so a restored
    // entry does not point at a folder that is gone.
    for (const entry of entries.values()) if (entry.folderId === id) entry.folderId = null
    return {}
  })
}
