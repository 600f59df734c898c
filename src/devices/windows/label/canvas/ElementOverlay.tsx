/*
 * Lays a focusable outline over each drawn element, so that the keyboard and assistive technology
 * can reach what is otherwise only a picture. Positions come in millimetres and are turned into
 * pixels by the canvas's scale. Focus selects through onSelect, while a corner drag is passed up
 * with the element it began on.
 */
import { ImagePlus } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { CornerHandles, type LabelDrag } from '../../../labels/editing/CornerHandles'
import type { Corner } from '../../../labels/editing/corner-resize'
import { elementExtent, noPicture } from '../../../labels/scene/elements'
import type { BoxElement, LabelElement } from '../../../labels/scene/label-scene'
import { elementKindLabels } from '../properties/element-kinds'

interface ElementOverlayProps {
  element: LabelElement
  pixelsPerMm: number
  isSelected: boolean
  onSelect(): void
  onResize(element: BoxElement, corner: Corner): LabelDrag
}

/** An element's outline over the drawn label, with the handles of the selected one. The pointer goes through; the Tab key selects. */
export function ElementOverlay({ element, pixelsPerMm, isSelected, onSelect, onResize }: ElementOverlayProps) {
  const { type, x, y } = element
  const { width, height } = elementExtent(element)
  // Read out after the kind, so that two texts can be told apart. The other kinds have no content,
  // and trim removes the space left behind.
  const content = type === 'text' ? element.text : type === 'qr' ? element.data : ''
  // A line gets no outline or corner handles, only a dot at each end. The box starts at the line's
  // first point, so the second dot is placed by the difference: from x 10 to x2 30 at 25 pixels
  // per millimetre it sits 500 pixels to the right, and a line drawn leftwards gives a negative
  // offset.
  return (
    <div
      role="option"
      tabIndex={0}
      aria-selected={isSelected}
      aria-label={`${elementKindLabels[type]} ${content}`.trim()}
      onFocus={onSelect}
      className={classes(
        'absolute grid place-items-center text-indigo-500',
        type !== 'line' && (isSelected ? 'outline-[1.5px] outline-accent outline-solid' : 'outline-1 outline-accent-focus outline-dashed'),
      )}
      style={{ left: x * pixelsPerMm, top: y * pixelsPerMm, width: width * pixelsPerMm, height: height * pixelsPerMm }}
    >
      {type === 'image' && element.dataUrl === noPicture && <ImagePlus size={20} />}
      {isSelected && type !== 'line' && <CornerHandles onResize={(corner) => onResize(element, corner)} />}
      {isSelected && type === 'line' && (
        <>
          <LineEndpointDot left={0} top={0} />
          <LineEndpointDot left={(element.x2 - x) * pixelsPerMm} top={(element.y2 - y) * pixelsPerMm} />
        </>
      )}
    </div>
  )
}

/**
 * Half its own size is taken off both ways, so left and top name its centre.
 */
function LineEndpointDot({ left, top }: { left: number; top: number }) {
  return <span className="absolute size-2.5 -translate-1/2 rounded-full border-2 border-accent bg-white" style={{ left, top }} />
}
