import { createTurns } from '~/foundation/async/pacing/in-turn'
import { changedFields } from '~/foundation/edits/changed-fields'
import type { PluginContext, PluginSharedStore } from '~/foundation/plugins/context'
import { errorMessage, isGone } from '~/platform/bridge/errors'
import type { SharedEntryChange, Unsubscribe } from '~/platform/bridge/events'
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { SharedEntry } from '~/platform/bridge/namespaces/plugins'
import { type BusinessCard, type CardRecord, isCardKey, readCardRecord } from './card'
import { deleteCardById, deleteCardByKey, ensureSchema, listCards, upsertCard } from './card-table'

const listingTimeoutMs = 5000

/** The organisation's copy comes first, so that no row stands for a card that the server refused. Answers with the row's id. */
export async function storeCard(context: PluginContext, record: CardRecord): Promise<number> {
  if (record.shared_key) await context.storage.shared?.set(record.shared_key, record)
  return upsertCard(context, record)
}

const mostTries = 3

/**
 * Puts what was changed of a card into its newest record, which a colleague may have changed since, or into this device's.
 * Answers with the row's id.
 */
export async function storeCardChanges(context: PluginContext, opened: CardRecord, edited: CardRecord): Promise<number> {
  const { shared } = context.storage
  const key = edited.shared_key
  if (!shared || !key) return upsertCard(context, edited)
  for (let tries = 1; ; tries++) {
    const entry = await shared.get(key).catch(() => null)
    const isLive = entry !== null && !entry.deleted_at
    const newest = isLive ? entry.value : (await listCards(context)).find(({ shared_key }) => shared_key === key)
    const record = { ...readCardRecord(newest ?? opened), ...changedFields(opened, edited), shared_key: key, created_by: null }
    try {
      await shared.set(key, record, isLive ? entry.updated_at : undefined)
      return await upsertCard(context, record)
    } catch (failure) {
      if (tries === mostTries || !/409|conflict/i.test(errorMessage(failure))) throw failure
    }
  }
}

/** Deleting only withdraws the user's own share: a card that colleagues hold too would come back, so its row stays. */
export async function withdrawCard(context: PluginContext, { id, shared_key }: BusinessCard): Promise<'deleted' | 'still-shared'> {
  const { shared } = context.storage
  if (shared && shared_key) {
    await shared.delete(shared_key)
    const entry = await shared.get(shared_key).catch((failure) => {
      if (isGone(failure)) return null
      // Colleagues may hold it. The store tells if nobody does, and a second try asks again.
      throw failure
    })
    if (entry && !entry.deleted_at) return 'still-shared'
  }
  await deleteCardById(context, id)
  return 'deleted'
}

const mirror = (context: PluginContext, key: string, value: unknown, by: string | undefined) =>
  upsertCard(context, readCardRecord({ ...fieldsOf(value), shared_key: key, created_by: by }))

function listInTime(shared: PluginSharedStore): Promise<SharedEntry[]> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('shared.list timeout')), listingTimeoutMs)
    void shared
      .list()
      .then(resolve, reject)
      .finally(() => clearTimeout(timer))
  })
}

async function applyChange(context: PluginContext, { key, value, deleted, action, actor_user_tag }: SharedEntryChange): Promise<void> {
  if (deleted || action === 'delete') await deleteCardByKey(context, key)
  else if (value) await mirror(context, key, value, actor_user_tag)
}

/**
 * Shows this device's cards, takes in the organisation's, and follows their changes until it is stopped. `onFailure` hears why
 * the organisation's could not be taken in.
 */
export function syncSharedCards(context: PluginContext, reload: () => Promise<void>, onFailure?: (text: string) => void): Unsubscribe {
  const { log, notify, storage } = context
  let isClosed = false
  let unsubscribe: Unsubscribe | undefined
  // A deletion must not overtake the insertion before it, nor the merge of an older list a change.
  const inTurn = createTurns()

  async function merge(shared: PluginSharedStore): Promise<void> {
    for (const { key, value, created_by, deleted_at } of await listInTime(shared)) {
      if (isCardKey(key) && !deleted_at) await mirror(context, key, value, created_by)
    }
    await reload()
  }

  function follow(shared: PluginSharedStore): Unsubscribe {
    return shared.onChange((change) => {
      if (!isCardKey(change.key)) return
      // A change that can't be written is made up for by the next opening's merge.
      inTurn(() => applyChange(context, change)).then(reload, () => undefined)
    })
  }

  async function start(): Promise<void> {
    await ensureSchema(context).catch((failure) => {
      log.warn('ensureSchema 실패', errorMessage(failure))
      notify(`연락처 schema 실패: ${errorMessage(failure)}`, 'error')
    })
    await reload()
    if (isClosed || !storage.shared) return
    const { shared } = storage
    inTurn(() => merge(shared)).catch((failure) => {
      log.warn('shared.list 실패 — local 만 사용', errorMessage(failure))
      onFailure?.(errorMessage(failure))
    })
    // Already now, since what changes while the list is on its way may be missing in it.
    unsubscribe = follow(shared)
  }

  // Only subscribing can still fail, on a host without change events; the list works without them.
  start().catch(() => undefined)
  return () => {
    isClosed = true
    unsubscribe?.()
  }
}
