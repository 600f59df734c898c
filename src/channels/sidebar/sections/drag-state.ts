import { createSelectorStore } from '~/foundation/store/selector-store'
import { sectionOfDragId } from './drop'
import type { Bucket } from './layout'

interface DragState {
  /** A channel's slug, or a section's id with its prefix. */
  draggedId: string | null
  /** The place under a dragged channel. */
  overBucket: Bucket | null
}

export const useDragState = createSelectorStore<DragState>(() => ({ draggedId: null, overBucket: null }))

export const isDragging = (): boolean => useDragState.getState().draggedId !== null

const isChannel = ({ draggedId }: DragState) => draggedId !== null && sectionOfDragId(draggedId) === null

export const useIsDragging = (): boolean => useDragState((state) => state.draggedId !== null)

export const useIsDraggingChannel = (): boolean => useDragState(isChannel)

/** Classes of a place while a channel would land there if it were let go. The header, which comes first, stands out more. */
export function useDropTint(bucket: Bucket): string | false {
  const isUnderChannel = useDragState((state) => isChannel(state) && state.overBucket === bucket)
  return isUnderChannel && 'bg-indigo-50 *:first:bg-indigo-100'
}
