import type { Point } from '~/foundation/geometry/measure'
import type { MetricInput } from './catalogue'

export interface InputWindow {
  input: MetricInput
  /** Where it opened. */
  corner: Point
}

/** Each input has one window at most. They open in a cascade, which begins again with the seventh. */
export function withInputWindow(windows: readonly InputWindow[], input: MetricInput): readonly InputWindow[] {
  if (windows.some((open) => open.input === input)) return windows
  const offset = (windows.length % 6) * 36
  return [...windows, { input, corner: { x: 90 + offset, y: 96 + offset } }]
}
