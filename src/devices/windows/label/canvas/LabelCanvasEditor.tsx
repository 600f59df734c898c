/*
 * Shows the label as large as the area allows and turns pointer and key input into changes of the
 * scene. The measured area gives the zoom, and the zoom gives the pixels per millimetre by which
 * all positions are converted. A press finds an element by hit test, selects it and returns a drag
 * that moves it, or one end of a line. Every change goes to the designer first, and the scene from
 * before it is then recorded for undo.
 */
import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { type Point, pointIn, type Size } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { watchResize } from '~/foundation/window/watch-resize'
import { dotsPerMm } from '../../../labels/drawing/draw-element'
import type { LabelDrag } from '../../../labels/editing/CornerHandles'
import { LiveLabel } from '../../../labels/editing/LiveLabel'
import type { LabelElement, LabelScene } from '../../../labels/scene/label-scene'
import type { Designer } from '../state/use-designer'
import { ElementOverlay } from './ElementOverlay'
import { moveElement, moveLineEnd, nudgeElement, resizeElement } from './gestures'
import { labelElementHitTest, pickLineEndpoint } from './hit-test'

/**
 * Pixels kept free on each side when the zoom is worked out.
 */
const margin = 48
const endpointRadiusMm = 1.5

const unmeasured: Size = { width: 0, height: 0 }

/** Screen pixels for each dot, so that the label fits into the area. */
export function fittingZoom(area: Size, { width_mm, height_mm }: Pick<LabelScene, 'width_mm' | 'height_mm'>): number {
  // Before the first measurement the size is zero, which would make both ratios negative; a
  // middling zoom stands in.
  if (area.width === 0 || area.height === 0) return 4
  // With 8 dots to the millimetre, an area 1096 wide and a label of 40 mm give 1000 / 320 = 3.125.
  const across = (area.width - 2 * margin) / (width_mm * dotsPerMm)
  const down = (area.height - 2 * margin) / (height_mm * dotsPerMm)
  // The tighter direction decides. Below 2.5 the label no longer fits and the area scrolls; above
  // 10 a small label stops growing.
  return clamp(Math.min(across, down), 2.5, 10)
}

/**
 * Unit steps, with y growing downwards. A key that is not listed gives undefined and is passed
 * over.
 */
const arrows: Record<string, Point> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
}

/**
 * Selects count as well, because the arrow keys change their value. The window's shortcuts use
 * this test too.
 */
export const isTyping = ({ target }: KeyboardEvent): boolean =>
  target instanceof HTMLElement && (target.matches('input, textarea, select') || target.isContentEditable)

interface LabelCanvasEditorProps {
  designer: Designer
  /** Shows the label as this method would print it. */
  dither: string | undefined
}

