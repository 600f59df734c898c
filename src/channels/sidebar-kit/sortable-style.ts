import type { useSortable } from '@dnd-kit/sortable'
import type { CSSProperties } from 'react'

type Sortable = Pick<ReturnType<typeof useSortable>, 'transform' | 'transition' | 'isDragging'>

/** Moves an item aside for the dragged one. What is dragged itself follows the pointer as a copy; its place stays empty. */
export function sortableStyle({ transform, transition, isDragging }: Sortable): CSSProperties {
  return {
    transform: transform ? `translate3d(0, ${Math.round(transform.y)}px, 0)` : undefined,
    transition,
    opacity: isDragging ? 0 : undefined,
  }
}
