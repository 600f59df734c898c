/*
 * Builds the left pane and chooses what fills it: a spinner, a prompt for a first project, an
 * empty message or the sections. `Sections` turns the groups into positions with `layOutSections`,
 * and those positions serve both the rendering of the cards near the view and the scrolling to the
 * selected one. It also holds the state of a running drag, which cards and sections share. Items,
 * filter and selection come from the parent, and changes go back to it through callbacks.
 */
import { FolderPlus, ListFilter, Plus, SearchX } from 'lucide-react'
import { type ReactNode, type Ref, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { KeyCap } from '~/foundation/kit/marks/KeyCap'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { useViewport } from '~/foundation/scrolling/viewport'
import type { VisionItem, VisionProject } from '../data/records'
import type { VisionPriority } from '../data/vocabulary'
import { type DraggedItem, type DropPosition, reorderedIds, startItemDrag } from './drag'
import { FilterRow } from './FilterRow'
import type { ItemFilter } from './filter'
import type { PriorityGroup } from './groups'
import { PrioritySection } from './PrioritySection'
import { useRevealSelected } from './reveal'
import { layOutSections, placeOfCard, sectionHeaderHeight } from './section-layout'
import { VisionItemCard } from './VisionItemCard'

interface VisionItemListProps {
  filter: ItemFilter
  onFilter(changes: Partial<ItemFilter>): void
  searchRef: Ref<HTMLInputElement>
  /** What passes the filter. */
  groups: PriorityGroup[]
  /** What it was applied to. */
  source: readonly VisionItem[]
  /**
   * Without one the prompt for a new project is shown, even when the filter goes through all
   * projects.
   */
  project: VisionProject | undefined
  projects: readonly VisionProject[]
  /** Nothing has been read yet. */
  isLoading: boolean
  selectedId: string | undefined
  ticked: readonly string[]
  /** Stands above the items while some are ticked. */
  bulkBar: ReactNode
  onOpen(id: string): void
  onTick(id: string): void
  onChangePriority(id: string, priority: VisionPriority): void
  /** Gets the ids of a section's shown items in their new order. */
  onReorder(ids: string[]): void
  onNewItem(): void
  onNewProject(): void
}

/** The left pane: search and filters, and the items under their priorities. An item is dragged to another place or priority. */
export function VisionItemList(props: VisionItemListProps) {
  const { filter, onFilter, searchRef, bulkBar } = props
  return (
    <>
      <FilterRow filter={filter} onFilter={onFilter} searchRef={searchRef} />
      {bulkBar}
      <div className="flex min-h-0 flex-1 flex-col">
        <Items {...props} />
      </div>
      <ShortcutLine />
    </>
  )
}

/**
 * The order of the checks matters: were the project tested first, the prompt to create one would
 * flash up during loading, as long as `project` is undefined.
 */
function Items(props: VisionItemListProps) {
  const { groups, source, filter, project, isLoading, onNewItem, onNewProject } = props
  // Items that are there already stay on the page while `isLoading` is true.
  if (isLoading && source.length === 0) return <Loading />
  if (!project) return <NoProjectsPane onNewProject={onNewProject} />
  // `groupByPriority` returns a group for each priority even when it is empty, so the number of
  // groups tells nothing.
  if (groups.every(({ items }) => items.length === 0)) {
    return <EmptyItemsPane hasItems={source.length > 0} isSearching={filter.search.trim() !== ''} onNewItem={onNewItem} />
  }
  return <Sections {...props} />
}

function NoProjectsPane({ onNewProject }: { onNewProject(): void }) {
  return (
    <EmptyState
      icon={<FolderPlus size={20} />}
      title="활성 프로젝트가 없습니다"
      action={
        <Button icon={<Plus size={14} />} onClick={onNewProject}>
          새 프로젝트 (⌘N)
        </Button>
      }
    />
  )
}

/**
 * A search is named as the reason before the other filters. `hasItems` looks at the unfiltered
 * items, so the offer to add a first one appears only where there are none.
 */
function EmptyItemsPane({ hasItems, isSearching, onNewItem }: { hasItems: boolean; isSearching: boolean; onNewItem(): void }) {
  if (isSearching) return <EmptyState icon={<SearchX size={20} />} title="검색 결과 없음" />
  if (hasItems) return <EmptyState icon={<ListFilter size={20} />} title="필터에 맞는 항목 없음" />
  return (
    <EmptyState
      icon={<Plus size={20} />}
      title="이 프로젝트에 항목이 없습니다"
      action={
        <Button icon={<Plus size={14} />} onClick={onNewItem}>
          첫 항목 추가 (⌘I)
        </Button>
      }
    />
  )
}

/**
 * The project chip and permanently visible checkboxes come with the search through all projects; a
 * single ticked item also brings the checkboxes into sight. An item whose project isn't in
 * `projects` gets no chip.
 */
function Sections(props: VisionItemListProps) {
  const { groups, filter, projects, selectedId, ticked, onOpen, onTick, onChangePriority, onReorder } = props
  // State and not a ref, so that the list renders again once the element exists and the two hooks
  // below receive it.
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  const { down } = useViewport(scroller)
  const [draggedId, setDraggedId] = useState<string>()
  const [dragOver, setDragOver] = useState<VisionPriority>()
  // Empty sections appear only while a drag is over some section. Three cards make a section 32 +
  // 3 * 76 = 260 pixels high, an empty one 32 + 40 = 72.
  const sections = layOutSections(groups, dragOver !== undefined)
  // The first section's second card stands at 32 + 76 = 108. From a scroll position of 200 the
  // list goes back to 108 - 32 = 76, which puts the card just below the sticky header. An id that
  // the filter hides has no place and causes no scrolling.
  useRevealSelected(scroller, selectedId, (id) => placeOfCard(sections, id), sectionHeaderHeight)

  // Runs on a drop and again on the browser's `dragend`; the second run changes nothing. `dragend`
  // also covers a drag that is given up or ends outside the list.
  const endDrag = () => {
    setDraggedId(undefined)
    setDragOver(undefined)
  }
  function dropOnCard({ priority, items }: PriorityGroup, target: string, dragged: DraggedItem, position: DropPosition) {
    endDrag()
    // The position is dropped here: a card from another priority only changes its priority.
    if (dragged.fromPriority !== priority) return onChangePriority(dragged.id, priority)
    const ids = items.map(({ id }) => id)
    const reordered = reorderedIds(ids, dragged.id, target, position)
    // Nothing is reported when the dragged item isn't among the shown ones of this section.
    if (reordered) onReorder(reordered)
  }
  return (
    <section ref={setScroller} aria-label="항목" className="min-h-0 flex-1 overflow-y-auto">
      {sections.map((section) => {
        // A section that the pointer leaves clears `dragOver` only if it still holds that
        // section's priority. The next section may have set its own first, and a late leave
        // mustn't erase it.
        const { group } = section
        return (
          <PrioritySection
            key={group.priority}
            section={section}
            down={down}
            draggedId={draggedId}
            isDragOver={dragOver === group.priority}
            onDragOver={(isOver) => setDragOver((now) => (isOver ? group.priority : now === group.priority ? undefined : now))}
            onDrop={(dragged) => {
              // Reached by drops beside the cards, such as on the header, because a card stops its
              // own. The callback also runs when the item has this priority already.
              endDrag()
              onChangePriority(dragged.id, group.priority)
            }}
          >
            {(item) => (
              <VisionItemCard
                item={item}
                project={filter.allProjects ? projects.find(({ id }) => id === item.project_id) : undefined}
                searchQ={filter.search}
                isActive={item.id === selectedId}
                isSelecting={ticked.length > 0 || filter.allProjects}
                isTicked={ticked.includes(item.id)}
                onTick={() => onTick(item.id)}
                onOpen={() => onOpen(item.id)}
                onDragStart={(event) => {
                  // The browser lets drag data be written only during `dragstart` and hides its
                  // values until the drop, so the id is kept in state too, for `cardsWithin`.
                  startItemDrag(event, item)
                  setDraggedId(item.id)
                }}
                onDragEnd={endDrag}
                onCardDrop={(dragged, position) => dropOnCard(group, item.id, dragged, position)}
              />
            )}
          </PrioritySection>
        )
      })}
    </section>
  )
}

/**
 * Text for the footer only; nothing here listens for these keys. `keys` is also the React key, so
 * it must be unique.
 */
const shortcuts = [
  { keys: '⌘K', label: '검색' },
  { keys: '⌘I', label: '항목' },
  { keys: '⌘N', label: '프로젝트' },
  { keys: '⌘E', label: 'Export' },
  { keys: '⌘J', label: 'AI' },
]

function ShortcutLine() {
  return (
    <footer className="flex shrink-0 flex-wrap gap-x-3 gap-y-1 border-line border-t px-5 py-2 text-caption text-muted">
      {shortcuts.map(({ keys, label }) => (
        <span key={keys} className="whitespace-nowrap">
          <KeyCap>{keys}</KeyCap> {label}
        </span>
      ))}
    </footer>
  )
}
