import { clamp } from '~/foundation/geometry/clamp'

const minZoom = 0.4
const maxZoom = 5
const maxWidth = 20_000
/** Far beyond any mail that somebody wrote, since the end of a higher one can't be reached. */
const maxHeight = 1_000_000
/** Rounding makes a mail that fits look this much too wide. */
const widthTolerance = 2
const heightMargin = 4

/** The zoom of one body; null until it was first fitted to the width. */
export interface Zoom {
  factor: number | null
}

export interface FrameBoxes {
  /** Scrolls sideways. */
  outer: HTMLElement
  /** Takes the room of the scaled frame, which a transform alone does not. */
  middle: HTMLElement
  frame: HTMLIFrameElement
}

export interface FrameFit {
  measure(): void
  zoomFactor(): number
  zoomTo(factor: number): void
}

/** Sizes the frame to its document, so that it never scrolls by itself, and shrinks a wide mail once to the room there is. */
export function createFrameFit({ outer, middle, frame }: FrameBoxes, zoom: Zoom): FrameFit {
  let width = 0
  let height = 0
  const zoomFactor = () => zoom.factor ?? 1

  function applySize() {
    Object.assign(frame.style, { width: `${width}px`, height: `${height}px`, transform: `scale(${zoomFactor()})` })
    Object.assign(middle.style, { width: `${Math.floor(width * zoomFactor())}px`, height: `${Math.ceil(height * zoomFactor())}px` })
  }

  return {
    measure() {
      const page = frame.contentDocument
      const available = outer.clientWidth
      if (!page?.body || available <= 0) return
      // A document is never smaller than its frame, so the frame shrinks for the measurement. The middle box holds its place.
      Object.assign(frame.style, { width: `${available}px`, height: '1px' })
      const pageWidth = Math.max(page.body.scrollWidth, page.documentElement.scrollWidth)
      width = pageWidth > available + widthTolerance ? Math.min(pageWidth, maxWidth) : available
      frame.style.width = `${width}px`
      height = Math.min(Math.max(page.body.scrollHeight, page.documentElement.scrollHeight) + heightMargin, maxHeight)
      zoom.factor ??= Math.max(minZoom, available / width)
      applySize()
    },
    zoomFactor,
    zoomTo(factor) {
      zoom.factor = clamp(factor, minZoom, maxZoom)
      applySize()
    },
  }
}
