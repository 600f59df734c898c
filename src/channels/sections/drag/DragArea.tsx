/*
 * Runs the drag and drop of the channel list: one dnd-kit context around the children, with the
 * sections as one sortable list and the copy under the pointer in an overlay. Starting and
 * hovering write the dragged id and the bucket under it to the shared drag state, and every way a
 * drag ends clears them. A drop then becomes a press, a new order of the sections or a new layout
 * of the channels. Which of these it is follows from the form of the ids, since sections carry a
 * prefix and channels go by their bare slug.
 */
import { type Announcements, DndContext, type DragEndEvent, DragOverlay, type DropAnimation, type Modifier } from '@dnd-kit/core'
import { SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { type ReactNode, useEffect } from 'react'
import { persistLayout, placeOfChannel } from '~/channels/sections/arrange'
import { useDragState } from '~/channels/sections/drag-state'
import { dropChannel, sectionDragId, sectionDragPrefix, zoneBucketOf } from '~/channels/sections/drop'
import type { Layout } from '~/channels/sections/layout'
import { getSections, reorderSections, setSectionCollapsed } from '~/channels/sections/section-list'
import { openConversation } from '~/foundation/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { sidebarCollision } from './collision'
import { DraggedItem } from './DraggedItem'
import { useDragSensors } from './sensors'
import { useSteadyList } from './steady-list'

/**
 * The zero for x keeps the list from scrolling sideways. Vertically, scrolling begins within 3% of
 * the scroll container's height from its edge, so 24px in a list of 800px.
 */
const autoScroll = { threshold: { x: 0, y: 0.03 }, acceleration: 5 }
const dropAnimation: DropAnimation = { duration: 180, easing: 'cubic-bezier(0.2, 0, 0, 1)' }

/** The copy under the pointer stays in the list's column. */
const upAndDown: Modifier = ({ transform }) => ({ ...transform, x: 0 })

/**
 * Undefined means that the id is no section's, and callers take that as the sign of a channel.
 */
const sectionOf = (draggedId: string) => (draggedId.startsWith(sectionDragPrefix) ? draggedId.slice(sectionDragPrefix.length) : undefined)

function nameOf(id: string | number): string {
  // A zone and the section it belongs to are read out by the same name. An id that is neither is
  // looked up as a channel's slug.
  const bucket = zoneBucketOf(String(id)) ?? sectionOf(String(id))
  if (bucket !== undefined) return getSections().find(({ section_id }) => section_id === bucket)?.name ?? '영역'
  return useAppStore.getState().channels.find(({ slug }) => slug === id)?.name ?? ''
}

const announcements: Announcements = {
  onDragStart: ({ active }) => `${nameOf(active.id)} 이동을 시작했습니다.`,
  onDragOver: ({ over }) => (over ? `${nameOf(over.id)} 위치입니다.` : '놓을 수 없는 위치입니다.'),
  onDragEnd: ({ active }) => `${nameOf(active.id)} 이동을 마쳤습니다.`,
  onDragCancel: ({ active }) => `${nameOf(active.id)} 이동을 취소했습니다.`,
}
const accessibility = {
  announcements,
  screenReaderInstructions: { draggable: '스페이스 키로 집어 화살표 키로 옮기고, 다시 스페이스 키로 놓습니다. Esc 키로 취소합니다.' },
}

/** Someone who clicks slowly has not dragged anything. */
function press(draggedId: string): void {
  // A section that has gone from the list in the meantime is left alone, while an id without the
  // prefix is opened as a conversation.
  const sectionId = sectionOf(draggedId)
  const section = getSections().find(({ section_id }) => section_id === sectionId)
  if (sectionId === undefined) openConversation(draggedId)
  else if (section) void setSectionCollapsed(sectionId, !section.collapsed)
}

/**
 * Both fields go together, so that no zone stays marked as the target of a drag that is over.
 */
const stop = () => useDragState.setState({ draggedId: null, overBucket: null })

interface DragAreaProps {
  /** The arrangement that is shown. */
  layout: Layout
  children: ReactNode
}

/** Lets the channels inside be dragged from place to place, and the sections into another order. */
export function DragArea({ layout, children }: DragAreaProps) {
  // The flatMap makes a new array at every render, which useSteadyList evens out. Keys of the
  // layout that are no strings belong to no section and can't be reordered.
  const sections = useSteadyList([...layout.keys()].flatMap((bucket) => (typeof bucket === 'string' ? [sectionDragId(bucket)] : [])))
  const draggedId = useDragState((state) => state.draggedId)
  // Returned as the cleanup, so a list that unmounts in the middle of a drag leaves no dragged id
  // behind in the shared state.
  useEffect(() => stop, [])
  const drop = ({ active, over, delta, activatorEvent }: DragEndEvent) => {
    // This comes before the early returns below, so that each of them leaves the drag state
    // cleared.
    stop()
    const dragged = String(active.id)
    const target = over ? String(over.id) : null
    // A mouse held still for 300ms passes the 220ms of the sensor and ends here with a delta of 0
    // and 0, which counts as a click. A keyboard drag put down where it began has the same delta
    // but must not open anything.
    if (!delta.x && !delta.y && !(activatorEvent instanceof KeyboardEvent)) return press(dragged)
    if (target === null || target === dragged) return
    const sectionId = sectionOf(dragged)
    if (sectionId !== undefined) {
      const targetId = sectionOf(target)
      if (targetId !== undefined) void reorderSections(sectionId, targetId)
      return
    }
    const next = dropChannel(layout, dragged, target, placeOfChannel)
    if (next) void persistLayout(next)
  }
  return (
    <DndContext
      sensors={useDragSensors()}
      collisionDetection={sidebarCollision}
      modifiers={[upAndDown]}
      autoScroll={autoScroll}
      accessibility={accessibility}
      onDragStart={({ active }) => useDragState.setState({ draggedId: String(active.id) })}
      onDragOver={({ over }) => {
        const target = over && String(over.id)
        // Over a zone this is the zone's own bucket, over a row the place of that row's channel,
        // and over nothing null.
        useDragState.setState({ overBucket: target && (zoneBucketOf(target) ?? placeOfChannel(target)) })
      }}
      onDragEnd={drop}
      onDragCancel={stop}
    >
      <SortableContext items={sections} strategy={verticalListSortingStrategy}>
        {children}
      </SortableContext>
      <DragOverlay dropAnimation={dropAnimation} zIndex={55}>
        {draggedId && <DraggedItem id={draggedId} />}
      </DragOverlay>
    </DndContext>
  )
}
