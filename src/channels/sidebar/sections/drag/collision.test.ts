/*
 * Checks which target `sidebarCollision` picks, using fixed boxes in place of measured elements.
 * Each case gives the dragged id, the top of its 30 px box and the pointer, and expects the id of
 * the best match.
 */
import { expect, it } from 'vitest'
import { sectionDragId, sectionZoneId } from '~/channels/sidebar/sections/drop'
import { sidebarCollision } from './collision'

const box = (top: number, height: number) => ({ top, bottom: top + height, left: 0, right: 200, width: 200, height })

/** A section of two rows, and a far one without any. */
const boxes = new Map([
  [sectionZoneId('s1'), box(0, 90)],
  ['site', box(30, 30)],
  ['busan', box(60, 30)],
  [sectionZoneId('s2'), box(300, 30)],
])

/**
 * Stands for both the node and the rect ref: the measures come from `droppableRects` alone.
 */
const nothing = { current: null }

function under(draggedId: string, draggedTop: number, pointerCoordinates: { x: number; y: number } | null) {
  const found = sidebarCollision({
    active: { id: draggedId, data: { current: undefined }, rect: { current: { initial: null, translated: null } } },
    collisionRect: box(draggedTop, 30),
    droppableRects: boxes,
    droppableContainers: [...boxes.keys()].map((id) => ({
      id,
      key: id,
      data: { current: undefined },
      disabled: false,
      node: nothing,
      rect: nothing,
    })),
    pointerCoordinates,
  })
  // The kit sorts matches best first; an empty list gives undefined.
  return found[0]?.id
}

// In the third case the pointer at 130 is within 48 px of `busan`, which ends at 90, but not of
// `site`, which ends at 60. The dragged centre, 77, is then nearer to that of `busan`, 75, than to
// that of the zone, 45.
it.each([
  ['the row under the pointer', 'lunch', 200, { x: 20, y: 70 }, 'busan'],
  ['the zone where it has no row', 'lunch', 200, { x: 20, y: 10 }, sectionZoneId('s1')],
  ['what is close, though the pointer has left the list', 'lunch', 62, { x: 400, y: 130 }, 'busan'],
  ['nothing far from everything', 'lunch', 200, { x: 20, y: 200 }, undefined],
  ['the closest while the keyboard moves it', 'lunch', 200, null, sectionZoneId('s2')],
  ['for a section what it has been moved to, wherever the pointer is', sectionDragId('s2'), 58, { x: 20, y: 10 }, 'busan'],
])('finds %s', (_, draggedId, top, pointer, target) => {
  expect(under(draggedId, top, pointer)).toBe(target)
})