/** The label, as large as there is room for. Its elements are pressed, dragged, resized by their corners and moved by the arrow keys. */
export function LabelCanvasEditor({ designer, dither }: LabelCanvasEditorProps) {
  const { scene, selected, change, record } = designer
  const [size, setSize] = useState(unmeasured)
  const cardRef = useRef<HTMLDivElement>(null)
  const watchSize = (area: HTMLElement | null) => {
    if (!area) return
    // The layout size of the area itself, which does not grow with the scrolled content.
    const measure = () => setSize({ width: area.offsetWidth, height: area.offsetHeight })
    measure()
    return watchResize(area, measure)
  }
  const zoom = fittingZoom(size, scene)
  // At a zoom of 3.125 a millimetre takes 25 pixels, so a label of 40 mm is drawn 1000 wide.
  const pixelsPerMm = dotsPerMm * zoom
  const width = scene.width_mm * pixelsPerMm
  const height = scene.height_mm * pixelsPerMm

  /** One gesture is one step back, also one that moved nothing. */
  const drag = (changed: (by: Point) => LabelElement): LabelDrag => ({
    // The offset counts from the start of the gesture and is applied to the element as it was
    // then, so moves do not add up and a clamped element follows again once the pointer returns.
    // At 25 pixels per millimetre, 50 pixels are 2 mm.
    onMove: ({ x, y }) => change(changed({ x: x / pixelsPerMm, y: y / pixelsPerMm })),
    // This is the scene of the render in which the gesture began, not the moved one, so undo goes
    // back to before the drag.
    onEnd: () => record(scene),
  })

  function press(event: PointerEvent<HTMLElement>): LabelDrag | undefined {
    if (!cardRef.current) return undefined
    const { x, y } = pointIn(cardRef.current, event)
    const point = { x: x / pixelsPerMm, y: y / pixelsPerMm }
    // Searched from the end, so where elements overlap the later one, whose outline also lies on
    // top, is taken.
    const element = scene.elements.findLast((candidate) => labelElementHitTest(candidate, point))
    // A press on empty ground passes undefined and so clears the selection.
    designer.select(element?.id)
    if (!element) return undefined
    // Asked only once the line itself has been hit. On a long thin line, a press 1.4 mm before the
    // end takes the end, and one 1.6 mm before it moves the whole line.
    const end = element.type === 'line' && pickLineEndpoint(element, point, endpointRadiusMm)
    if (element.type === 'line' && end) {
      // moveLineEnd wants a position, not an offset, so the end goes to where the pointer is.
      return drag((by) => moveLineEnd(element, end, { x: point.x + by.x, y: point.y + by.y }, scene))
    }
    return drag((by) => moveElement(element, by, scene))
  }

  useShortcuts((event) => {
    // Modified keys are left alone, so Ctrl+Z reaches only the window's handler.
    if (!selected || isTyping(event) || event.ctrlKey || event.metaKey || event.altKey) return
    const arrow = arrows[event.key]
    if (event.key === 'Delete' || event.key === 'Backspace') designer.remove(selected.id)
    else if (arrow) {
      // In millimetres: a tenth for fine placing, a whole one with Shift.
      const step = event.shiftKey ? 1 : 0.1
      change(nudgeElement(selected, { x: arrow.x * step, y: arrow.y * step }))
      // Each key press is a step of its own in the history, recorded with the scene before it.
      record(scene)
    } else return
    // Without this the arrow keys would scroll the canvas as well.
    event.preventDefault()
  })

  // The card lets the pointer through, so presses land on the section, which owns the drag. The
  // badges lie outside the section and stay put while it scrolls.
  return (
    <div className="relative min-h-0 min-w-0 flex-1 bg-frame">
      {/* A large label is wider than the area at the least zoom; it scrolls. */}
      <section
        ref={watchSize}
        aria-label="라벨 캔버스"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: what scrolls must be in reach of the keyboard.
        tabIndex={0}
        {...usePointerDrag(press)}
        className="absolute inset-0 touch-none select-none overflow-auto -outline-offset-2"
      >
        <div className="grid min-h-full w-max min-w-full place-items-center p-8">
          <div
            ref={cardRef}
            data-label-card=""
            className="pointer-events-none relative overflow-visible bg-white shadow-2"
            style={{ width, height }}
          >
            <LiveLabel scene={scene} dither={dither} />
            <div role="listbox" aria-label="요소" className="absolute inset-0">
              {scene.elements.map((element) => (
                <ElementOverlay
                  key={element.id}
                  element={element}
                  pixelsPerMm={pixelsPerMm}
                  isSelected={element.id === selected?.id}
                  onSelect={() => designer.select(element.id)}
                  onResize={(box, corner) => drag((by) => resizeElement(box, corner, by, scene))}
                />
              ))}
            </div>
          </div>
        </div>
      </section>
      {selected && (
        <Badge className="top-3 left-3">
          {selected.type} · ({selected.x.toFixed(1)}, {selected.y.toFixed(1)})mm
        </Badge>
      )}
      <Badge className="right-3 bottom-3">
        {scene.width_mm} × {scene.height_mm}mm · {zoom.toFixed(1)}×
      </Badge>
    </div>
  )
}

/**
 * Its className has to place it, as it is positioned absolutely; presses pass through to the
 * canvas below.
 */
function Badge({ className, children }: { className: string; children: ReactNode }) {
  return (
    <span
      className={`pointer-events-none absolute rounded-6 border border-line bg-sheet px-2 py-0.5 font-mono text-caption text-soft ${className}`}
    >
      {children}
    </span>
  )
}
