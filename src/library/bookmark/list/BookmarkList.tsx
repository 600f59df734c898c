/*
 * Builds the list of one tab from what the user typed, the sidebar's selection and the chosen
 * order. A query that is not empty goes to searchBookmarks, and an empty one leaves the library's
 * own bookmarks, filtered by tab. Either way the records pass through arrangeBookmarks, and its
 * result feeds both the count and the cards. When nothing is left, NoBookmarks works out which
 * reason to show.
 */
import { Bookmark, Search, Users } from 'lucide-react'
import { useState } from 'react'
import { useDebounced } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import type { BookmarkSelection } from '../sidebar/group-tree'
import { groupsById } from '../store/group-paths'
import { type BookmarkScope, isMine, isShared } from '../store/records'
import { searchBookmarks } from '../store/search'
import type { BookmarkLibrary } from '../use-library'
import type { BookmarkHandlers } from './BookmarkButtons'
import { BookmarkCards } from './BookmarkCards'
import { arrangeBookmarks, type BookmarkSort, bookmarkFilterTitle } from './listing'

const typingPauseMs = 150

/**
 * The values must be members of BookmarkSort, since the chosen one goes to setSort and then picks
 * the comparison in listing.ts. A new order needs an entry in both places.
 */
const sorts = [
  { value: 'recent', label: '최근 수정' },
  { value: 'title', label: '제목' },
  { value: 'visits', label: '방문수' },
] as const

interface BookmarkListProps {
  context: PluginContext
  library: BookmarkLibrary
  tab: BookmarkScope
  /** Only "내 북마크" follows it. */
  selection: BookmarkSelection
  handlers: BookmarkHandlers
}

/** One tab's bookmarks, below their title, search and order. */
export function BookmarkList({ context, library, tab, selection, handlers }: BookmarkListProps) {
  const [typed, setTyped] = useState('')
  const [sort, setSort] = useState<BookmarkSort>('recent')
  // Trimmed before the pause, so a trailing space gives the same query and does not change the
  // search's keys.
  const query = useDebounced(typed.trim(), typingPauseMs)
  // The revision is among the keys so that a search is repeated when the library changes, not only
  // when the words or the tab do.
  const search = useLoad([query, tab, library.revision], async () => (query ? searchBookmarks(context, query, tab) : null), {
    keepPrevious: true,
  })
  // With an empty query the hits are dropped at once, whatever the search still holds, so clearing
  // the field returns to the library's list without waiting for a load.
  const found = query ? search.data : null
  const groups = groupsById(library.groups)
  // An empty array of hits is kept and means that nothing matched. Only a missing result falls
  // back to the whole tab, which is also what stands there until the first hits arrive.
  const inTab = found ?? library.bookmarks.filter(tab === 'mine' ? isMine : isShared)
  // Hits go through the selection too: with a group chosen, a query under 'mine' lists only
  // matches placed directly in that group.
  const listed = arrangeBookmarks(inTab, tab === 'mine' ? selection : { kind: 'all' }, sort)

  return (
    <div className="flex min-h-0 flex-1 flex-col gap-3 px-5 pt-3 pb-4 narrow:px-4">
      <div className="flex items-baseline gap-2">
        <h2 className="truncate text-ink text-title">{tab === 'mine' ? bookmarkFilterTitle(selection, groups) : '조직 공유 북마크'}</h2>
        <span role="status" className="shrink-0 text-muted text-small">
          {listed.length}건
        </span>
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <div className="min-w-50 max-w-105 flex-1">
          <SearchField placeholder="제목 / URL / 태그 / 설명 검색" value={typed} onSearch={setTyped} />
        </div>
        <FilterSelect label="정렬" options={sorts} value={sort} onChange={setSort} />
      </div>
      {listed.length > 0 && <BookmarkCards bookmarks={listed} groups={groups} query={query} tab={tab} handlers={handlers} />}
      {listed.length === 0 && <NoBookmarks library={library} tab={tab} isSearching={query !== ''} />}
    </div>
  )
}

interface NoBookmarksProps {
  library: BookmarkLibrary
  tab: BookmarkScope
  isSearching: boolean
}

/**
 * The order of the checks matters. A failed or unfinished load also leaves the list empty, so both
 * are ruled out before the texts that claim there is nothing to show.
 */
function NoBookmarks({ library: { isOpening, failed }, tab, isSearching }: NoBookmarksProps) {
  if (failed) return <ErrorState title="북마크를 불러오지 못했습니다" description={failed.error} onRetry={() => void failed.reload()} />
  if (isOpening) return <Loading />
  if (isSearching) return <EmptyState icon={<Search size={20} />} title="조건에 맞는 북마크가 없습니다." />
  if (tab === 'shared') {
    return (
      <EmptyState icon={<Users size={20} />} title="아직 공유된 북마크가 없습니다." description="내 북마크 탭에서 항목을 공유하세요." />
    )
  }
  return <EmptyState icon={<Bookmark size={20} />} title="아직 북마크가 없습니다." description="좌측 상단 + 버튼 (⌘N) 으로 추가하세요." />
}
