import type { Point } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { type Corner, cornerPlaces, corners } from './corner-resize'

/** What a drag on the label changes; `moved` is in pixels. */
export interface LabelDrag {
  onMove(moved: Point): void
  onEnd(): void
}

interface CornerHandlesProps {
  onResize(corner: Corner): LabelDrag
}

/** Small squares on the corners of a selected box, which must be positioned. */
export function CornerHandles({ onResize }: CornerHandlesProps) {
  return corners.map((corner) => <CornerHandle key={corner} corner={corner} begin={() => onResize(corner)} />)
}

function CornerHandle({ corner, begin }: { corner: Corner; begin(): LabelDrag }) {
  const drag = usePointerDrag((event) => {
    // The press is not meant for what lies around or under the handle.
    event.stopPropagation()
    event.preventDefault()
    return begin()
  })
  return (
    <span
      {...drag}
      data-corner={corner}
      className="pointer-events-auto absolute z-1 size-2 -translate-1/2 touch-none border border-accent bg-white after:absolute after:-inset-1.5"
      style={cornerPlaces[corner]}
    />
  )
}
