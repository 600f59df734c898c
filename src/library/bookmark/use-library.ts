import { useEffect, useEffectEvent, useState } from 'react'
import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { PluginContext } from '~/foundation/plugins/context'
import { type MyTag, mergeSharedBookmarkChange, pullSharedInventory } from './sharing/mirror'
import { listBookmarks } from './store/bookmarks'
import { ensureBookmarkSchema } from './store/database'
import { listBookmarkGroups } from './store/groups'
import type { BookmarkGroup, BookmarkRecord } from './store/records'

interface BookmarkData {
  bookmarks: BookmarkRecord[]
  groups: BookmarkGroup[]
  /** Changes with the rows, so that a search knows when to run again. */
  revision: string
}

export interface BookmarkLibrary extends BookmarkData {
  isOpening: boolean
  /** What could not be read, to try it again. */
  failed: Pick<Load<unknown>, 'error' | 'reload'> | undefined
  myTag: Promise<MyTag>
  reload(): Promise<void>
  /** Shows a change that the database has already, without reading all rows again. */
  changeLoaded(id: string, change: (bookmark: BookmarkRecord) => Partial<BookmarkRecord>): void
}

const nothing: BookmarkData = { bookmarks: [], groups: [], revision: '' }

async function loadBookmarkData(): Promise<BookmarkData> {
  const [bookmarks, groups] = await Promise.all([listBookmarks(), listBookmarkGroups()])
  return { bookmarks, groups, revision: crypto.randomUUID() }
}

/** Without a tag nothing new counts as subscribed, and the rest still works. */
const readMyTag = (): Promise<MyTag> =>
  api.getSettings().then(
    (settings) => settings.user_tag || null,
    () => null,
  )

/** The rows and groups of an open view: first what this machine has, then what colleagues share. */
export function useBookmarkLibrary(context: PluginContext): BookmarkLibrary {
  const [myTag] = useState(readMyTag)
  const schema = useLoad('schema', () => ensureBookmarkSchema(context).then(() => true))
  const rows = useLoad(schema.data ? 'rows' : null, loadBookmarkData)
  const reload = rows.refresh
  // A change must not be undone by a list that was asked for before it, nor overtaken by the one after it.
  const [inTurn] = useState(createTurns)
  const pull = () => inTurn(async () => pullSharedInventory(context, await myTag)).finally(reload)
  useLoad(rows.data ? 'pull' : null, pull)
  const catchUp = useEffectEvent(pull)
  useEffect(() => catchUpAfterReconnect(catchUp), [])
  useSubscription(context.storage.shared?.onChange, (change) =>
    inTurn(async () => mergeSharedBookmarkChange(context, change, await myTag, reload)),
  )

  return {
    ...(rows.data ?? nothing),
    isOpening: schema.isLoading || rows.isLoading,
    failed: rows.data ? undefined : [schema, rows].find(({ error }) => error !== undefined),
    myTag,
    reload,
    changeLoaded: (id, change) =>
      rows.update(({ bookmarks, groups }) => ({
        bookmarks: bookmarks.map((bookmark) => (bookmark.id === id ? { ...bookmark, ...change(bookmark) } : bookmark)),
        groups,
        revision: crypto.randomUUID(),
      })),
  }
}
