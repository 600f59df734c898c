/*
 * Shows the fixed filters with their counts and below them the tree of groups. Each render counts
 * the bookmarks first and then builds the tree from the groups and those counts. What is selected
 * comes from the parent, and clicks are reported back through the handlers. Only the folding of
 * groups is kept here, as one list shared by all rows of the tree.
 */
import { Bookmark, Inbox, Pin, Plus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { toggled } from '~/foundation/kit/choices/toggled'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import type { BookmarkGroup, BookmarkRecord } from '../store/records'
import { BookmarkGroupMenu, type GroupHandlers } from './BookmarkGroupMenu'
import { type BookmarkSelection, bookmarkCounts, buildGroupTree } from './group-tree'

/**
 * Listed in display order. The const assertion keeps each kind a literal type, so it can both
 * index the counts and form a selection.
 */
const filters = [
  { kind: 'all', label: '모두', Icon: Bookmark },
  { kind: 'pinned', label: '고정', Icon: Pin },
  { kind: 'untagged', label: '미분류', Icon: Inbox },
] as const

/**
 * Whatever the component doesn't take out by name is passed on to the group rows as their
 * handlers.
 */
interface BookmarkSidebarProps extends GroupHandlers {
  /** Those of "내 북마크". */
  bookmarks: readonly BookmarkRecord[]
  /**
   * A flat list in any order; buildGroupTree does the sorting and nesting.
   */
  groups: readonly BookmarkGroup[]
  selection: BookmarkSelection
  onAddBookmark(): void
}

/** Beside the list; above it where the view is too narrow for both. */
export function BookmarkSidebar({ bookmarks, groups, selection, onAddBookmark, ...handlers }: BookmarkSidebarProps) {
  // Starts empty, so the tree is fully open at first, and the folding is forgotten when the
  // sidebar unmounts.
  const [collapsed, setCollapsed] = useState<readonly string[]>([])
  // The selection plays no part in the counts, so choosing a filter does not change the numbers.
  const counts = bookmarkCounts(bookmarks)
  return (
    <nav
      aria-label="북마크 분류"
      className="flex @max-xl:max-h-1/3 @max-xl:w-full w-55 shrink-0 flex-col border-line border-r @max-xl:border-r-0 @max-xl:border-b"
    >
      <div className="flex h-10 shrink-0 items-center justify-between pr-2 pl-3.5 font-semibold text-ink">
        북마크
        <IconButton label="새 북마크 (⌘N)" onClick={onAddBookmark}>
          <Plus />
        </IconButton>
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        {filters.map(({ kind, label, Icon }) => (
          <BookmarkSidebarItem
            key={kind}
            active={selection.kind === kind}
            label={label}
            icon={<Icon size={16} />}
            count={counts[kind]}
            onClick={() => handlers.onSelect({ kind })}
          />
        ))}
        <div className="mt-2 flex min-h-7 items-center justify-between pr-2.75 pl-3.5 font-medium text-muted text-small">
          그룹
          <IconButton size="small" label="새 그룹" onClick={() => handlers.onAddGroup(null)}>
            <Plus />
          </IconButton>
        </div>
        {groups.length === 0 && <p className="px-3.5 py-1 text-muted text-small">아직 그룹이 없습니다. + 버튼으로 새 그룹.</p>}
        {buildGroupTree(groups, counts).map((node) => (
          <BookmarkGroupMenu
            key={node.group.id}
            {...handlers}
            node={node}
            depth={0}
            selection={selection}
            collapsed={collapsed}
            onToggle={(id) => setCollapsed(toggled(collapsed, id))}
          />
        ))}
      </div>
    </nav>
  )
}

interface BookmarkSidebarItemProps {
  active: boolean
  label: string
  icon: ReactNode
  count: number
  onClick(): void
}

/**
 * The count is handed over as text, so zero becomes "0".
 */
function BookmarkSidebarItem({ active, label, icon, count, onClick }: BookmarkSidebarItemProps) {
  return <ListRow active={active} aria-current={active} startElement={icon} title={label} metaElements={[`${count}`]} onClick={onClick} />
}
