/*
 * Paints a single annotation shape onto a 2D canvas context, with the geometry taken from the
 * shared shape helpers. The exported function sets the stroke and fill styles, picks the drawing
 * by the shape's type and puts the context back as it was, so one shape's settings do not leak
 * into the next.
 */
import type { AnnotationShape, Point } from '~/platform/bridge/records'
import { annotationFontFamily, arrowHead, boxBetween, textBox, textBoxColor } from './shapes'

function strokeLine(context: CanvasRenderingContext2D, points: readonly Point[]) {
  context.beginPath()
  // On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
  for (const { x, y } of points) context.lineTo(x, y)
  context.stroke()
}

function drawArrowHead(context: CanvasRenderingContext2D, start: Point, end: Point, width: number) {
  const corners = arrowHead(start, end, width)
  if (!corners) return
  context.beginPath()
  for (const { x, y } of corners) context.lineTo(x, y)
  // Filling closes the triangle by itself.
  context.fill()
}

function drawText(context: CanvasRenderingContext2D, { pos, text, color, fontSize }: Extract<AnnotationShape, { type: 'text' }>) {
  // Has to come before `measureText`, which measures in the current font.
  context.font = `600 ${fontSize}px ${annotationFontFamily}`
  // At size 24 the box starts 4.8 left of the text and 24 above its baseline, and is 31.2 high.
  const { x, y, width, height } = textBox(pos, fontSize, context.measureText(text).width)
  context.fillStyle = textBoxColor(color, 0.85)
  context.fillRect(x, y, width, height)
  context.fillStyle = color
  context.fillText(text, pos.x, pos.y)
}

/** Draws one mark onto a surface that has the pixels of the picture. */
export function drawAnnotationShape(context: CanvasRenderingContext2D, shape: AnnotationShape): void {
  context.save()
  context.lineCap = 'round'
  context.lineJoin = 'round'
  context.strokeStyle = shape.color
  context.fillStyle = shape.color
  // A text has a font size but no stroke width.
  if (shape.type !== 'text') context.lineWidth = shape.width
  switch (shape.type) {
    case 'arrow':
      strokeLine(context, [shape.start, shape.end])
      drawArrowHead(context, shape.start, shape.end, shape.width)
      break
    case 'rect': {
      const { x, y, width, height } = boxBetween(shape.start, shape.end)
      context.strokeRect(x, y, width, height)
      break
    }
    case 'pen':
      strokeLine(context, shape.points)
      break
    case 'text':
      drawText(context, shape)
  }
  context.restore()
}
