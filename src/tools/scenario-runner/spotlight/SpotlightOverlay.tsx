import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { type Rect, windowSize } from '~/foundation/geometry/measure'
import { classes } from '~/foundation/kit/classes'
import { bubblePlace } from './bubble-place'
import { followTarget } from './target-rect'

interface SpotlightOverlayProps {
  /** The selector of the element that gets the light. */
  target?: string
  instruction?: string
  active: boolean
  /** The bubble's heading. */
  label?: string
}

/** Dims the page around one element and says what to do there. The page stays usable. */
export function SpotlightOverlay({ target, instruction, active, label = '여기를 클릭하세요' }: SpotlightOverlayProps) {
  return active && createPortal(<Spotlight target={target} instruction={instruction} label={label} />, document.body)
}

const margin = 6

function Spotlight({ target, instruction, label }: Pick<SpotlightOverlayProps, 'target' | 'instruction' | 'label'>) {
  const [rect, setRect] = useState<Rect>()
  useEffect(() => followTarget(target, (next) => setRect((held) => (isSame(held, next) ? held : next))), [target])

  const box = rect && {
    left: rect.left - margin,
    top: rect.top - margin,
    width: rect.width + 2 * margin,
    height: rect.height + 2 * margin,
  }
  return (
    // Where it veils nothing, its words stay readable above the dialog that they may be about.
    <div data-spotlight className={classes('pointer-events-none fixed inset-0 overflow-clip', box ? 'z-modal' : 'z-toast')}>
      {box && (
        <>
          <div
            style={box}
            className="absolute rounded-8 shadow-[0_0_0_200vmax_rgb(15_23_42/45%)] outline-2 outline-indigo-500 outline-offset-2 transition-all duration-move ease-move"
          />
          <div style={box} className="absolute animate-pulse rounded-8 ring-4 ring-indigo-500/40 transition-all duration-move ease-move" />
        </>
      )}
      {instruction && (
        <div
          role="status"
          style={rect && bubblePlace(rect, windowSize())}
          className={`absolute w-max max-w-[min(360px,calc(100%-16px))] rounded-12 bg-sheet px-4 py-3 shadow-3 ${rect ? '' : 'bottom-6 left-1/2 -translate-x-1/2'}`}
        >
          <p className="font-semibold text-accent-ink text-small">{rect ? label : '안내'}</p>
          <p className="mt-0.5 whitespace-pre-line text-ink">{instruction}</p>
        </div>
      )}
    </div>
  )
}

const isSame = (one: Rect | undefined, other: Rect | undefined) =>
  one?.left === other?.left && one?.top === other?.top && one?.width === other?.width && one?.height === other?.height
