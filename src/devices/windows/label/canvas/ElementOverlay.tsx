import { ImagePlus } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { CornerHandles, type LabelDrag } from '../../../labels/editing/CornerHandles'
import type { Corner } from '../../../labels/editing/corner-resize'
import { elementExtent, noPicture } from '../../../labels/scene/elements'
import type { BoxElement, LabelElement } from '../../../labels/scene/label-scene'

interface ElementOverlayProps {
  element: LabelElement
  pixelsPerMm: number
  isSelected: boolean
  onResize(element: BoxElement, corner: Corner): LabelDrag
}

/** An element's outline over the drawn label, with the handles of the selected one. */
export function ElementOverlay({ element, pixelsPerMm, isSelected, onResize }: ElementOverlayProps) {
  const { x, y } = element
  if (element.type === 'line') {
    if (!isSelected) return null
    return (
      <>
        <LineEndpointDot left={x * pixelsPerMm} top={y * pixelsPerMm} />
        <LineEndpointDot left={element.x2 * pixelsPerMm} top={element.y2 * pixelsPerMm} />
      </>
    )
  }
  const { width, height } = elementExtent(element)
  const isEmptyPicture = element.type === 'image' && element.dataUrl === noPicture
  return (
    <div
      data-element={element.id}
      className={classes(
        'absolute grid place-items-center text-indigo-500',
        isSelected ? 'outline-[1.5px] outline-accent outline-solid' : 'outline-1 outline-accent-focus outline-dashed',
      )}
      style={{ left: x * pixelsPerMm, top: y * pixelsPerMm, width: width * pixelsPerMm, height: height * pixelsPerMm }}
    >
      {isEmptyPicture && <ImagePlus size={20} />}
      {isSelected && <CornerHandles onResize={(corner) => onResize(element, corner)} />}
    </div>
  )
}

function LineEndpointDot({ left, top }: { left: number; top: number }) {
  return <span className="absolute size-2.5 -translate-1/2 rounded-full border-2 border-accent bg-white" style={{ left, top }} />
}
