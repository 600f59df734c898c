import { type Point, type Size, windowSize } from '~/foundation/geometry/measure'
import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { numberOf } from '~/platform/bridge/json-fields'

export const scenarioOverlayPosKey = 'scenario.overlay.pos'
export const scenarioOverlayWidth = 520

/** From the window's edge. */
const margin = 4

/** The maximum wins where the two contradict each other. */
const clampToRange = (value: number, minimum: number, maximum: number): number => Math.min(maximum, Math.max(minimum, value))

/** Where the user left the bar, else the middle of the window's top. */
export function loadScenarioOverlayPos(): Point {
  const stored = readLocalRecord(scenarioOverlayPosKey)
  const x = numberOf(stored.x)
  const y = numberOf(stored.y)
  if (x !== undefined && y !== undefined) return { x, y }
  return { x: Math.max(8, Math.round((windowSize().width - scenarioOverlayWidth) / 2)), y: 10 }
}

export const storeScenarioOverlayPos = (position: Point): void => void writeLocal(scenarioOverlayPosKey, JSON.stringify(position))

/** Pulls the bar back into the window. */
export function keepInWindow({ x, y }: Point, bar: Size, screen: Size = windowSize()): Point {
  const most = (room: number, length: number) => Math.max(margin, room - length - margin)
  return { x: clampToRange(x, margin, most(screen.width, bar.width)), y: clampToRange(y, margin, most(screen.height, bar.height)) }
}
