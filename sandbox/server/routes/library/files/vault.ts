/*
 * Serves stored files: listing, reading, storing from an upload or a mail, versions, trash and
 * editing under a lock. Routes on one file go through `asked`, which refuses whoever may not see
 * it and hands on the file with a `change` function. `forViewers` builds the POST routes on that,
 * and `forOwner` adds the check for ownership. Editing is open to all viewers and is kept apart by
 * the lock, which must be renewed by heartbeats or saves to stay alive.
 */
import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { Person } from '../../../../people/types'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, requiredText, textOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import { withdrawMessage } from '../../../world/writing'
import { foundAttachment, screen } from '../../mail/email/attachments/policy'
import { mailAsked } from '../../mail/email/post/finding'
import { openLetter } from '../../mail/email/post/letter'
import { libraryOf } from './home'
import { addVersion, type Content, contentRecord, editorOf, type Library, liveLock, newFile, uploadAt, type VaultFile } from './records'
import { announcing, channelsOf, type Rights, refuseOthersThan, rightsIn } from './rights'

const files = '/api/v1/vault/files'

interface Asked {
  library: Library
  rights: Rights
  person: Person
  file: VaultFile
  fields: Fields
  /** Makes a change that the library's lists show. */
  change(make: () => void): void
}

export function vaultRoutes(context: Context): void {
  const { app, world, asker } = context

  async function asked(request: FastifyRequest): Promise<Asked> {
    const library = await libraryOf(world)
    const person = asker(request)
    const rights = rightsIn(world, library)
    const file = library.files.get(String(fieldsOf(request.params).id))
    // A hidden file and a missing one get the same answer.
    if (!file || !rights.seesFile(file, person)) throw new Refusal(404, '파일을 찾을 수 없거나 접근 권한이 없습니다.')
    return {
      library,
      rights,
      person,
      file,
      fields: fieldsOf(request.body),
      // The items are looked up when the change is made, before it runs. Only viewers of those
      // items are told, so a change to a file that no item points at reaches nobody.
      change: (make) => announcing(world, library, rights.itemsOf(file), make),
    }
  }

  // An action that returns nothing is answered with `{ ok: true }`; only those with more to say
  // return an object.
  const forViewers = (action: string, answer: (asked: Asked) => object | undefined) =>
    app.post(`${files}/:id/${action}`, async (request) => answer(await asked(request)) ?? { ok: true })

  // Ownership is checked after sight: a viewer gets 403, a stranger 404.
  const forOwner = (action: string, answer: (asked: Asked) => object | undefined) =>
    forViewers(action, (asked) => {
      refuseOthersThan(asked.file.owner, asked.person)
      return answer(asked)
    })

  async function store(request: FastifyRequest, name: string, source: string, content: Content) {
    const file = newFile({ id: randomUUID(), owner: asker(request).tag, name, source }, content, world.now())
    const library = await libraryOf(world)
    library.files.set(file.id, file)
    return { file: { id: file.id, name } }
  }

  // Lists only the person's own files, even if others are shared with them. The trash and the rest
  // are never mixed: `trash` must be the text "true" to get the former.
  app.get(files, async (request) => {
    const library = await libraryOf(world)
    const { fileCards } = rightsIn(world, library)
    const { trash, query } = fieldsOf(request.query)
    const wanted = (textOf(query) ?? '').trim().toLowerCase()
    const found = [...library.files.values()]
      .filter(
        ({ owner, inTrash, name }) => owner === asker(request).tag && inTrash === (trash === 'true') && name.toLowerCase().includes(wanted),
      )
      .sort((one, other) => other.updatedAt - one.updatedAt)
    return {
      files: found.map((file) => ({
        id: file.id,
        name: file.name,
        mime: file.current.mime,
        size: file.current.bytes.length,
        source: file.source,
        updated_at: file.updatedAt,
        share_count: channelsOf(fileCards(file)).length,
        editing: editorOf(world, file) ?? null,
      })),
    }
  })

  // The newest version comes first, but the current one may be further down after a restore, so it
  // is marked by its id.
  app.get(`${files}/:id`, async (request) => {
    const { file } = await asked(request)
    return {
      versions: file.versions.toReversed().map(({ id, number, bytes, comment, createdAt }) => ({
        id,
        version_no: number,
        size: bytes.length,
        comment,
        created_at: createdAt,
        is_current: id === file.current.id,
      })),
    }
  })

  app.get(`${files}/:id/content`, async (request) => contentRecord((await asked(request)).file.current))

  app.post('/api/v1/vault/from-upload', async (request) => {
    const fields = fieldsOf(request.body)
    return store(request, requiredText(fields, 'name'), 'upload', uploadAt(world, fields.url))
  })

  app.post('/api/v1/vault/from-mail', async (request) => {
    const { mail, fields } = await mailAsked(context, request)
    // Part numbers start at 1: "2" takes the second entry of `parts`.
    const part = foundAttachment((await openLetter(mail.letter)).parts[Number(fields.partId) - 1])
    // The policy is asked before anything is stored, so a blocked attachment leaves no file.
    const { decision, reason } = screen(world, asker(request).tag, part.filename, '저장')
    if (decision === 'block') throw new Refusal(403, reason)
    return store(request, textOf(fields.name) || part.filename || 'attachment', 'mail', part)
  })

  forOwner('versions', ({ file, fields, change }) => {
    change(() => addVersion(file, uploadAt(world, fields.url), textOf(fields.comment) ?? null, world.now()))
  })

  // Makes no copy: `current` moves to an existing version, and the newer ones stay in the list.
  forOwner('restore', ({ file, fields, change }) => {
    const current = file.versions.find(({ id }) => id === fields.version)
    if (!current) throw new Refusal(404, '버전을 찾을 수 없습니다.')
    change(() => Object.assign(file, { current, updatedAt: world.now() }))
  })

  forOwner('untrash', ({ file }) => {
    file.inTrash = false
  })

  // Works in two stages. Without `purge` the file only goes to the trash, and its versions, items
  // and cards remain. With it, a file already in the trash is deleted for good, along with its
  // items and the messages that carry its cards.
  forOwner('remove', ({ library, rights, file, fields, change }) => {
    if (!fields.purge) {
      file.inTrash = true
      return { ok: true }
    }
    if (!file.inTrash) throw new Refusal(409, '휴지통에 있는 파일만 영구 삭제할 수 있습니다.')
    // Gathered before the change, as cards of items are found through the items that it deletes.
    const cards = rights.fileCards(file)
    const channels = channelsOf(cards).map((slug) => world.channels.get(slug)?.name ?? slug)
    // Asks back before anything is touched: the channels are named, and the request has to come
    // again with `recall`. Cards in direct messages don't block, but are withdrawn with the
    // others. `recalled` counts channels, not cards.
    if (channels.length > 0 && !fields.recall) return { blocked: true, channels }
    change(() => {
      for (const card of cards) withdrawMessage(world, card)
      for (const { id } of rights.itemsOf(file)) library.items.delete(id)
      library.files.delete(file.id)
    })
    return { ok: true, recalled: channels.length }
  })

  // One's own lock is no obstacle, nor is an expired one.
  function refusalByLock({ file, person }: Asked) {
    const lock = liveLock(world, file)
    return lock && lock.tag !== person.tag ? { ok: false, locked_by: lock.name } : undefined
  }

  // The check comes first, so a file that isn't UTF-8 never gets a lock. Taking it again renews
  // the time, and also replaces the name.
  function takeLock({ file, person, fields }: Asked) {
    if (!isUtf8(file.current.bytes)) throw new Refusal(415, 'UTF-8 텍스트 파일만 편집할 수 있습니다.')
    file.lock = { tag: person.tag, name: textOf(fields.name) || nameOf(world, person.tag), heardAt: world.now() }
  }

  // `force` takes the lock even from somebody who still holds it. The answer carries the current
  // text, so editing starts from the latest version.
  forViewers('lock', (asked) => {
    const refusal = refusalByLock(asked)
    if (refusal && !asked.fields.force) return refusal
    asked.change(() => takeLock(asked))
    return { ok: true, content: Buffer.from(asked.file.current.bytes).toString() }
  })

  // Looks only at the tag, not at the age: a holder who was silent for over 45 seconds gets the
  // lock back if nobody took it meanwhile. After a takeover, `mine: false` tells the former
  // holder.
  forViewers('heartbeat', ({ file: { lock }, person }) => {
    if (lock?.tag !== person.tag) return { mine: false }
    lock.heardAt = world.now()
    return { mine: true }
  })

  forViewers('text', (asked) => {
    const { file, fields, change } = asked
    const refusal = refusalByLock(asked)
    if (refusal) return refusal
    // The lock comes before the version: if it refuses with 415, nothing has been added. Saving
    // thus also takes or renews the lock, without an earlier request for it.
    change(() => {
      takeLock(asked)
      addVersion(file, { mime: file.current.mime, bytes: Buffer.from(textOf(fields.text) ?? '') }, null, world.now())
    })
    return { ok: true }
  })

  // Somebody who doesn't hold the lock gets `ok` as well, but nothing changes.
  forViewers('release', ({ file, person, change }) => {
    if (file.lock?.tag === person.tag) change(() => Object.assign(file, { lock: undefined }))
  })
}
