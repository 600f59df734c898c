/*
 * Fetches the frozen picture of one display, lets the user drag a box over it and sends that part
 * back to the host as a PNG. During the drag the box is kept in window units; on release it is
 * converted to picture pixels and cut out by the helpers from region. Escape and the end of a drag
 * report through the same gate, so whichever comes first settles the session. A region that cannot
 * be cut out or delivered is turned into a cancel.
 */
import { useRef, useState } from 'react'
import { type Box, boxBetween } from '~/foundation/annotations/shapes'
import { useLoad } from '~/foundation/async/use-load'
import { clamp } from '~/foundation/geometry/clamp'
import { type Point, pointOf, windowSize } from '~/foundation/geometry/measure'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { useEscape } from '~/foundation/kit/layers/keys'
import { type CaptureOverlayBackground, cutOut, isRegion, nativeRegion } from './region'

interface CaptureOverlayWindowProps {
  displayId: string
  sessionId: string
}

/** Lies over a display that stands still, and cuts out what the user drags over. The host closes it. */
export function CaptureOverlayWindow({ displayId, sessionId }: CaptureOverlayWindowProps) {
  // A missing background is thrown as an error, so the user reads a message instead of facing a
  // black window.
  const { data: background, error } = useLoad('background', async () => {
    const frozen = await api.capture.overlayBg({ session: sessionId, display: displayId })
    if (!frozen) throw new Error('overlay 배경을 받을 수 없습니다')
    return frozen
  })
  const isDone = useRef(false)
  /** The first answer counts. */
  const end = (answer: () => Promise<unknown>) => {
    // The flag is a ref and is set before the answer starts, so a second call sees it at once.
    // State would change only with the next render and let both through.
    if (isDone.current) return
    isDone.current = true
    void answer()
  }
  // Registered here and not in the picture's component, so Escape also works while the background
  // is loading or has failed.
  useEscape(true, () => end(cancelRegion))

  return (
    <main className="grid h-full cursor-crosshair select-none place-items-center overflow-hidden bg-black text-reading text-white">
      {error && <p role="alert">{error}</p>}
      {background && <FrozenDisplay background={background} onEnd={end} />}
    </main>
  )
}

/**
 * Swallows a rejected cancel, so callers can drop the promise without an unhandled rejection.
 */
async function cancelRegion(): Promise<void> {
  // The host may have closed the selection by itself.
  await api.capture.region.cancel().catch(() => undefined)
}

interface FrozenDisplayProps {
  background: CaptureOverlayBackground
  onEnd(answer: () => Promise<unknown>): void
}

const labelHeight = 24

function FrozenDisplay({ background, onEnd }: FrozenDisplayProps) {
  const picture = useRef<HTMLImageElement>(null)
  const [selection, setSelection] = useState<Box | null>(null)

  const finish = async (region: Box) => {
    try {
      // The crop is made while the argument is built, so a picture that is not ready throws before
      // the host is called and ends in the same catch as a rejected call.
      await api.capture.region.finish({ cancelled: false, ...cutOut(picture.current, nativeRegion(region, background)) })
    } catch (failure) {
      console.error('[capture-overlay]', failure)
      await cancelRegion()
    }
  }
  const drag = usePointerDrag((event) => {
    const start = pointOf(event)
    // The pointer may go on to another display; the picture ends here.
    const display = windowSize()
    // The move is a distance from the start, not a position. On a display 1920 wide, a start at
    // 1800 and a move of 300 give 2100, which is clamped to 1920.
    const regionAfter = (moved: Point) =>
      boxBetween(start, { x: clamp(start.x + moved.x, 0, display.width), y: clamp(start.y + moved.y, 0, display.height) })
    setSelection(regionAfter({ x: 0, y: 0 }))
    return {
      onMove: (moved) => setSelection(regionAfter(moved)),
      onEnd: (moved) => {
        const region = regionAfter(moved)
        // A click without movement gives a box of 0 by 0, which is no region, so it cancels.
        onEnd(isRegion(region) ? () => finish(region) : cancelRegion)
      },
    }
  })

  return (
    <div {...drag} className="fixed inset-0 touch-none">
      <img
        ref={picture}
        src={`data:image/png;base64,${background.pngBase64}`}
        alt=""
        draggable={false}
        className="pointer-events-none size-full object-fill"
      />
      {selection ? (
        <>
          <div
            className="pointer-events-none absolute outline-2 outline-white shadow-[0_0_0_200vmax_rgb(0_0_0/45%)]"
            style={{ left: selection.x, top: selection.y, width: selection.width, height: selection.height }}
          />
          <p
            className="pointer-events-none absolute rounded-4 bg-black/75 px-1.5 text-small"
            style={{ left: selection.x, top: Math.max(0, selection.y - labelHeight) }}
          >
            {Math.round(selection.width)} × {Math.round(selection.height)}
          </p>
        </>
      ) : (
        <p className="pointer-events-none absolute inset-0 grid place-items-center bg-black/45">
          마우스로 영역을 드래그하세요 — ESC 로 취소
        </p>
      )}
    </div>
  )
}
