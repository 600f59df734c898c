import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, limitOf, textOf, timeOf } from '../../request-fields'
import { isoTime } from '../../world/iso-time'
import { perWorld } from '../../world/per-world'
import type { World } from '../../world/world'

interface OfPlugin {
  Params: { plugin: string }
}

interface OfEntry {
  Params: { plugin: string; key: string }
}

interface Entry {
  key: string
  value: unknown
  created_by: string
  last_updated_by: string
  /** The version of the value: it stays when somebody leaves, so that the others' next change is no conflict. */
  updated_at: string
  subscribers: string[]
  deleted_at: string | null
}

interface Revision {
  actor: string
  action: 'create' | 'update' | 'delete'
  at: string
  value: unknown
  prev_value: unknown
}

interface Change {
  action: Revision['action'] | 'unsubscribe'
  actor_user_tag: string
}

interface Store {
  entries: Map<string, Entry>
  /** By key, oldest first; it outlives the entry. */
  revisions: Map<string, Revision[]>
}

export interface SeededEntry {
  key: string
  value: unknown
  /** The tag of who wrote it, and when. */
  by: string
  at: number
  /** Everybody who shares it, when that is more than its writer. */
  subscribers?: string[]
}

/** What a plugin's store begins with, by the plugin's id. Its family sets it; it is asked when the store is first used. */
export const sharedSeedsOf = perWorld(() => new Map<string, () => SeededEntry[]>())

function seededStore(seeds: SeededEntry[]): Store {
  const entries = seeds.map(({ key, value, by, at, subscribers = [by] }): [string, Entry] => [
    key,
    { key, value, created_by: by, last_updated_by: by, updated_at: isoTime(at), subscribers, deleted_at: null },
  ])
  return { entries: new Map(entries), revisions: new Map() }
}

const storesOf = perWorld(() => new Map<string, Store>())

export function sharedStoreOf(world: World, plugin: string): Store {
  const store = storesOf(world).get(plugin) ?? seededStore(sharedSeedsOf(world).get(plugin)?.() ?? [])
  storesOf(world).set(plugin, store)
  return store
}

/** What plugins share with the whole organisation. An entry belongs to those who wrote it, and goes with the last of them. */
export function routes({ app, world, asker }: Context): void {
  const storeOf = (plugin: string) => sharedStoreOf(world, plugin)

  function liveEntry({ entries }: Store, key: string): Entry | undefined {
    const entry = entries.get(key)
    return entry?.deleted_at ? undefined : entry
  }

  function revise(store: Store, key: string, revision: Revision): void {
    store.revisions.set(key, [...(store.revisions.get(key) ?? []), revision])
  }

  /** Every client mirrors the entries, so everybody is told, also the one who made the change. The version is for whoever asks. */
  function tellAll(plugin: string, { key, value, subscribers }: Entry, change: Change): void {
    const type = 'shared-plugin-data:changed'
    world.push(world.people.keys(), { type, plugin_id: plugin, key, value, deleted: change.action === 'delete', subscribers, ...change })
  }

  app.get<OfPlugin>('/api/v1/shared-plugin-data/:plugin', async (request) => {
    const since = timeOf(fieldsOf(request.query).since) ?? 0
    const entries = [...storeOf(request.params.plugin).entries.values()]
    return { items: entries.filter((entry) => Date.parse(entry.deleted_at ?? entry.updated_at) > since) }
  })

  app.get<OfEntry>('/api/v1/shared-plugin-data/:plugin/:key', async (request) => {
    const entry = liveEntry(storeOf(request.params.plugin), request.params.key)
    if (!entry) throw new Refusal(404, '공유된 항목이 없습니다.')
    return entry
  })

  app.get<OfEntry>('/api/v1/shared-plugin-data/:plugin/:key/history', async (request) => {
    const revisions = storeOf(request.params.plugin).revisions.get(request.params.key) ?? []
    return { items: revisions.toReversed().slice(0, limitOf(fieldsOf(request.query).limit, 100)) }
  })

  app.put<OfEntry>('/api/v1/shared-plugin-data/:plugin/:key', async (request, reply) => {
    const { plugin, key } = request.params
    const { tag } = asker(request)
    const { value = null, expected_updated_at } = fieldsOf(request.body)
    const store = storeOf(plugin)
    const before = liveEntry(store, key)
    const expected = textOf(expected_updated_at)
    // Without a text of its own: plugins know a conflict by "HTTP 409".
    if (expected && expected !== before?.updated_at) return reply.code(409).send()

    const now = isoTime(world.stamp())
    const entry: Entry = {
      key,
      value,
      created_by: before?.created_by ?? tag,
      last_updated_by: tag,
      updated_at: now,
      subscribers: [...new Set([...(before?.subscribers ?? []), tag])],
      deleted_at: null,
    }
    store.entries.set(key, entry)
    const action = before ? 'update' : 'create'
    const prev_value = before?.value ?? null
    revise(store, key, { actor: tag, action, at: now, value, prev_value })
    tellAll(plugin, entry, { action, actor_user_tag: tag })
    return entry
  })

  app.delete<OfEntry>('/api/v1/shared-plugin-data/:plugin/:key', async (request) => {
    const { plugin, key } = request.params
    const { tag } = asker(request)
    const store = storeOf(plugin)
    const before = liveEntry(store, key)
    if (!before?.subscribers.includes(tag)) return { ok: true }

    const subscribers = before.subscribers.filter((subscriber) => subscriber !== tag)
    if (subscribers.length > 0) {
      const entry = { ...before, subscribers }
      store.entries.set(key, entry)
      tellAll(plugin, entry, { action: 'unsubscribe', actor_user_tag: tag })
      return { ok: true }
    }
    const now = isoTime(world.stamp())
    const entry = { ...before, value: null, subscribers, deleted_at: now }
    store.entries.set(key, entry)
    revise(store, key, { actor: tag, action: 'delete', at: now, value: null, prev_value: before.value })
    tellAll(plugin, entry, { action: 'delete', actor_user_tag: tag })
    return { ok: true }
  })
}
