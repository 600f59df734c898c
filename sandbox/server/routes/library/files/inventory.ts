/*
 * Serves the library's items and each person's collections over HTTP. A request is first resolved
 * to the library, the person asking, the rights at that moment and the item, if that person may
 * see it. Reads answer from that; changes to items also demand ownership and run inside
 * `announcing`, which compares the viewers before and after. Answers are built by `record`, which
 * works out shares and file details from messages and stored files instead of keeping them on the
 * item.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { mustRead } from '~/platform/bridge/json-fields'
import { readLibraryItem } from '~/platform/bridge/tool-records/library'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, oneOf, requiredText, textOf, textsOf } from '../../../request-fields'
import { placeFor } from '../../../world/access'
import { postMessage } from '../../../world/writing'
import { libraryOf } from './home'
import { contentRecord, editorOf, type Item, type Library, uploadAt } from './records'
import { announcing, channelsOf, refuseOthersThan, rightsIn } from './rights'

const items = '/api/v1/inventory/items'

export function itemRoutes({ app, world, asker }: Context): void {
  // An item that the person may not see comes back as undefined, just like one that doesn't exist,
  // so callers can't tell the two apart. Routes without an id use this too and ignore `item`.
  async function asked(request: FastifyRequest) {
    const library = await libraryOf(world)
    const person = asker(request)
    const rights = rightsIn(world, library)
    const named = library.items.get(String(fieldsOf(request.params).id))
    return { library, person, rights, item: named && rights.seesItem(named, person) ? named : undefined, fields: fieldsOf(request.body) }
  }

  // Somebody who sees the item but doesn't own it gets 403; somebody who doesn't see it gets 404
  // and learns nothing of it.
  async function askedOwn(request: FastifyRequest) {
    const { item, ...others } = await asked(request)
    if (!item) throw new Refusal(404, '항목을 찾을 수 없습니다.')
    refuseOthersThan(item.owner_user_tag, others.person)
    return { item, ...others }
  }

  // Leaves `collection` out of the answer and moves `users` into `shares`. The default rights are
  // gathered at the call, so after a change they include cards just posted; the list passes its
  // own to avoid going through all messages again for each item.
  function record(library: Library, item: Item, rights = rightsIn(world, library)) {
    const { users, collection, ...shown } = item
    const channels = channelsOf(rights.itemCards(item))
    const stored = library.files.get(item.vault_file_id ?? '')
    return {
      ...shown,
      shares: { count: channels.length + users.length, channels, users },
      ...(stored && {
        file: { url: '', mime: stored.current.mime, size: stored.current.bytes.length },
        vault: { current_version_no: stored.current.number, version_count: stored.versions.length, editing: editorOf(world, stored) },
      }),
    }
  }

  app.get(items, async (request) => {
    const { library, person, rights } = await asked(request)
    const { scope, kind, collection, tag, before, limit } = fieldsOf(request.query)
    // Any scope other than "org" or "shared" means the person's own items. "shared" leaves out own
    // items, even those that were posted to a channel the person reads.
    const isInScope = (item: Item) => {
      if (scope === 'org') return rights.isInCompanyBox(item, person)
      const isOwn = item.owner_user_tag === person.tag
      return scope === 'shared' ? !isOwn && rights.isSharedWith(item, person) : isOwn
    }
    const found = [...library.items.values()]
      .filter(
        (item) =>
          (!kind || item.kind === kind) && (!collection || item.collection === collection) && (!tag || item.tags.includes(String(tag))),
      )
      .filter((item) => (!before || item.created_at < Number(before)) && isInScope(item))
      .sort((one, other) => other.created_at - one.created_at)
    const page = found.slice(0, limitOf(limit, 40))
    return {
      items: page.map((item) => record(library, item, rights)),
      // Neither text nor number: whoever asks hands it back as it came.
      next_before: page.length < found.length ? [page.at(-1)?.created_at] : null,
    }
  })

  app.get(`${items}/:id`, async (request) => {
    const { library, item } = await asked(request)
    return { item: item ? record(library, item) : null }
  })

  // Seeing an item doesn't always mean seeing its stored file: one in the trash is closed to all
  // but its owner. Then, as for an item without a stored file, the item's own upload is tried, and
  // 404 follows if there is none.
  app.get(`${items}/:id/content`, async (request) => {
    const { library, rights, person, item } = await asked(request)
    const stored = library.files.get(item?.vault_file_id ?? '')
    return contentRecord(stored && rights.seesFile(stored, person) ? stored.current : uploadAt(world, item?.file?.url))
  })

  app.post(items, async (request) => {
    const { library, person, fields } = await asked(request)
    requiredText(fields, 'title')
    // The new id is written over whatever the request sent. `shares` and `vault` are dropped
    // because `record` computes them.
    const { shares, vault, ...given } = mustRead(readLibraryItem, { ...fields, id: randomUUID() })
    // An item opens its stored file to everybody who sees the item, so only the file's owner may
    // make one for it.
    if (given.vault_file_id) refuseOthersThan(library.files.get(given.vault_file_id)?.owner ?? '', person)
    // These come after the spread so that a request can't choose the owner, the time or the people
    // it is shared with.
    const item: Item = { ...given, owner_user_tag: person.tag, created_at: world.stamp(), users: [] }
    announcing(world, library, [item], () => library.items.set(item.id, item))
    return record(library, item)
  })

  app.patch(`${items}/:id`, async (request) => {
    const { library, item, fields } = await askedOwn(request)
    // The item is changed in place. When it goes from "org" to "private", colleagues who lose
    // sight of it are still told, as they were viewers before.
    announcing(world, library, [item], () => {
      // A missing or blank title keeps the old one.
      item.title = textOf(fields.title)?.trim() || item.title
      item.visibility = oneOf(['private', 'org'], fields.visibility) ?? item.visibility
      // An empty list counts as given and clears the tags; a missing one leaves them.
      if (fields.tags) item.tags = [...new Set(textsOf(fields.tags))]
    })
    return record(library, item)
  })

  app.delete(`${items}/:id`, async (request) => {
    const { library, item } = await askedOwn(request)
    // Only the item goes. Its stored file stays in the vault.
    announcing(world, library, [item], () => library.items.delete(item.id))
    return { ok: true }
  })

  app.post(`${items}/:id/share`, async (request) => {
    const { library, item, person, fields } = await askedOwn(request)
    const slug = textOf(fields.channel)
    // A channel takes precedence: with one given, the named users are ignored. Repeated names are
    // dropped here, or a person would get the same card twice.
    const users = slug ? [] : [...new Set(textsOf(fields.users))]
    // Refuses where the person could not write a message either.
    placeFor(world, slug, users, person)

    const { id: item_id, kind, title, owner_user_tag, file } = item
    // Only an image may stand in as its own thumbnail; other kinds without one get null.
    const inventory = { item_id, kind, title, owner_user_tag, thumb_url: file?.thumb_url ?? (kind === 'image' ? file?.url : null) }
    // The card is sent in the owner's name, which is what makes it count as a share in `rightsIn`.
    const post = (channel: string | null, to: string[]) =>
      postMessage(world, {
        from: { type: 'user', id: person.tag },
        channel,
        to,
        body: title,
        msgType: 'inventory_item',
        cards: { inventory },
      })
    // Posting belongs inside the change: a channel's card alone gives its readers sight of the
    // item, so posting earlier would count them as viewers already. Named people get one direct
    // message each and are also kept in `users`.
    announcing(world, library, [item], () => {
      if (slug) post(slug, [])
      for (const tag of users) post(null, [tag])
      item.users = [...new Set([...item.users, ...users])]
    })
    return { item: record(library, item) }
  })
}

/** Everybody has their own. */
export function collectionRoutes({ app, world, asker }: Context): void {
  const path = '/api/v1/inventory/collections'

  // A collection of somebody else gets the same 404 as a missing one, since an absent owner
  // doesn't equal the person's tag either.
  async function askedOwn(request: FastifyRequest) {
    const { collections } = await libraryOf(world)
    const collection = collections.get(String(fieldsOf(request.params).id))
    if (collection?.owner !== asker(request).tag) throw new Refusal(404, '컬렉션을 찾을 수 없습니다.')
    return { collections, collection }
  }

  app.get(path, async (request) => ({
    collections: [...(await libraryOf(world)).collections.values()].filter(({ owner }) => owner === asker(request).tag),
  }))

  app.post(path, async (request) => {
    const collection = { id: randomUUID(), name: requiredText(fieldsOf(request.body), 'name'), owner: asker(request).tag }
    const { collections } = await libraryOf(world)
    collections.set(collection.id, collection)
    return collection
  })

  app.patch(`${path}/:id`, async (request) =>
    Object.assign((await askedOwn(request)).collection, { name: requiredText(fieldsOf(request.body), 'name') }),
  )

  app.delete(`${path}/:id`, async (request) => {
    const { collections, collection } = await askedOwn(request)
    // Items filed under it are not touched and keep its id.
    return { ok: collections.delete(collection.id) }
  })
}
