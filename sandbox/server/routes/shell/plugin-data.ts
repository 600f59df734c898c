/*
 * Keeps a key-value store in memory for each pair of person and plugin. Every route finds it by
 * the asker's tag, so people reach only their own entries. Deleting leaves a marked entry behind,
 * which the list still returns, so that a device asking for changes also learns what has gone.
 */
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, timeOf } from '../../request-fields'
import { isoTime } from '../../world/iso-time'

interface OfPlugin {
  Params: { plugin: string }
}

interface OfEntry {
  Params: { plugin: string; key: string }
}

interface Entry {
  key: string
  value: unknown
  updated_at: string
  deleted_at: string | null
}

/** What each person's plugins keep on the server, so that it follows them from device to device. */
export function routes({ app, world, asker }: Context): void {
  const stores = new Map<string, Map<string, Entry>>()

  function storeOf(tag: string, plugin: string): Map<string, Entry> {
    // Encoding the pair keeps its parts apart; plainly joined, "a" with "bc" and "ab" with "c"
    // would share a store.
    const id = JSON.stringify([tag, plugin])
    const store = stores.get(id) ?? new Map()
    stores.set(id, store)
    return store
  }

  app.get<OfPlugin>('/api/v1/plugin-data/:plugin', async (request) => {
    const since = timeOf(fieldsOf(request.query).since) ?? 0
    const entries = [...storeOf(asker(request).tag, request.params.plugin).values()]
    // Strictly later, so a device that passes the newest `updated_at` it has doesn't get that
    // entry again.
    return { items: entries.filter((entry) => Date.parse(entry.updated_at) > since) }
  })

  app.get<OfEntry>('/api/v1/plugin-data/:plugin/:key', async (request) => {
    const entry = storeOf(asker(request).tag, request.params.plugin).get(request.params.key)
    if (!entry || entry.deleted_at) throw new Refusal(404, '저장된 항목이 없습니다.')
    return entry
  })

  app.put<OfEntry>('/api/v1/plugin-data/:plugin/:key', async (request) => {
    const { plugin, key } = request.params
    // A put replaces the whole entry, which also revives a deleted key.
    const entry: Entry = { key, value: fieldsOf(request.body).value ?? null, updated_at: isoTime(world.stamp()), deleted_at: null }
    storeOf(asker(request).tag, plugin).set(key, entry)
    return entry
  })

  app.delete<OfEntry>('/api/v1/plugin-data/:plugin/:key', async (request) => {
    const store = storeOf(asker(request).tag, request.params.plugin)
    const now = isoTime(world.stamp())
    const entry = store.get(request.params.key)
    // `updated_at` moves too, because the list filters by it. An unknown key leaves no mark, yet
    // the answer is the same.
    if (entry) store.set(entry.key, { ...entry, value: null, updated_at: now, deleted_at: now })
    return { ok: true }
  })
}
