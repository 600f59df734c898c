/*
 * Turns stored marks into SVG elements in the picture's own pixel coordinates.
 * annotationSvgElement picks the element by the mark's type and takes the geometry from the
 * helpers in shapes. Text needs its width for the box behind it, which comes from one canvas
 * context shared by all calls.
 */
import type { ReactNode } from 'react'
import { annotationFontFamily, arrowHead, boxBetween, textBox, textBoxColor } from '~/foundation/annotations/shapes'
import type { AnnotationShape, Point } from '~/platform/bridge/records'

/**
 * The form that SVG expects for points: (1,2) and (3,4) become "1,2 3,4".
 */
const pointList = (points: readonly Point[]) => points.map(({ x, y }) => `${x},${y}`).join(' ')

/**
 * Undefined until the first text mark, so no canvas is made for pictures without text. Null means
 * the browser gave no context, and `??=` then tries again at the next call.
 */
let ruler: CanvasRenderingContext2D | null | undefined

/** As the canvas of the editor measures it. */
function textWidth(text: string, fontSize: number): number {
  ruler ??= document.createElement('canvas').getContext('2d')
  // Without a context the text still appears, only with a box that allows no width for it.
  if (!ruler) return 0
  ruler.font = `600 ${fontSize}px ${annotationFontFamily}`
  return ruler.measureText(text).width
}

/** One mark of a picture as part of a vector layer, looking as the editor drew it; nothing for a mark of an unknown kind. */
export function annotationSvgElement(shape: AnnotationShape, key: string | number): ReactNode {
  const color = shape.color || '#000000'
  switch (shape.type) {
    case 'arrow': {
      const { start, end, width } = shape
      const head = arrowHead(start, end, width)
      // An arrow whose ends coincide, such as (9,9) to (9,9), has no direction and so no head; it
      // is left out as a whole.
      if (!head) return null
      return (
        <g key={key} stroke={color} fill={color}>
          <line x1={start.x} y1={start.y} x2={end.x} y2={end.y} strokeWidth={width} strokeLinecap="round" />
          <polygon points={pointList(head)} stroke="none" />
        </g>
      )
    }
    // The corners may come in either order: a drag from (30,30) to (10,5) gives x 10, y 5, width
    // 20 and height 25.
    case 'rect':
      return (
        <rect
          key={key}
          {...boxBetween(shape.start, shape.end)}
          fill="none"
          stroke={color}
          strokeWidth={shape.width}
          strokeLinejoin="round"
        />
      )
    case 'pen':
      // A single point makes no line.
      if (shape.points.length < 2) return null
      return (
        <polyline
          key={key}
          points={pointList(shape.points)}
          fill="none"
          stroke={color}
          strokeWidth={shape.width}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      )
    case 'text': {
      const { pos, text, fontSize } = shape
      // SVG paints in document order, so the box must precede the text or it would cover it.
      // whitespace-pre keeps runs of spaces, which the measured width includes.
      return (
        <g key={key}>
          <rect {...textBox(pos, fontSize, textWidth(text, fontSize))} fill={textBoxColor(color, 0.85)} />
          <text {...pos} fill={color} fontSize={fontSize} fontWeight={600} fontFamily={annotationFontFamily} className="whitespace-pre">
            {text}
          </text>
        </g>
      )
    }
    default:
      // A mark of an unknown kind is skipped without an error, so the others on the picture still
      // show.
      return null
  }
}
