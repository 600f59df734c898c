/*
 * Checks the geometry of the canvas without rendering it: the zoom, the hit tests and what
 * gestures make of an element. The fixtures share one label of 40 by 30 mm, and no function under
 * test changes them, so the rows can use them in any order.
 */
import { expect, test } from 'vitest'
import { newLabelScene } from '../../../labels/scene/label-scene'
import { moveElement, moveLineEnd, resizeElement } from './gestures'
import { labelElementHitTest, pickLineEndpoint } from './hit-test'
import { fittingZoom } from './LabelCanvasEditor'

const scene = newLabelScene(40, 30)
/**
 * Covers 5 to 15 both ways, which the expected numbers below build on. The const assertion keeps
 * the type a literal, as the element union requires.
 */
const box = { id: 'r', type: 'rect', x: 5, y: 5, w: 10, h: 10, stroke: 0.2, fill: false } as const
const code = { id: 'q', type: 'qr', x: 5, y: 5, size: 10, data: '', errorCorrection: 'M' } as const
const line = { id: 'l', type: 'line', x: 10, y: 10, x2: 30, y2: 10, stroke: 0.2 } as const

// The first row would come to 400 / 320 = 1.25 and is raised to 2.5; the third would pass 40 and
// is cut to 10.
test.each([
  ['a small area keeps the least zoom', 496, 192, 40, 12, 2.5],
  ['the label fits between the margins', 1096, 496, 40, 12, 3.125],
  ['a small label is not blown up', 4000, 4000, 12, 12, 10],
  ['before the area is measured', 0, 0, 40, 12, 4],
])('%s', (_, width, height, width_mm, height_mm, zoom) => {
  expect(fittingZoom({ width, height }, { width_mm, height_mm })).toBe(zoom)
})

// A line with a stroke of 0.2 is still hit 1 mm away, hence 10.9 against 11.1. A stroke of 3
// widens that to 3 mm, so 12.9 hits.
test.each([
  ['on the edge of a box', box, { x: 15, y: 5 }, true],
  ['beside it', box, { x: 15.01, y: 5 }, false],
  ['near a thin line', line, { x: 20, y: 10.9 }, true],
  ['too far from it', line, { x: 20, y: 11.1 }, false],
  ['beyond its end', line, { x: 31.1, y: 10 }, false],
  ['within a broad line', { ...line, stroke: 3 }, { x: 20, y: 12.9 }, true],
  ['near a line without length', { ...line, x2: 10 }, { x: 10.5, y: 10.5 }, true],
])('a press %s', (_, element, point, isHit) => {
  expect(labelElementHitTest(element, point)).toBe(isHit)
})

test('of a short line the nearer end is taken, the start when both are as near', () => {
  // Only 1.8 mm long, so both ends lie within the radius of 1.5. At 10.9 each is 0.9 away and the
  // start wins; at 11.2 the end is nearer, 0.6 against 1.2.
  const short = { ...line, x2: 11.8 }
  expect(pickLineEndpoint(short, { x: 10.9, y: 10 }, 1.5)).toBe('start')
  expect(pickLineEndpoint(short, { x: 11.2, y: 10 }, 1.5)).toBe('end')
  expect(pickLineEndpoint(line, { x: 20, y: 10 }, 1.5)).toBeUndefined()
})

// The gestures run while this table is built, so one that throws stops the whole file from loading
// instead of failing its row. Moving the box by 99 and -99 shows the clamp: its x stops at 40 - 10
// = 30, its y at 0.
test.each([
  ['a corner pushed through the box leaves a millimetre', resizeElement(box, 'nw', { x: 20, y: 20 }, scene), { x: 14, y: 14, w: 1, h: 1 }],
  ['a corner pulled off the label stops at its edge', resizeElement(box, 'nw', { x: -10, y: -10 }, scene), { x: 0, y: 0, w: 20, h: 20 }],
  ['the far corner stops at the far edge', resizeElement(box, 'se', { x: 99, y: 99 }, scene), { x: 5, y: 5, w: 35, h: 25 }],
  ['each side follows its own corner', resizeElement(box, 'ne', { x: 2, y: 3 }, scene), { x: 5, y: 8, w: 12, h: 7 }],
  ['as does the other', resizeElement(box, 'sw', { x: 2, y: 3 }, scene), { x: 7, y: 5, w: 8, h: 13 }],
  ['a code grows by the longer way', resizeElement(code, 'se', { x: 3, y: 1 }, scene), { size: 13 }],
  ['a box stops at the edge', moveElement(box, { x: 99, y: -99 }, scene), { x: 30, y: 0 }],
  ['a line runs off the label with its length', moveElement(line, { x: 25, y: -20 }, scene), { x: 35, y: -10, x2: 55, y2: -10 }],
  ['the end of a line stays on it', moveLineEnd(line, 'end', { x: 99, y: 5 }, scene), { x: 10, y: 10, x2: 40, y2: 5 }],
])('%s', (_, element, expected) => {
  // Compares the named fields only; id, stroke and the like are not checked.
  expect(element).toMatchObject(expected)
})
