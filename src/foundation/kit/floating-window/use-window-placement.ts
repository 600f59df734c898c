import { useEffect, useRef, useState } from 'react'
import type { Point } from '~/foundation/geometry/measure'
import type { Drag } from '~/foundation/geometry/pointer-drag'
import {
  centredWindowRect,
  clampWindowRect,
  getWindowViewport,
  maximisedWindowRect,
  moveWindowRect,
  readWindowGeometry,
  resizeRectFromEdge,
  type WindowEdge,
  type WindowRect,
  type WindowSize,
  writeWindowGeometry,
} from './window-geometry'

interface Placement {
  shown: WindowRect
  /** Where its user or its owner wants the window while it is not maximised. It may be larger than the page is now. */
  normal: WindowRect
  maximized: boolean
}

/** Fitted into the page as it is now. */
function place(rect: WindowRect, maximized: boolean): Placement {
  const viewport = getWindowViewport()
  return { shown: maximized ? maximisedWindowRect(viewport) : clampWindowRect(rect, viewport), normal: rect, maximized }
}

function firstPlacement(storageKey: string | undefined, defaultSize: WindowSize): Placement {
  const stored = storageKey ? readWindowGeometry(storageKey) : undefined
  return stored ? place(stored, stored.maximized) : place(centredWindowRect(getWindowViewport(), defaultSize), false)
}

/** Gives the whole page the gesture's pointer shape and keeps text from being selected, until the returned function is called. */
function holdPointer(cursor: string): () => void {
  const { style } = document.body
  const before = { cursor: style.cursor, userSelect: style.userSelect }
  Object.assign(style, { cursor, userSelect: 'none' })
  return () => void Object.assign(style, before)
}

/** A drag that shows at most one rectangle a frame, and ends with the last one shown. */
function dragByFrames(start: WindowRect, rectAt: (moved: Point) => WindowRect, show: (rect: WindowRect) => void, cursor: string) {
  const releasePointer = holdPointer(cursor)
  let shown = start
  let frame = 0
  return {
    move(moved: Point) {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => {
        shown = rectAt(moved)
        show(shown)
      })
    },
    end(): WindowRect {
      cancelAnimationFrame(frame)
      releasePointer()
      return shown
    },
  }
}

/** Where a floating window stands, and the ways to change that. What the user chose is stored; what the page's size forced is not. */
export function useWindowPlacement(storageKey: string | undefined, defaultSize: WindowSize) {
  const [{ shown, normal, maximized }, setPlacement] = useState(() => firstPlacement(storageKey, defaultSize))
  const running = useRef<{ end(): unknown }>(undefined)

  useEffect(() => {
    const fit = () => setPlacement((now) => place(now.normal, now.maximized))
    window.addEventListener('resize', fit)
    return () => {
      window.removeEventListener('resize', fit)
      // Escape may close the window in the middle of a drag.
      running.current?.end()
    }
  }, [])

  function settle(placement: Placement) {
    setPlacement(placement)
    if (storageKey) writeWindowGeometry(storageKey, { ...placement.normal, maximized: placement.maximized })
  }

  function beginDrag(cursor: string, rectAt: (moved: Point) => WindowRect): Drag | undefined {
    if (maximized || running.current) return undefined
    const drag = dragByFrames(shown, rectAt, (rect) => setPlacement(place(rect, false)), cursor)
    running.current = drag
    return {
      onMove: drag.move,
      onEnd() {
        running.current = undefined
        settle(place(drag.end(), false))
      },
    }
  }

  return {
    rect: shown,
    maximized,
    toggleMaximized: () => settle(place(normal, !maximized)),
    beginMove: () => beginDrag('move', ({ x, y }) => moveWindowRect(shown, x, y, getWindowViewport())),
    beginResize: (edge: WindowEdge, cursor: string) =>
      beginDrag(cursor, ({ x, y }) => resizeRectFromEdge(shown, edge, x, y, getWindowViewport())),
  }
}
