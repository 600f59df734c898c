/*
 * Carries out the user's own sharing steps against the shared store and brings the local rows in
 * line with its answers. A write passes on the entry version known so far, and the version in the
 * answer goes into the row for the next write. Pushing a new bookmark first looks for an entry of
 * the same page; if there is one, nothing is written and the caller gets it as a conflict. That is
 * settled later, either by taking over the existing entry or by writing the local values under its
 * key.
 */
import type { PluginContext, PluginSharedStore } from '~/foundation/plugins/context'
import { listOf } from '~/platform/bridge/json-fields'
import type { SharedEntry } from '~/platform/bridge/namespaces/plugins'
import { deleteBookmark, findBookmark, updateBookmark } from '../store/bookmarks'
import { database } from '../store/database'
import type { BookmarkRecord } from '../store/records'
import { identifyPage } from '../store/urls'
import {
  bookmarkSharedKey,
  bookmarkSharePayload,
  parseBookmarkSharedKey,
  readSharedBookmarkEntry,
  readSubscribers,
  type SharedBookmarkEntry,
  type SharingConflict,
} from './entries'
import { type MyTag, subscriptionColumns, upsertSharedBookmark } from './mirror'

/**
 * Throws early, so the writing functions can use the store without a check of their own. Unsharing
 * does without it and returns quietly.
 */
function sharedStoreOf({ storage }: PluginContext): PluginSharedStore {
  if (!storage.shared) throw new Error('storage.shared 권한 없음')
  return storage.shared
}

/** What a row learns from the answer to a write. */
const sharingColumns = (key: string, stored: SharedEntry, myTag: MyTag) => ({
  shared_key: key,
  shared: 1,
  last_updated_by: stored.last_updated_by,
  shared_updated_at: stored.updated_at,
  ...subscriptionColumns(readSubscribers(stored.subscribers), myTag),
})

async function pushBookmarkToShared(context: PluginContext, id: string, myTag: MyTag): Promise<void> {
  const store = sharedStoreOf(context)
  const bookmark = await findBookmark(id)
  if (!bookmark) throw new Error(`bookmark ${id} not found in local SQLite`)
  const key = bookmarkSharedKey(id)
  // The row's stored version goes along with the values. A bookmark that was never shared has null
  // there, which is passed as undefined.
  const stored = await store.set(key, bookmarkSharePayload(bookmark), bookmark.shared_updated_at ?? undefined)
  // A known creator is kept, and the store's answer only fills a null.
  await updateBookmark(id, { ...sharingColumns(key, stored, myTag), created_by: bookmark.created_by ?? stored.created_by })
}

async function findSharedPage(store: PluginSharedStore, urlHash: string): Promise<SharedBookmarkEntry | undefined> {
  for (const entry of listOf(readSharedBookmarkEntry)(await store.list())) {
    // Deleted entries and keys that are no bookmark keys are passed over, so neither can raise a
    // conflict.
    if (entry.deleted_at || !parseBookmarkSharedKey(entry.key)) continue
    // The address is hashed anew with identifyPage, so pages are compared by hash and not by the
    // spelling of their URLs.
    if ((await identifyPage(entry.value.url)).url_hash === urlHash) return entry
  }
  return undefined
}

/** When it can't be told whether somebody shares the page already, it is shared. */
export async function pushBookmarkIfNew(
  context: PluginContext,
  bookmark: BookmarkRecord,
  myTag: MyTag,
  onConflict: (existing: SharedBookmarkEntry) => void,
): Promise<{ pushed: boolean }> {
  // The catch covers listing and hashing only. A missing shared store throws while the argument is
  // evaluated, so it still fails the whole push.
  const existing = await findSharedPage(sharedStoreOf(context), bookmark.url_hash).catch((failure) => {
    context.log.warn('shared.list pre-check failed, proceeding to push', failure)
  })
  if (existing) onConflict(existing)
  else await pushBookmarkToShared(context, bookmark.id, myTag)
  return { pushed: !existing }
}

/** Whoever writes an entry becomes its subscriber, so it is written back as it is. */
export async function overwriteSharedBookmark(context: PluginContext, entry: SharedBookmarkEntry, myTag: MyTag): Promise<void> {
  const store = sharedStoreOf(context)
  // Mirrors the entry first, which inserts the row if there is none. The update after the write
  // then only has to add what the store answered.
  await upsertSharedBookmark(entry, myTag)
  const stored = await store.set(entry.key, entry.value, entry.updated_at ?? undefined)
  const id = parseBookmarkSharedKey(entry.key)
  if (id) await updateBookmark(id, sharingColumns(entry.key, stored, myTag))
}

/** The row stays shared until the store tells that nobody else holds the entry. */
export async function unshareBookmark({ storage }: PluginContext, id: string): Promise<void> {
  if (!storage.shared) return
  await storage.shared.delete(bookmarkSharedKey(id))
  // The was_mine mark keeps the row from being deleted by makeLocalAgain once the shared entry
  // goes.
  await updateBookmark(id, { am_i_subscribed: 0, was_mine: 1 })
}

/** Settles a conflict in favour of the colleague's values. */
export async function adoptSharedBookmark(context: PluginContext, { local, existing }: SharingConflict, myTag: MyTag): Promise<void> {
  await overwriteSharedBookmark(context, existing, myTag)
  // With equal ids the row just overwritten is the local one and must stay. Otherwise it would be
  // a second row for the same page, removed only after the overwrite has succeeded.
  if (parseBookmarkSharedKey(existing.key) !== local.id) await deleteBookmark(local.id)
}

/** Settles a conflict in favour of the user's values. No row changes before the store has accepted them. */
export async function overrideSharedBookmark(context: PluginContext, { local, existing }: SharingConflict, myTag: MyTag): Promise<void> {
  const id = parseBookmarkSharedKey(existing.key)
  if (!id || id === local.id) return pushBookmarkToShared(context, local.id, myTag)
  const stored = await sharedStoreOf(context).set(existing.key, bookmarkSharePayload(local), existing.updated_at ?? undefined)
  const sharing = { ...sharingColumns(existing.key, stored, myTag), created_by: stored.created_by }
  // The order of the spreads matters: the local row gives content, group, pin and visits, then the
  // sharing columns and the entry's id replace its own.
  await database.upsert('bookmarks', { ...local, ...sharing, id, updated_at: Date.now() })
  await deleteBookmark(local.id)
}
