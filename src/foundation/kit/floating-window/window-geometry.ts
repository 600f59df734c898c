/*
 * Works out the position and size of a floating window from a rectangle and the page's measures,
 * and keeps the result in local storage. The calculations are pure: `getWindowViewport` reads the
 * page, and its result is handed to the others. A centred or stored rectangle may not fit the
 * page, so it has to pass through `clampWindowRect` before it is shown. Moving and resizing apply
 * their limits themselves.
 */
import { clamp } from '~/foundation/geometry/clamp'
import { windowSize } from '~/foundation/geometry/measure'
import { readLocalJson, writeLocal } from '~/foundation/storage/local-storage'
import { numberOf, recordOf } from '~/platform/bridge/json-fields'

export interface WindowSize {
  w: number
  h: number
}

export interface WindowRect extends WindowSize {
  x: number
  y: number
}

/** While maximised, the rectangle is the one to return to. */
interface WindowGeometry extends WindowRect {
  maximized: boolean
}

interface WindowViewport extends WindowSize {
  /** The height of the application's own title bar. */
  topSafe: number
}

export type WindowEdge = 'n' | 's' | 'w' | 'e' | 'nw' | 'ne' | 'sw' | 'se'

const minWindowWidth = 480
const minWindowHeight = 420
export const windowMargin = 8

export function getWindowViewport(): WindowViewport {
  const { width, height } = windowSize()
  const titleBar = getComputedStyle(document.documentElement).getPropertyValue('--drawer-titlebar-h')
  // An unset property gives an empty string, which parses to NaN and so becomes 0. The unit is
  // dropped: "32px" gives 32.
  return { w: width, h: height, topSafe: Number.parseFloat(titleBar) || 0 }
}

function maxWindowSize({ w, h, topSafe }: WindowViewport): WindowSize {
  // The minimum wins over the page, so the upper limit never falls below the lower one. A page 390
  // wide has room for 374, yet the answer is 480 and the window runs over the right edge.
  return { w: Math.max(minWindowWidth, w - 2 * windowMargin), h: Math.max(minWindowHeight, h - topSafe - 2 * windowMargin) }
}

function clampSize({ w, h }: WindowSize, viewport: WindowViewport): WindowSize {
  const largest = maxWindowSize(viewport)
  return { w: clamp(w, minWindowWidth, largest.w), h: clamp(h, minWindowHeight, largest.h) }
}

const rounded = ({ x, y, w, h }: WindowRect): WindowRect => ({ x: Math.round(x), y: Math.round(y), w: Math.round(w), h: Math.round(h) })

export function clampWindowRect(rect: WindowRect, viewport: WindowViewport): WindowRect {
  // The size comes first, because the furthest position allowed depends on the width and height
  // that remain.
  const { w, h } = clampSize(rect, viewport)
  // On a 1000 wide page a 600 wide window gets at most x = 1000 - 600 - 8 = 392. If the window is
  // wider than the page, this limit lies below the margin, and the left margin has to win.
  const x = clamp(rect.x, windowMargin, viewport.w - w - windowMargin)
  const y = clamp(rect.y, viewport.topSafe + windowMargin, viewport.h - h - windowMargin)
  return rounded({ x, y, w, h })
}

/** In its full size, also where the page has no room for that yet. */
export function centredWindowRect(viewport: WindowViewport, { w, h }: WindowSize): WindowRect {
  // May reach under the title bar: 720 high on a 700 high page with a 32 high bar gives y = 32 +
  // (668 - 720) / 2 = 6.
  return { x: (viewport.w - w) / 2, y: viewport.topSafe + (viewport.h - viewport.topSafe - h) / 2, w, h }
}

export function maximisedWindowRect(viewport: WindowViewport): WindowRect {
  return { x: windowMargin, y: viewport.topSafe + windowMargin, ...maxWindowSize(viewport) }
}

export function moveWindowRect(rect: WindowRect, dx: number, dy: number, viewport: WindowViewport): WindowRect {
  return clampWindowRect({ ...rect, x: rect.x + dx, y: rect.y + dy }, viewport)
}

/** Takes the rectangle at the start of the gesture and the whole way since. The opposite edge stays where it is. */
export function resizeRectFromEdge(rect: WindowRect, edge: WindowEdge, dx: number, dy: number, viewport: WindowViewport): WindowRect {
  const bounds = maximisedWindowRect(viewport)
  // Works on edges instead of position and size, so that an edge which is not dragged keeps its
  // value.
  let [left, top, right, bottom] = [rect.x, rect.y, rect.x + rect.w, rect.y + rect.h]
  // A corner name passes two of these tests, one for each axis. No name holds both letters of one
  // axis, so the edge each limit is measured from is still the one at the start.
  if (edge.includes('e')) right = clamp(right + dx, left + minWindowWidth, bounds.x + bounds.w)
  if (edge.includes('w')) left = clamp(left + dx, bounds.x, right - minWindowWidth)
  if (edge.includes('s')) bottom = clamp(bottom + dy, top + minWindowHeight, bounds.y + bounds.h)
  if (edge.includes('n')) top = clamp(top + dy, bounds.y, bottom - minWindowHeight)
  return rounded({ x: left, y: top, w: right - left, h: bottom - top })
}

/**
 * `maximized` accepts any value and never rejects the record, unlike the four numbers.
 */
const readGeometry = recordOf({ x: numberOf, y: numberOf, w: numberOf, h: numberOf, maximized: (value) => value === true })

export const readWindowGeometry = (key: string): WindowGeometry | undefined => readGeometry(readLocalJson(key))

export function writeWindowGeometry(key: string, geometry: WindowGeometry): void {
  writeLocal(key, JSON.stringify(geometry))
}
