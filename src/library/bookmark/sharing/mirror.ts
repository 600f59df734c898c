import { shortUserTag } from '~/foundation/people/user-tag'
import type { PluginContext } from '~/foundation/plugins/context'
import type { SharedEntryChange } from '~/platform/bridge/events'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { findBookmark } from '../store/bookmarks'
import { database } from '../store/database'
import { identifyPage } from '../store/urls'
import { parseBookmarkSharedKey, readSharedBookmarkEntry, readSubscribers, type SharedBookmarkEntry } from './entries'

/** Null when it could not be read. */
export type MyTag = string | null

export function subscriptionColumns(subscribers: string[], myTag: MyTag) {
  // Whose a row is then stays as it was known.
  if (myTag === null) return { subscribers }
  const isSubscribed = subscribers.includes(myTag)
  return { subscribers, am_i_subscribed: Number(isSubscribed), ...(isSubscribed && { was_mine: 1 }) }
}

/** Group, pin and visits are the user's own, and no mirror touches them. */
export async function upsertSharedBookmark(entry: SharedBookmarkEntry, myTag: MyTag): Promise<void> {
  const id = parseBookmarkSharedKey(entry.key)
  if (!id) return
  const { value } = entry
  const page = await identifyPage(value.url)
  const changedAt = Date.parse(entry.updated_at ?? '') || Date.now()
  const replaced = {
    ...page,
    title: value.title ?? page.url,
    description: value.description ?? null,
    tags: value.tags ?? [],
    shared_key: entry.key,
    shared: 1,
    last_updated_by: entry.last_updated_by,
    shared_updated_at: entry.updated_at,
    ...subscriptionColumns(entry.subscribers, myTag),
  }
  const row = {
    id,
    created_at: changedAt,
    updated_at: changedAt,
    favicon_url: value.favicon_url || null,
    created_by: entry.created_by,
    ...replaced,
  }
  const columns = Object.keys(row)
  const replacements = Object.keys(replaced).map((column) => `${column} = excluded.${column}`)
  await database.run(
    `INSERT INTO bookmarks (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})
     ON CONFLICT (id) DO UPDATE SET ${replacements.join(', ')},
       updated_at = CASE WHEN shared_updated_at IS excluded.shared_updated_at THEN updated_at ELSE excluded.updated_at END,
       favicon_url = COALESCE(excluded.favicon_url, favicon_url), created_by = COALESCE(created_by, excluded.created_by)`,
    Object.values(row),
  )
}

/**
 * The shared entry has gone. The row stays with whoever made it or ever had it among their own, and goes for everybody else.
 * Not a write of the user's, so it keeps its place among the recent ones.
 */
async function makeLocalAgain(id: string, myTag: MyTag): Promise<void> {
  // Whether it stays can't be told yet. The next opening is told of it again.
  if (myTag === null) return
  await database.run(
    "DELETE FROM bookmarks WHERE id = ? AND shared = 1 AND am_i_subscribed = 0 AND was_mine = 0 AND COALESCE(created_by, '') != ?",
    [id, myTag],
  )
  await database.update('bookmarks', id, { shared: 0, shared_updated_at: null, subscribers: [], am_i_subscribed: 0 })
}

/** Catches up with what happened while the view was closed or without a connection. */
export async function pullSharedInventory({ storage, log }: PluginContext, myTag: MyTag): Promise<void> {
  try {
    for (const listed of (await storage.shared?.list()) ?? []) {
      const { key, deleted_at } = fieldsOf(listed)
      const id = parseBookmarkSharedKey(key)
      const entry = readSharedBookmarkEntry(listed)
      if (id && deleted_at) await makeLocalAgain(id, myTag)
      else if (entry) await upsertSharedBookmark(entry, myTag)
    }
  } catch (failure) {
    log.warn('pullSharedInventory failed', failure)
    throw failure
  }
}

/** The entry after the change. A server may tell only that there was one; nothing when it has gone since. */
async function changedEntry({ storage }: PluginContext, change: SharedEntryChange): Promise<SharedBookmarkEntry | undefined> {
  if (change.value && change.updated_at) return readSharedBookmarkEntry(change)
  const entry = readSharedBookmarkEntry(await storage.shared?.get(change.key))
  return entry?.deleted_at ? undefined : entry
}

/** Answers with what the actor did, or with nothing for a change that is of no use. */
async function applyChange(context: PluginContext, change: SharedEntryChange, myTag: MyTag): Promise<string | undefined> {
  const id = parseBookmarkSharedKey(change.key)
  if (!id) return undefined
  if (change.action === 'delete' || change.deleted) {
    await makeLocalAgain(id, myTag)
    return '공유 북마크를 완전 해제'
  }
  if (change.action === 'unsubscribe') {
    const subscribers = readSubscribers(change.subscribers)
    await database.update('bookmarks', id, subscriptionColumns(subscribers, myTag))
    return `본인 공유 해제 (${subscribers.length}명 남음)`
  }
  const entry = await changedEntry(context, change)
  if (!entry) return undefined
  const before = fieldsOf(change.prev_value ?? (await findBookmark(id)))
  await upsertSharedBookmark(entry, myTag)
  const { title, url } = entry.value
  const update = before.title === title ? '수정' : '으로 제목 변경'
  return `"${title ?? url}" ${change.action === 'create' ? '공유 등록' : update}`
}

export async function mergeSharedBookmarkChange(
  context: PluginContext,
  change: SharedEntryChange,
  myTag: MyTag,
  reload: () => Promise<void>,
): Promise<void> {
  const { notify, log } = context
  try {
    const deed = await applyChange(context, change, myTag)
    if (!deed) return
    await reload()
    if (change.actor_user_tag !== myTag) notify(`${shortUserTag(change.actor_user_tag)} 가 ${deed}`, 'info')
  } catch (failure) {
    log.warn('shared onChange merge failed', failure)
  }
}
