import type { AnnotationShape, Point } from '~/platform/bridge/records'
import { annotationPalette } from './shapes'

export type AnnotationTool = AnnotationShape['type']

/** What an open editor holds. Each step below answers the next one. */
export interface AnnotationEditing {
  shapes: AnnotationShape[]
  /** What was taken back, the next to return at the end. */
  undone: readonly AnnotationShape[]
  /** The shape under the pointer. */
  draft: AnnotationShape | null
  /** The text being typed. */
  entry: { pos: Point; text: string } | null
  tool: AnnotationTool
  color: string
  width: number
}

export function startEditing(shapes: AnnotationShape[]): AnnotationEditing {
  return { shapes, undone: [], draft: null, entry: null, tool: 'arrow', color: annotationPalette[0] ?? '', width: 4 }
}

/** Texts grow with the stroke. */
export const annotationFontSize = (width: number) => 6 * width

/** A slip of the hand is no shape. */
const leastDrag = 4

function isDrawn(shape: AnnotationShape): boolean {
  switch (shape.type) {
    case 'text':
      return shape.text.trim() !== ''
    case 'pen':
      return shape.points.length >= 2
    default:
      return Math.abs(shape.end.x - shape.start.x) >= leastDrag || Math.abs(shape.end.y - shape.start.y) >= leastDrag
  }
}

function add(editing: AnnotationEditing, shape: AnnotationShape): AnnotationEditing {
  return isDrawn(shape) ? { ...editing, shapes: [...editing.shapes, shape], undone: [] } : editing
}

/** The pointer goes down. */
export function beginShape(editing: AnnotationEditing, at: Point): AnnotationEditing {
  const { tool, color, width } = editing
  if (tool === 'text') return { ...editing, entry: { pos: at, text: '' } }
  const draft: AnnotationShape =
    tool === 'pen' ? { type: tool, points: [at], color, width } : { type: tool, start: at, end: at, color, width }
  return { ...editing, draft }
}

export function extendShape(editing: AnnotationEditing, to: Point): AnnotationEditing {
  const { draft } = editing
  if (!draft || draft.type === 'text') return editing
  if (draft.type === 'pen') return { ...editing, draft: { ...draft, points: [...draft.points, to] } }
  return { ...editing, draft: { ...draft, end: to } }
}

export function endShape(editing: AnnotationEditing): AnnotationEditing {
  return editing.draft ? add({ ...editing, draft: null }, editing.draft) : editing
}

/** The text takes the colour and size chosen by now, not those of its beginning. */
export function endText(editing: AnnotationEditing): AnnotationEditing {
  const { entry, color, width } = editing
  return entry ? add({ ...editing, entry: null }, { type: 'text', ...entry, color, fontSize: annotationFontSize(width) }) : editing
}

/** Takes in whatever is still under way. */
export const endAll = (editing: AnnotationEditing) => endText(endShape(editing))

export function undo(editing: AnnotationEditing): AnnotationEditing {
  const last = editing.shapes.at(-1)
  return last ? { ...editing, shapes: editing.shapes.slice(0, -1), undone: [...editing.undone, last] } : editing
}

export function redo(editing: AnnotationEditing): AnnotationEditing {
  const next = editing.undone.at(-1)
  return next ? { ...editing, shapes: [...editing.shapes, next], undone: editing.undone.slice(0, -1) } : editing
}
