/*
 * Checks that a label survives being written as JSON and read back, that damaged text gives no
 * label, and that elements are fitted when the label's size changes. The three fixed elements
 * below serve several tests, which spread them into new objects instead of changing them.
 */
import { expect, test } from 'vitest'
import { clampLabelElement, createLabelElement } from './elements'
import { isSameScene, type LabelElement, labelSceneOf, newLabelScene } from './label-scene'

const rect = { id: 'r', type: 'rect', x: 35, y: 1.25, w: 5, h: 10, stroke: 0.3, fill: false } as const
const qr = { id: 'q', type: 'qr', x: 25, y: 4, size: 10, data: 'a', errorCorrection: 'H' } as const
const line = { id: 'l', type: 'line', x: -3, y: 2, x2: 50, y2: 20, stroke: 1 } as const

test('a label comes back from its text as it was, in all its fields', () => {
  const kinds: LabelElement['type'][] = ['text', 'qr', 'image', 'rect', 'line']
  const scene = newLabelScene(50, 30.06)
  const full = { ...scene, elements: [rect, qr, line, ...kinds.map((kind) => createLabelElement(kind, scene))] }
  expect(labelSceneOf(JSON.stringify(full))).toEqual(full)
  expect(isSameScene(full, JSON.parse(JSON.stringify(full)))).toBe(true)
  // `with` copies the list, so `full` stays as it was and only one coordinate differs.
  expect(isSameScene(full, { ...full, elements: full.elements.with(0, { ...rect, x: 34 }) })).toBe(false)
})

// The first two already fail in `JSON.parse`; the rest parse, but are refused as scenes, the last
// for its width of 0.
test.each(['', '{', 'null', '[]', '{"width_mm":40}', '{"width_mm":0,"height_mm":12,"elements":[]}'])('%j is no label', (json) => {
  expect(labelSceneOf(json)).toBeUndefined()
})

test('a label with an element that cannot be read is damaged as a whole, so that no save loses it', () => {
  const elements = [rect, { ...rect, w: 'wide' }]
  expect(labelSceneOf(JSON.stringify({ width_mm: 40, height_mm: 12, elements }))).toBeUndefined()
})

// The code at x 25 has 5 mm left across and 8 down, and takes the smaller as its size.
test.each([
  ['a box keeps a millimetre on the label', rect, 30, 12, { x: 29, w: 1, y: 1.25, h: 10 }],
  ['a code stays square', qr, 30, 12, { x: 25, y: 4, size: 5 }],
  ['both ends of a line are pulled onto the label', line, 30, 12, { x: 0, y: 2, x2: 30, y2: 12, stroke: 1 }],
  ['a label below a millimetre leaves a sliver', rect, 0.5, 12, { x: 0, w: 0.5 }],
])('%s when the size changes', (_, element, width, height, expected) => {
  expect(clampLabelElement(element, width, height)).toMatchObject(expected)
})
