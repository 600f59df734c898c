import { clamp } from '~/foundation/geometry/clamp'
import type { Point, Size } from '~/foundation/geometry/measure'

export const panelMargin = 12
/** So much of a panel stays above the window's lower edge. */
const leastHeight = 260

/** Keeps a floating panel inside the window. */
export function clampPanel({ x, y }: Point, panelWidth: number, screen: Size): Point {
  const width = Math.min(panelWidth, screen.width - 2 * panelMargin)
  return {
    x: clamp(x, panelMargin, screen.width - width - panelMargin),
    y: clamp(y, panelMargin, screen.height - leastHeight),
  }
}

/** Centred near the top, unless the caller knows better. */
export function firstPanelPosition(initial: Point | undefined, panelWidth: number, screen: Size): Point {
  const centred = { x: Math.max(24, Math.round((screen.width - panelWidth) / 2)), y: 72 }
  return clampPanel(initial ?? centred, panelWidth, screen)
}
