/*
 * Turns what the user does into writes to the bookmark and group stores, then brings the loaded
 * library up to date. Opening and pinning patch one loaded record through changeLoaded; saving,
 * deleting and group edits call reload instead. Pinning, deleting and group edits run inside
 * quietly, which logs a failure, while a failed saveBookmarkDraft reaches its caller, so that a
 * form can stay open and show the error.
 */
import { askText } from '~/foundation/kit/dialogs/prompts'
import type { PluginContext } from '~/foundation/plugins/context'
import { deleteBookmark, insertBookmark, recordBookmarkVisit, updateBookmark } from './store/bookmarks'
import { deleteBookmarkGroup, insertBookmarkGroup, updateBookmarkGroup } from './store/groups'
import { type BookmarkContent, type BookmarkGroup, type BookmarkRecord, newBookmark, newBookmarkGroup } from './store/records'
import type { BookmarkLibrary } from './use-library'

export interface BookmarkDraft extends BookmarkContent {
  /** Null for a new bookmark. */
  id: string | null
  pinned: boolean
}

/** What the user does to the bookmarks and groups of this machine. */
export function bookmarkActions({ notify, log }: PluginContext, { groups, reload, changeLoaded }: BookmarkLibrary) {
  /** A failed statement leaves the screen as it is. */
  const quietly =
    <Subject>(action: (subject: Subject) => Promise<void>) =>
    (subject: Subject) =>
      action(subject).catch((failure) => log.warn('write failed', failure))

  return {
    async openBookmark({ id, url }: BookmarkRecord): Promise<void> {
      try {
        // A failure here also lands in the catch: the page still opens, through window.open, but
        // the loaded record keeps its old count.
        await recordBookmarkVisit(id)
        await api.openExternal(url)
        const now = Date.now()
        changeLoaded(id, ({ visit_count }) => ({ visit_count: visit_count + 1, last_visited_at: now, updated_at: now }))
      } catch (failure) {
        log.warn('open url failed', failure)
        window.open(url, '_blank', 'noopener')
      }
    },

    async saveBookmarkDraft({ id, pinned, ...content }: BookmarkDraft): Promise<void> {
      // The id decides between update and insert, and the boolean of the form is stored as 0 or 1.
      if (id) await updateBookmark(id, { ...content, pinned: Number(pinned) })
      else await insertBookmark({ ...newBookmark(content), pinned: Number(pinned) })
      notify(`"${content.title}" ${id ? '수정' : '등록'}`, 'success')
      await reload()
    },

    togglePin: quietly(async (bookmark: BookmarkRecord) => {
      const pinned = Number(!bookmark.pinned)
      await updateBookmark(bookmark.id, { pinned })
      changeLoaded(bookmark.id, () => ({ pinned }))
    }),

    removeBookmark: quietly(async ({ id, title }: BookmarkRecord) => {
      await deleteBookmark(id)
      notify(`"${title}" 삭제`, 'info')
      await reload()
    }),

    addGroup: quietly(async (parent_id: string | null) => {
      const name = await askText({ title: '새 그룹 이름' })
      if (!name) return
      // Counts the loaded groups whatever their parent: with three of them the new group gets 3,
      // even as the first child of its parent.
      await insertBookmarkGroup(newBookmarkGroup({ name, parent_id, sort_order: groups.length }))
      await reload()
    }),

    renameGroup: quietly(async (group: BookmarkGroup) => {
      const name = await askText({ title: '새 이름', initialValue: group.name })
      // Without a name, or with the same one, nothing is written and nothing reloaded.
      if (!name || name === group.name) return
      await updateBookmarkGroup(group.id, { name })
      await reload()
    }),

    removeGroup: quietly(async ({ id, name }: BookmarkGroup) => {
      await deleteBookmarkGroup(id)
      notify(`그룹 "${name}" 삭제 — 북마크는 미분류로 이동`, 'info')
      await reload()
    }),
  }
}
