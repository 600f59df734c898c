/*
 * Lays resize handles and size buttons over the picture clicked in an editable area, and writes
 * the chosen width into that picture itself. watchSelectedImage turns page events into a position
 * for the component's state, and the frame is drawn there. A drag or a button changes the picture,
 * the resize watcher measures it again, and frame and shown width follow from that. onResize comes
 * at the end of a drag or after a button, so the owner isn't called on each move.
 */
import { useEffect, useState } from 'react'
import { rectOf } from '~/foundation/geometry/measure'
import { type Drag, usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { watchResize } from '~/foundation/window/watch-resize'
import { keepSelection } from '../editor/EditorButton'
import { applyImageWidth, clampImageWidth, imageWidthPresets, naturalImageWidth, renderedImageWidth, usableWidth } from './image-width'

interface ImageResizeHandlesProps {
  /** The editable area whose pictures are changed in place. */
  area: HTMLElement
  /** Holds the area; the handles are positioned in it. */
  wrapper: HTMLElement
  /** After each finished resize. */
  onResize(): void
}

interface SelectedImage {
  image: HTMLImageElement
  box: { left: number; top: number; width: number; height: number }
}

/** Tells which picture of the area was clicked and where it is, for as long as it stays selected. */
function watchSelectedImage(area: HTMLElement, wrapper: HTMLElement, tell: (selected?: SelectedImage) => void): () => void {
  let image: HTMLImageElement | undefined
  let unwatch: (() => void) | undefined
  const measure = () => {
    // An edit can take the picture out of the area while it is selected. Telling nothing then
    // clears the selection, and the handles go with it.
    if (!image || !area.contains(image)) return tell()
    const [{ left, top, width, height }, origin] = [rectOf(image), rectOf(wrapper)]
    // Both rectangles are measured alike, so their difference is a place within the wrapper: a
    // picture at left 130 in a wrapper at left 100 gets left 30.
    tell({ image, box: { left: left - origin.left, top: top - origin.top, width, height } })
  }
  const select = (target?: EventTarget | null) => {
    // The watch on the previous picture has to end before image is replaced, or its size changes
    // would go on calling measure.
    unwatch?.()
    // A click on anything but a picture, or a call without a target, ends the selection.
    image = target instanceof HTMLImageElement ? target : undefined
    unwatch = image && watchResize(image, measure)
    measure()
  }
  const listening = new AbortController()
  const { signal } = listening
  area.addEventListener('click', ({ target }) => select(target), { signal })
  area.addEventListener('keydown', () => select(), { signal })
  // Scrolling moves the picture but not the wrapper, so the box has to be worked out anew.
  area.addEventListener('scroll', measure, { signal })
  window.addEventListener('resize', measure, { signal })
  // The handles and size buttons stand in the wrapper but outside the area. Testing for the
  // wrapper keeps a press on them from ending the selection they work on.
  document.addEventListener('mousedown', (event) => event.composedPath().includes(wrapper) || select(), { signal })
  return () => {
    listening.abort()
    unwatch?.()
  }
}

/**
 * The direction is -1 on the left side, where moving outwards means a smaller x.
 */
const corners = [
  { place: '-top-1 -left-1 cursor-nwse-resize', direction: -1 },
  { place: '-top-1 -right-1 cursor-nesw-resize', direction: 1 },
  { place: '-bottom-1 -left-1 cursor-nesw-resize', direction: -1 },
  { place: '-right-1 -bottom-1 cursor-nwse-resize', direction: 1 },
]

/** Corner handles and usual sizes for the picture that was clicked. */
export function ImageResizeHandles({ area, wrapper, onResize }: ImageResizeHandlesProps) {
  const [selected, setSelected] = useState<SelectedImage>()
  const [isDragging, setDragging] = useState(false)
  useEffect(() => watchSelectedImage(area, wrapper, setSelected), [area, wrapper])
  if (!selected) return null

  const { image, box } = selected
  const width = `${Math.round(box.width)}px`
  // With room for 376 pixels, a wish for 900 becomes 376 and one for 10 becomes 40. The room is
  // measured at each call, so a changed window counts at once.
  const setWidth = (wanted: number) => applyImageWidth(image, clampImageWidth(wanted, usableWidth(area)))
  const choose = (wanted: number) => {
    setWidth(wanted)
    onResize()
  }
  const beginDrag = (direction: number): Drag => {
    // Taken once, at the start: moves are reckoned from this width, not from the one the last move
    // left.
    const startWidth = renderedImageWidth(image)
    setDragging(true)
    return {
      // From 200 pixels, pulling a left corner 30 to the left gives 200 + -1 * -30 = 230.
      onMove: ({ x }) => setWidth(startWidth + direction * x),
      onEnd() {
        setDragging(false)
        // Changing a style or an attribute fires no input event, so the owner has to be told.
        onResize()
      },
    }
  }
  return (
    <div className="pointer-events-none absolute inset-0 overflow-clip">
      <div className="absolute outline-2 outline-accent" style={box}>
        {corners.map(({ place, direction }) => (
          <Corner key={place} place={place} begin={() => beginDrag(direction)} />
        ))}
      </div>
      {isDragging && (
        <span
          className="absolute rounded-4 bg-ink px-1.5 text-caption text-white"
          style={{ left: box.left, top: Math.max(0, box.top - 22) }}
        >
          {width}
        </span>
      )}
      <div className="pointer-events-auto absolute top-1.5 right-2.5 flex items-center rounded-8 bg-sheet p-0.5 shadow-2">
        {imageWidthPresets.map((preset) => (
          <SizeButton
            key={preset.label}
            label={preset.label}
            hint={`${preset.label} (${preset.width}px)`}
            onClick={() => choose(preset.width)}
          />
        ))}
        <SizeButton label="원본" hint="원본 크기" onClick={() => choose(naturalImageWidth(image))} />
        <span className="px-2 text-muted text-small">{width}</span>
      </div>
    </div>
  )
}

function Corner({ place, begin }: { place: string; begin(): Drag }) {
  const drag = usePointerDrag(begin)
  // The layer around it lets the pointer through to the text, so a handle has to take it back.
  // Without touch-none a finger would scroll instead of drag; the after box widens the small
  // square's reach.
  const look = 'pointer-events-auto absolute size-2.5 touch-none border-2 border-accent bg-sheet after:absolute after:-inset-2'
  return <span {...drag} aria-hidden="true" data-resize-handle onMouseDown={keepSelection} className={classes(look, place)} />
}

function SizeButton({ label, hint, onClick }: { label: string; hint: string; onClick(): void }) {
  return (
    <Button variant="plain" size="small" {...tooltip(hint)} onMouseDown={keepSelection} onClick={onClick}>
      {label}
    </Button>
  )
}
