/*
 * Runs a single drag through dnd-kit, from the moment this component mounts until a short while
 * after release. The zones are read from the list's DOM once, at mount, and each element found
 * there is registered as a sortable item or a plain drop target. While the drag lasts, the kit's
 * events write what is dragged and the place under it into the shared drag state, which feeds the
 * overlay here and the tints and hints of the list. Letting go clears that state first, then
 * counts as a press or a drop.
 */
import {
  DndContext,
  type DragEndEvent,
  DragOverlay,
  KeyboardSensor,
  type Modifier,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { Fragment, useEffect, useState } from 'react'
import { persistLayout, placeOfChannel } from '~/channels/sidebar/sections/arrange'
import type { Grip } from '~/channels/sidebar/sections/DragArea'
import { useDragState } from '~/channels/sidebar/sections/drag-state'
import { dropChannel, sectionOfDragId, zoneBucketOf } from '~/channels/sidebar/sections/drop'
import type { Layout } from '~/channels/sidebar/sections/layout'
import { getSections, reorderSections, setSectionCollapsed } from '~/channels/sidebar/sections/section-list'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { Overlay } from '~/foundation/kit/layers/Overlay'
import { announcements } from './announcements'
import { coordinateGetter, sidebarCollision } from './collision'
import { DraggedItem } from './DraggedItem'
import { DragItem, DropTarget } from './DragItem'
import { dragZones, sectionsAsZone } from './drag-elements'

/**
 * Also sets how long `DragSession` waits before `onEnd`, so that the session outlives the
 * animation.
 */
const dropMs = 180
const dropAnimation = { duration: dropMs, easing: 'cubic-bezier(0.2, 0, 0, 1)' }
const autoScroll = { threshold: { x: 0, y: 0.03 }, acceleration: 5 }

/** The copy under the pointer stays in the list's column. */
const upAndDown: Modifier[] = [({ transform }) => ({ ...transform, x: 0 })]

const clearDragState = () => useDragState.setState({ draggedId: null, overBucket: null })

/** Someone who clicks slowly has not dragged anything. */
const isSlowClick = ({ delta, activatorEvent }: DragEndEvent) => !delta.x && !delta.y && activatorEvent instanceof PointerEvent

/**
 * Does what a click would have done, since the kit swallows the click of a press that became a
 * drag. A section that is no longer in the list is ignored.
 */
function press(id: string): void {
  const sectionId = sectionOfDragId(id)
  const section = getSections().find(({ section_id }) => section_id === sectionId)
  if (sectionId === null) openConversation(id)
  else if (section) void setSectionCollapsed(sectionId, !section.collapsed)
}

function handleDragEnd(layout: Layout, { active, over }: DragEndEvent): void {
  const id = String(active.id)
  // Let go over nothing, the item counts as dropped on itself, and the next line ends it there.
  const target = over ? String(over.id) : id
  if (target === id) return
  const sectionId = sectionOfDragId(id)
  const targetSectionId = sectionOfDragId(target)
  // A section has to return here in any case: its prefixed id is no slug, so `dropChannel` could
  // not place it.
  if (sectionId !== null) {
    if (targetSectionId !== null) void reorderSections(sectionId, targetSectionId)
    return
  }
  // Null means that the drop changes nothing, for instance a channel put on the zone where it is
  // last already. Then no request is sent.
  const next = dropChannel(layout, id, target, placeOfChannel)
  if (next) void persistLayout(next)
}

interface DragSessionProps {
  grip: Grip
  layout: Layout
  /** When the dragged item lies in its place. */
  onEnd(): void
}

/** One drag, from taking hold to letting go. Only then does the drag-and-drop kit know the list. */
export function DragSession({ grip, layout, onEnd }: DragSessionProps) {
  // A section only ever meets sections, a channel everything else.
  const [zones] = useState(() => (sectionOfDragId(grip.id) === null ? dragZones(grip.area) : [sectionsAsZone(grip.area)]))
  const draggedId = useDragState((state) => state.draggedId)
  const sensors = useSensors(useSensor(PointerSensor), useSensor(KeyboardSensor, { coordinateGetter }))
  // Returned as the cleanup, so a session that unmounts in the middle of a drag leaves no dragged
  // id behind.
  useEffect(() => clearDragState, [])
  const end = () => {
    clearDragState()
    // 180 ms of animation and 50 more, thus 230 ms after release: an earlier `onEnd` could cut off
    // the landing.
    setTimeout(onEnd, dropMs + 50)
  }
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={sidebarCollision}
      modifiers={upAndDown}
      autoScroll={autoScroll}
      accessibility={{ announcements }}
      onDragStart={({ active }) => useDragState.setState({ draggedId: String(active.id) })}
      onDragOver={({ over }) => {
        const target = over && String(over.id)
        // A zone names its bucket itself, a row stands for the bucket its channel is in:
        // `zone-sec:s1` and a channel of section `s1` both give `s1`. Over nothing, or over a
        // section while one is dragged, it is null.
        useDragState.setState({ overBucket: target && (zoneBucketOf(target) ?? placeOfChannel(target)) })
      }}
      onDragEnd={(event) => {
        end()
        if (isSlowClick(event)) press(String(event.active.id))
        else handleDragEnd(layout, event)
      }}
      onDragCancel={end}
    >
      {zones.map(({ zone, items }) => (
        <Fragment key={zone?.id ?? 'sections'}>
          {zone && <DropTarget {...zone} />}
          {items.some(({ id }) => id === grip.id) ? (
            <SortableContext items={items} strategy={verticalListSortingStrategy}>
              {items.map((item) => (
                <DragItem key={item.id} {...item} grip={grip} />
              ))}
            </SortableContext>
          ) : (
            items.map((item) => <DropTarget key={item.id} {...item} />)
          )}
        </Fragment>
      ))}
      {/* Outside the list, whose edges would cut it off. */}
      <Overlay>
        {/* The drag-and-drop kit writes positions as it measures them, so the app's zoom is undone around it. */}
        <div className="[zoom:calc(1/var(--zoom,1))]">
          <DragOverlay dropAnimation={dropAnimation} className="*:[zoom:var(--zoom,1)]">
            {draggedId && <DraggedItem id={draggedId} />}
          </DragOverlay>
        </div>
      </Overlay>
    </DndContext>
  )
}
