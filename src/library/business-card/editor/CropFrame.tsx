/*
 * Lets the user fit a four-cornered outline to a photo by dragging round handles or by pressing
 * arrow keys on them. The quad belongs to the caller and is kept in photo pixels, while the
 * handles work in shares of the photo, so the size on screen does not enter the quad. A pointer
 * position becomes a share in `shareAt`, the handle passes it to `onMove`, and the frame clamps
 * it, scales it to pixels and hands a new quad to `onChange`. Nothing here stores the quad, so a
 * move shows once the caller renders with the new value.
 */
import { type KeyboardEvent, useRef } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { type Point, pointIn, rectOf } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { type CardQuad, withCorner } from '../image/quad'

/**
 * In the order of the quad's corners, since the index is also the place given to `withCorner`. The
 * names serve as keys too, so they must differ.
 */
const cornerNames = ['왼쪽 위', '오른쪽 위', '오른쪽 아래', '왼쪽 아래']
/**
 * Shares, not pixels: on a photo 4000 pixels wide, one press to the right moves the corner by 20
 * of them.
 */
const arrowSteps: Record<string, Point> = {
  ArrowLeft: { x: -0.005, y: 0 },
  ArrowRight: { x: 0.005, y: 0 },
  ArrowUp: { x: 0, y: -0.005 },
  ArrowDown: { x: 0, y: 0.005 },
}

interface CropFrameProps {
  img: HTMLImageElement
  quad: CardQuad
  onChange(quad: CardQuad): void
}

/** The photo, as large as fits its place, with the quad over it. */
export function CropFrame({ img, quad, onChange }: CropFrameProps) {
  const { naturalWidth: width, naturalHeight: height } = img
  const frameRef = useRef<HTMLDivElement>(null)

  function shareAt(pointer: Pick<MouseEvent, 'clientX' | 'clientY'>): Point | undefined {
    if (!frameRef.current) return undefined
    const { x, y } = pointIn(frameRef.current, pointer)
    const frame = rectOf(frameRef.current)
    // In a frame 600 wide, an x of 150 gives 0.25. The result is not clamped here, so it may lie
    // outside 0 to 1 until the frame's `onMove` limits it.
    return { x: x / frame.width, y: y / frame.height }
  }

  // The width is the smaller of two fits: a 3000 by 2000 photo gets 100cqw or 150cqh, the latter
  // being the width at which its height fills the place. The drawing's viewBox is the photo's
  // natural size, so the polygon takes the quad's numbers unchanged.
  return (
    <div className="grid min-h-0 flex-1 place-items-center [container-type:size]">
      <div
        ref={frameRef}
        className="relative select-none"
        style={{ aspectRatio: `${width} / ${height}`, width: `min(100cqw, ${(100 * width) / height}cqh)` }}
      >
        <Photo img={img} />
        <svg
          aria-hidden="true"
          viewBox={`0 0 ${width} ${height}`}
          preserveAspectRatio="none"
          className="pointer-events-none absolute size-full"
        >
          <polygon
            points={quad.map(({ x, y }) => `${x},${y}`).join(' ')}
            strokeWidth={Math.max(2, width / 240)}
            className="fill-accent/15 stroke-accent"
          />
        </svg>
        {quad.map(({ x, y }, corner) => (
          <CornerHandle
            key={cornerNames[corner]}
            label={`${cornerNames[corner]} 모서리`}
            share={{ x: x / width, y: y / height }}
            shareAt={shareAt}
            onMove={(share) => onChange(withCorner(quad, corner, { x: clamp(share.x, 0, 1) * width, y: clamp(share.y, 0, 1) * height }))}
          />
        ))}
      </div>
    </div>
  )
}

/**
 * Shows the very element that was loaded, since the address of a new capture is gone by now. On a layer of its own,
 * it is not painted again with each move of a corner.
 */
function Photo({ img }: { img: HTMLImageElement }) {
  return (
    <div
      ref={(place) => place?.replaceChildren(img)}
      role="img"
      aria-label="명함 사진"
      className="absolute size-full will-change-transform *:pointer-events-none *:size-full"
    />
  )
}

/** Its places are shares of the photo's width and height. */
interface CornerHandleProps {
  label: string
  share: Point
  shareAt(pointer: Pick<MouseEvent, 'clientX' | 'clientY'>): Point | undefined
  onMove(share: Point): void
}

function CornerHandle({ label, share, shareAt, onMove }: CornerHandleProps) {
  const drag = usePointerDrag((press) => {
    press.preventDefault()
    // Without a frame to measure, the corner is given its present share and so stays put.
    return { onMove: (_, event) => onMove(shareAt(event) ?? share) }
  })

  function onKeyDown(event: KeyboardEvent) {
    const step = arrowSteps[event.key]
    // Other keys, such as Tab, keep their usual effect.
    if (!step) return
    event.preventDefault()
    // May step over the edge, as from 0.998 to 1.003; the frame's clamp brings that back to 1.
    onMove({ x: share.x + step.x, y: share.y + step.y })
  }

  return (
    <button
      type="button"
      aria-label={label}
      {...drag}
      onKeyDown={onKeyDown}
      className="absolute size-5 -translate-1/2 cursor-move touch-none rounded-full border-2 border-white bg-accent shadow-2"
      style={{ left: `${share.x * 100}%`, top: `${share.y * 100}%` }}
    />
  )
}
