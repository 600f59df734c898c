import type { DragEvent, ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { Stretch } from '~/foundation/scrolling/viewport'
import type { VisionItem } from '../data/records'
import { priorityLabels } from '../data/vocabulary'
import { acceptItemDrag, type DraggedItem, droppedItem, leavesElement } from './drag'
import { cardHeight, cardsWithin, type SectionPlace, sectionHeaderHeight } from './section-layout'

interface PrioritySectionProps {
  section: SectionPlace
  /** The part of the list that is rendered. */
  down: Stretch
  /** Its card stays on the page wherever the list scrolls, since the browser ends a drag at the element that it began with. */
  draggedId: string | undefined
  isDragOver: boolean
  onDragOver(isOver: boolean): void
  onDrop(dragged: DraggedItem): void
  children(item: VisionItem): ReactNode
}

/** The items of one priority, under a header that stays in sight. An item dropped on it takes over its priority. */
export function PrioritySection({ section, down, draggedId, isDragOver, onDragOver, onDrop, children }: PrioritySectionProps) {
  const { group, height } = section
  const label = priorityLabels[group.priority]
  const drop = (event: DragEvent) => {
    const dragged = droppedItem(event)
    if (!dragged) return
    event.preventDefault()
    onDrop(dragged)
  }
  return (
    <section
      aria-label={label}
      onDragOver={(event) => acceptItemDrag(event) && !isDragOver && onDragOver(true)}
      onDragLeave={(event) => leavesElement(event) && onDragOver(false)}
      onDrop={drop}
      className={classes(isDragOver && 'bg-accent-tint')}
      style={{ height }}
    >
      <header
        className={classes('sticky top-0 z-2 flex items-center gap-2 px-5 text-small', isDragOver ? 'bg-accent-row' : 'bg-sunken')}
        style={{ height: sectionHeaderHeight }}
      >
        <h2 className="font-semibold text-ink">{label}</h2>
        <span className="text-muted">{group.items.length}</span>
      </header>
      {group.items.length === 0 && <p className="px-5 py-2.5 text-muted text-small">여기로 드롭해서 우선순위 변경</p>}
      <div className="relative">
        {cardsWithin(section, down, draggedId).map(({ item, top }) => (
          <div key={item.id} className="absolute inset-x-0" style={{ top, height: cardHeight }}>
            <RowBoundary record={item}>{children(item)}</RowBoundary>
          </div>
        ))}
      </div>
    </section>
  )
}
