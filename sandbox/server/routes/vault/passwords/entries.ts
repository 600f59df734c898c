/*
 * Serves the password entries: listing, trash, creation, changes, deletion, restoring, revealing
 * and the reports of use. A request for a single entry goes through allowed, which finds the asker
 * and has allowedEntry check the level needed; the handler then changes the stored entry in place
 * and notes the action in its audit. Answers that show an entry are built by entryRecord for the
 * asker. What reveal returns depends on the password's version: version 1 is opened here, versions
 * 2 and 3 leave still sealed.
 */
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, textOf } from '../../../request-fields'
import { allowedEntry, levelOf, note, reaches, standingEntries } from './access'
import { entryRecord } from './answers'
import { withSubfolders } from './folders'
import { newId, type PasswordStore, type StoredEntry } from './records'
import { openText } from './sealing'
import { writeEntry } from './writing'

interface Named {
  Params: { id: string }
}

const base = '/api/v1/passwords/entries'

/**
 * The query must already be in lower case, as only the entry's side is lowered here. The memo is
 * not searched.
 */
const holds = ({ title, username, url, tags }: StoredEntry, query: string) =>
  [title, username, url, ...tags].some((text) => text.toLowerCase().includes(query))

export function entryRoutes({ app, world, asker }: Context, store: () => Promise<PasswordStore>): void {
  app.get(base, async (request) => {
    const person = asker(request)
    const vaults = await store()
    // Scope 'shared' gives entries of others for which levelOf finds a level; any other scope, or
    // none, gives only the asker's own. The favourite filter applies only to the exact text
    // 'true'.
    const { scope, folderId, q, favorite, limit } = fieldsOf(request.query)
    // Undefined means no folder filter at all, while a set limits the list to that folder and
    // those below it.
    const folders = textOf(folderId) === undefined ? undefined : withSubfolders(vaults, String(folderId))
    const query = (textOf(q) ?? '').trim().toLowerCase()
    // The newest first.
    const items = standingEntries(world, vaults)
      .filter((entry) => entry.deletedAt === undefined)
      .filter((entry) => (entry.owner === person.tag ? scope !== 'shared' : scope === 'shared' && levelOf(world, entry, person)))
      .filter((entry) => !folders || folders.has(entry.folderId ?? ''))
      .filter((entry) => favorite !== 'true' || entry.favoriteOf.has(person.tag))
      .filter((entry) => !query || holds(entry, query))
      .reverse()
    // Cut only after filtering and reversing, so a page holds the newest matches.
    const page = items.slice(0, limitOf(limit, 20, Number.POSITIVE_INFINITY))
    return { items: page.map((entry) => entryRecord(world, entry, person)) }
  })

  app.get('/api/v1/passwords/trash', async (request) => {
    const person = asker(request)
    // Others see a deleted entry here only if they can manage it. The latest deletion comes first.
    const items = standingEntries(world, await store())
      .filter((entry) => entry.deletedAt !== undefined && reaches(levelOf(world, entry, person), 'manage'))
      .sort((one, other) => (other.deletedAt ?? 0) - (one.deletedAt ?? 0))
    // The undefined must come after the spread to override the version; JSON then leaves the field
    // out.
    return { items: items.map((entry) => ({ ...entryRecord(world, entry, person), cipherVersion: undefined })) }
  })

  app.post(base, async (request) => {
    const person = asker(request)
    const { entries, folders, serverKey } = await store()
    const body = fieldsOf(request.body)
    // A folder that is unknown or belongs to somebody else is not refused: the entry is simply
    // created outside any folder.
    const folder = folders.get(textOf(body.folderId) ?? '')
    const entry: StoredEntry = {
      id: newId('vault-entry'),
      owner: person.tag,
      ...{ title: '', username: '', url: '', memo: '', tags: [], grants: [], audit: [], viewCount: 0 },
      ...{ expiresAt: null, rotationIntervalDays: null, lastRotatedAt: null, favoriteOf: new Set() },
      folderId: folder?.owner === person.tag ? folder.id : null,
    }
    // The body's own title replaces the empty default. The entry joins the store only after this
    // call, so if writeEntry throws, nothing half-written stays behind.
    writeEntry(entry, { title: '', ...body }, person, world.now(), serverKey)
    note(entry, 'entry.create', person.tag, world.now())
    entries.set(entry.id, entry)
    return entryRecord(world, entry, person)
  })

  /** The asked entry, for somebody who may do this much. */
  async function allowed(request: FastifyRequest<Named>, needed: Parameters<typeof allowedEntry>[4]) {
    const person = asker(request)
    // The type of needed is read from allowedEntry's fifth parameter, so both change together.
    return { person, entry: allowedEntry(world, await store(), request.params.id, person, needed) }
  }

  app.get<Named>(`${base}/:id`, async (request) => {
    const { entry, person } = await allowed(request, 'view')
    // Counted before the record is built, so the answer includes this view.
    entry.viewCount += 1
    note(entry, 'entry.view', person.tag, world.now())
    return entryRecord(world, entry, person)
  })

  app.patch<Named>(`${base}/:id`, async (request) => {
    const { entry, person } = await allowed(request, 'edit')
    writeEntry(entry, fieldsOf(request.body), person, world.now(), (await store()).serverKey)
    note(entry, 'entry.update', person.tag, world.now())
    return entryRecord(world, entry, person)
  })

  app.delete<Named>(`${base}/:id`, async (request) => {
    const { entry, person } = await allowed(request, 'manage')
    // Deleting again keeps the first time, so it does not lengthen the stay in the trash.
    entry.deletedAt ??= world.now()
    note(entry, 'entry.delete', person.tag, world.now())
    return {}
  })

  app.post<Named>(`${base}/:id/restore`, async (request) => {
    const { entry, person } = await allowed(request, 'manage')
    // The 'manage' level is enough to delete but not to restore, which is left to the owner.
    if (entry.owner !== person.tag) throw new Refusal(403, '403: insufficient permission')
    delete entry.deletedAt
    note(entry, 'entry.restore', person.tag, world.now())
    return {}
  })

  app.post<Named>(`${base}/:id/reveal`, async (request) => {
    const { entry, person } = await allowed(request, 'use')
    // The level check lets deleted entries through, which restoring relies on, so revealing has to
    // turn them away itself.
    if (entry.deletedAt !== undefined) throw new Refusal(404, '404: entry not found')
    const { password } = entry
    // Kept as a function so that it runs only on the paths that answer; a 409 below leaves no
    // reveal in the audit.
    const reveal = () => note(entry, 'entry.reveal', person.tag, world.now())
    if (!password || password.version === 1) {
      reveal()
      // An entry without a password answers with empty text rather than an error.
      return { password: password ? openText(password.sealed, (await store()).serverKey) : '' }
    }
    const wrap = password.version === 3 ? await password.wraps.get(person.tag)?.() : undefined
    // The level alone does not suffice here. Version 2 is for the owner only, and version 3 needs
    // a key wrapped for this very reader: somebody with 'use' through a grant to everyone, but no
    // wrap, gets 409.
    if (password.version === 2 ? entry.owner !== person.tag : !wrap) throw new Refusal(409, '409: no item key')
    reveal()
    // Only version 3 carries itemKeyWrapped; a version 2 cipher is sealed directly under the
    // owner's master key.
    return { cipher: await password.cipher(), ...(wrap && { itemKeyWrapped: wrap }) }
  })

  app.post<Named>(`${base}/:id/copied`, async (request) => {
    const { entry, person } = await allowed(request, 'use')
    note(entry, 'entry.copy', person.tag, world.now())
    return {}
  })

  app.post<Named>(`${base}/:id/opened`, async (request) => {
    // Opening the address needs only 'view', whereas reporting a copy needs 'use' as revealing
    // does.
    const { entry, person } = await allowed(request, 'view')
    note(entry, 'entry.url_open', person.tag, world.now())
    return {}
  })
}
