/*
 * Tests the editing steps and the shape geometry as plain functions, without rendering anything.
 * The small helpers chain the steps as a pointer would: begin at `origin`, extend through the
 * given points, then end. No step changes the state it is given, so all tests can start from the
 * same `nothing`.
 */
import { expect, test } from 'vitest'
import type { Point } from '~/platform/bridge/records'
import {
  type AnnotationEditing,
  type AnnotationTool,
  beginShape,
  endAll,
  endShape,
  endText,
  extendShape,
  redo,
  startEditing,
  undo,
} from './editing'
import { arrowHead, boxBetween, textBoxColor } from './shapes'

const origin = { x: 10, y: 10 }
const nothing = startEditing([])
/**
 * Without further points the draft stays as `beginShape` made it, starting and ending at `origin`.
 */
const drag = (editing: AnnotationEditing, ...to: Point[]) => to.reduce(extendShape, beginShape(editing, origin))
const draw = (editing: AnnotationEditing, ...to: Point[]) => endShape(drag(editing, ...to))
const type = (editing: AnnotationEditing, text: string) => ({ ...editing, entry: { pos: origin, text } })

// Arrows and boxes need 4 pixels along at least one axis: (13, 7) is 3 away on both and is
// dropped, (13, 20) is 10 down, and (6, 10) is exactly 4 to the left. A pen line needs two points,
// however close.
test.each<[AnnotationTool, Point[], number]>([
  ['arrow', [], 0],
  ['rect', [{ x: 13, y: 7 }], 0],
  ['rect', [{ x: 13, y: 20 }], 1],
  ['arrow', [{ x: 6, y: 10 }], 1],
  ['pen', [], 0],
  ['pen', [{ x: 10, y: 11 }], 1],
])('a %s drawn over %j leaves %d shape', (tool, points, count) => {
  expect(draw({ ...nothing, tool }, ...points).shapes).toHaveLength(count)
})

test('a text stays as it was typed, in the colour and size chosen last', () => {
  // Trimming only decides whether a text counts; the kept text below still has its spaces.
  expect(endText(type(nothing, '  ')).shapes).toEqual([])
  const { shapes, entry } = endText({ ...type(nothing, ' 여기 '), color: '#3b82f6', width: 8 })
  expect(shapes).toEqual([{ type: 'text', pos: origin, text: ' 여기 ', color: '#3b82f6', fontSize: 48 }])
  expect(entry).toBeNull()
})

test('what was taken back returns in its order, until something new is drawn', () => {
  const to = (x: number) => ({ x, y: 10 })
  const both = draw(draw(nothing, to(50)), to(60))
  const none = undo(undo(both))
  expect(none.shapes).toEqual([])
  // The shape undone last comes back first, so the one to 50 returns before the one to 60.
  expect(redo(redo(none)).shapes).toEqual(both.shapes)
  // Drawing to 70 empties the undone list, which leaves this `redo` nothing to bring back.
  expect(redo(draw(undo(both), to(70))).shapes).toMatchObject([{ end: to(50) }, { end: to(70) }])
})

test('finishing takes in the shape under the pointer and the text being typed', () => {
  // The draft is ended before the text, hence the order.
  expect(endAll(type(drag(nothing, { x: 50, y: 10 }), '여기')).shapes).toMatchObject([{ type: 'arrow' }, { type: 'text' }])
  expect(endAll(type(drag(nothing), ' ')).shapes).toEqual([])
})

test('an arrow has its head at the end, four strokes long', () => {
  const [tip, left, right] = arrowHead(origin, { x: 110, y: 10 }, 4) ?? []
  expect(tip).toEqual({ x: 110, y: 10 })
  // The corners lie 4 * 4 = 16 from the tip, 30 degrees either side of the shaft: 110 - 16 * cos
  // 30° = 96.14, and 10 ± 8.
  expect([left?.x, left?.y, right?.x, right?.y].map((value) => value?.toFixed(2))).toEqual(['96.14', '18.00', '96.14', '2.00'])
  // Half a pixel is below the least length of 1.
  expect(arrowHead(origin, { x: 10.5, y: 10 }, 4)).toBeNull()
})

test('a box is the same whichever corner it was drawn from', () => {
  const corner = { x: 4, y: 30 }
  expect(boxBetween(corner, origin)).toEqual({ x: 4, y: 10, width: 6, height: 20 })
  expect(boxBetween(origin, corner)).toEqual(boxBetween(corner, origin))
})

test('a white text does not lie on white', () => {
  expect(textBoxColor('#ffffff', 1)).not.toBe(textBoxColor('#ef4444', 1))
})
