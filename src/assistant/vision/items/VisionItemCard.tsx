/*
 * Draws one item as a card that can be opened, ticked, dragged and dropped on. Selection, ticks
 * and the item itself belong to the parent and change only through the callbacks; the card's one
 * piece of state is the line that shows where a drop would land. A drop reports the dragged item
 * and the side of this card, and the parent decides whether that means a new order or a new
 * priority.
 */
import { type DragEvent, useEffect, useRef, useState } from 'react'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { VisionItem, VisionProject } from '../data/records'
import { statusColors, statusLabels } from '../data/vocabulary'
import { acceptItemDrag, type DraggedItem, type DropPosition, dropPositionOf, droppedItem, leavesElement } from './drag'
import { highlightMatches } from './highlight'
import { ItemIdChip } from './ItemIdChip'
import { ProjectChip } from './ProjectChip'

interface VisionItemCardProps {
  item: VisionItem
  /** Shown as a chip, where items of several projects stand together. */
  project?: VisionProject
  /**
   * May be the raw text of the search field, since `highlightMatches` trims it.
   */
  searchQ: string
  isActive: boolean
  /** Every card then has its checkbox in sight. */
  isSelecting: boolean
  isTicked: boolean
  onTick(): void
  onOpen(): void
  onDragStart(event: DragEvent): void
  onDragEnd(): void
  onCardDrop(dragged: DraggedItem, position: DropPosition): void
}

/**
 * Complete class names, because Tailwind finds classes by scanning the source; a name put together
 * at run time would get no style.
 */
const dropLines = { before: 'before:top-0', after: 'before:bottom-0' }

/** One item of the list. It can be dragged, and another one dropped before or after it. */
export function VisionItemCard(props: VisionItemCardProps) {
  const { item, project, searchQ, isActive, isSelecting, isTicked, onTick, onOpen, onDragStart, onDragEnd, onCardDrop } = props
  // Undefined while no item is dragged over this card.
  const [line, setLine] = useState<DropPosition>()
  const opener = useRef<HTMLButtonElement>(null)
  // The arrow keys take the focus along from card to card, so that Enter is meant for the one that is open.
  useEffect(() => {
    // Focus moves only if it is on a card's opener already, so a new selection doesn't pull the
    // caret out of the search field. `preventScroll` leaves the scrolling to the list's
    // `useRevealSelected`.
    if (isActive && document.activeElement?.matches('[data-opens-item]')) opener.current?.focus({ preventScroll: true })
  }, [isActive])

  const dragOver = (event: DragEvent<HTMLElement>) => {
    if (!acceptItemDrag(event)) return
    // Keeps the event from the surrounding section, whose own handler would mark the whole section
    // as the target.
    event.stopPropagation()
    setLine(dropPositionOf(event))
  }
  const drop = (event: DragEvent<HTMLElement>) => {
    const dragged = droppedItem(event)
    // Comes before the check, so that the line goes away even if the drop carries no item.
    setLine(undefined)
    if (!dragged) return
    event.preventDefault()
    // Without this the section would handle the same drop too and report a change of priority as
    // well.
    event.stopPropagation()
    // A card dropped on itself is consumed without effect. The side is measured afresh: 30 pixels
    // down a card of 76 is 'before', as 30 < 38.
    if (dragged.id !== item.id) onCardDrop(dragged, dropPositionOf(event))
  }
  // The title button's `after:` layer covers the whole card, so a click anywhere on it opens the
  // item. The checkbox stands above that layer with `z-1` and keeps its own clicks.
  return (
    <article
      aria-label={`${item.id} ${item.title}`}
      draggable
      onDragStart={onDragStart}
      onDragEnd={onDragEnd}
      onDragOver={dragOver}
      onDragLeave={(event) => leavesElement(event) && setLine(undefined)}
      onDrop={drop}
      className={classes(
        'has-row-controls relative flex h-full flex-col justify-center gap-1 px-5 transition-colors',
        isActive ? 'bg-accent-row' : 'hover:bg-hover',
        line && classes('before:absolute before:inset-x-2 before:z-1 before:h-0.5 before:bg-accent', dropLines[line]),
      )}
    >
      <div
        {...tooltip(isSelecting ? undefined : '다중 선택')}
        className={classes('absolute top-1.5 left-0 z-1 flex h-6 justify-end', isSelecting ? 'w-9' : 'row-control w-5')}
      >
        <Checkbox
          checked={isTicked}
          onChange={onTick}
          aria-label={isSelecting ? '선택' : '다중 선택'}
          className={classes('w-full justify-end', !isSelecting && 'pr-0.5')}
        />
      </div>
      <div className={classes('flex items-center gap-2', isSelecting && 'pl-6')}>
        <ItemIdChip item={item} />
        <button
          ref={opener}
          data-opens-item
          type="button"
          aria-current={isActive || undefined}
          {...tooltip(item.title)}
          onClick={onOpen}
          className={classes(
            'min-w-0 flex-1 truncate text-left after:absolute after:inset-0 after:-outline-offset-2 focus-visible:outline-none focus-visible:after:outline-2 focus-visible:after:outline-accent',
            isActive ? 'font-semibold text-accent-ink' : 'font-medium text-ink',
          )}
        >
          {highlightMatches(item.title, searchQ)}
        </button>
      </div>
      <div className="flex items-center gap-2">
        <ProgressBar label="진행률" value={item.progress} tone={statusColors[item.status]} className="flex-1" />
        <span className="w-9 shrink-0 whitespace-nowrap text-right text-caption text-muted">{item.progress}%</span>
      </div>
      <div className="flex min-w-0 items-center gap-1.5 text-muted text-small">
        {project && <ProjectChip project={project} />}
        <span className="min-w-0 flex-1 truncate">
          {item.category}
          {item.effort && ` · ${item.effort}`}
        </span>
        <span className="shrink-0">{statusLabels[item.status]}</span>
      </div>
    </article>
  )
}
