import { insertBookmark, listUrlHashes } from '../store/bookmarks'
import { groupPathNames, groupsById } from '../store/group-paths'
import { insertBookmarkGroup, listBookmarkGroups } from '../store/groups'
import { newBookmark, newBookmarkGroup } from '../store/records'
import { defaultFaviconUrl, identifyPage } from '../store/urls'
import type { ParsedBookmarkFile, ParsedFolder } from './parse-netscape'

/** Keeps a folder named "A/B" apart from a folder B inside A. */
const pathKey = (path: string[]) => JSON.stringify(path)

/** Makes the groups that are missing, and answers with every group's id by its path. */
async function importFolders(folders: ParsedFolder[]): Promise<Map<string, string>> {
  const existing = await listBookmarkGroups()
  const byId = groupsById(existing)
  const ids = new Map(existing.map((group) => [pathKey(groupPathNames(group, byId)), group.id]))
  for (const { path, added_at } of folders.toSorted((a, b) => a.path.length - b.path.length)) {
    if (ids.has(pathKey(path))) continue
    const group = newBookmarkGroup({ name: path.at(-1) ?? '', parent_id: ids.get(pathKey(path.slice(0, -1))) ?? null, sort_order: 0 })
    await insertBookmarkGroup({ ...group, created_at: added_at ?? group.created_at })
    ids.set(pathKey(path), group.id)
  }
  return ids
}

/** Passes over the pages that are stored already. What was stored before a failure stays. */
export async function importBookmarks({ bookmarks, folders }: ParsedBookmarkFile): Promise<{ added: number; duplicates: number }> {
  const groupIds = await importFolders(folders)
  const known = new Set(await listUrlHashes())
  let added = 0
  for (const link of bookmarks) {
    const page = await identifyPage(link.url)
    if (known.has(page.url_hash)) continue
    const bookmark = newBookmark({
      ...page,
      title: link.title,
      description: link.description ?? null,
      favicon_url: link.favicon_url ?? defaultFaviconUrl(page.url),
      group_id: groupIds.get(pathKey(link.folder_path)) ?? null,
      tags: link.tags,
    })
    await insertBookmark({ ...bookmark, created_at: link.added_at ?? bookmark.created_at })
    known.add(page.url_hash)
    added += 1
  }
  return { added, duplicates: bookmarks.length - added }
}
