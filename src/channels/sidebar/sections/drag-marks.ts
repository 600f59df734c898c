import { sectionDragId, sectionZoneId } from './drop'

/**
 * What can be dragged and where it can be dropped is written on the elements themselves. At rest the list thus costs
 * nothing more, however long it is.
 */
interface DragMarks {
  /** On what moves. */
  'data-drag-item'?: string
  /** On what is pressed to move it. */
  'data-drag-handle'?: string
  'aria-describedby'?: string
  /** On what takes channels. */
  'data-drop-zone'?: string
}

/** The element that tells how to drag with the keyboard. */
export const dragHelpId = 'sidebar-drag-help'

const handle = (id: string): DragMarks => ({ 'data-drag-handle': id, 'aria-describedby': dragHelpId })

export const channelMarks = (slug: string): DragMarks => ({ 'data-drag-item': slug, ...handle(slug) })

export const sectionMarks = (sectionId: string): DragMarks => ({
  'data-drag-item': sectionDragId(sectionId),
  'data-drop-zone': sectionZoneId(sectionId),
})

export const sectionHandleMarks = (sectionId: string): DragMarks => handle(sectionDragId(sectionId))

/** The id of what a press there would drag. */
export function draggedBy(target: EventTarget | null): string | undefined {
  const pressed = target instanceof Element ? target.closest<HTMLElement>('[data-drag-handle]') : null
  return pressed?.dataset.dragHandle
}
