import { jsonOf, listOf, numberOrNull, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

/** An empty text is kept as it is. */
const keptText = (value: unknown) => (typeof value === 'string' ? value : null)
const textList = jsonOf(listOf(textOf))

export const decodeBookmarkRow = recordOf({
  id: textOf,
  url: '',
  url_hash: '',
  title: '',
  description: keptText,
  favicon_url: keptText,
  group_id: keptText,
  tags: textList,
  pinned: 0,
  visit_count: 0,
  last_visited_at: numberOrNull,
  created_at: 0,
  updated_at: 0,
  shared_key: keptText,
  shared: 0,
  created_by: keptText,
  last_updated_by: keptText,
  /** The version of the shared entry, which the next write expects. */
  shared_updated_at: keptText,
  subscribers: textList,
  am_i_subscribed: 0,
  /** The user has shared it or subscribed to it at some time, so it outlives its shared entry. */
  was_mine: 0,
})
export type BookmarkRecord = Read<typeof decodeBookmarkRow>

export const readBookmarkGroup = recordOf({
  id: textOf,
  name: '',
  color: keptText,
  icon: keptText,
  parent_id: keptText,
  sort_order: 0,
  created_at: 0,
  updated_at: 0,
})
export type BookmarkGroup = Read<typeof readBookmarkGroup>

export type BookmarkContent = Pick<BookmarkRecord, 'url' | 'url_hash' | 'title' | 'description' | 'favicon_url' | 'group_id' | 'tags'>

/** "mine" and "shared" overlap in what the user has shared or subscribed to. */
export type BookmarkScope = 'mine' | 'shared'

export const isMine = (bookmark: BookmarkRecord): boolean => !bookmark.shared || bookmark.am_i_subscribed === 1
export const isShared = (bookmark: BookmarkRecord): boolean => bookmark.shared === 1

/** A bookmark that was never opened or shared. */
export function newBookmark(content: BookmarkContent): BookmarkRecord {
  const now = Date.now()
  return {
    ...content,
    id: crypto.randomUUID(),
    pinned: 0,
    visit_count: 0,
    last_visited_at: null,
    created_at: now,
    updated_at: now,
    shared_key: null,
    shared: 0,
    created_by: null,
    last_updated_by: null,
    shared_updated_at: null,
    subscribers: [],
    am_i_subscribed: 0,
    was_mine: 0,
  }
}

export function newBookmarkGroup(place: Pick<BookmarkGroup, 'name' | 'parent_id' | 'sort_order'>): BookmarkGroup {
  const now = Date.now()
  return { ...place, id: crypto.randomUUID(), color: null, icon: null, created_at: now, updated_at: now }
}
