import type { Stretch } from '~/foundation/scrolling/viewport'
import { type DayRange, rangeFraction } from './days'
import { autoZoomLevel, type Zoom, type ZoomChoice, zoomPxPerDay } from './zoom'

export const ganttHeaderHeight = 34
const ganttLabelWidth = 300
const smallestTimeWidth = 320
/** Browsers lay out nothing beyond some 33 million device pixels. Only a mistyped year gets here; its days are drawn narrower. */
const largestTimeWidth = 4_000_000

/** On a phone the full column would leave no room for the bars. */
export const labelWidthFor = (containerWidth: number) => Math.min(ganttLabelWidth, Math.round(containerWidth * 0.42))

export interface TimeAxis {
  range: DayRange
  zoom: Zoom
  width: number
  pxPerDay: number
}

/** The time area never leaves room empty: where the zoom would, the days get wider. */
export function timeAxisOf(range: DayRange, scale: ZoomChoice, room: number): TimeAxis {
  const days = Math.max(1, range.end - range.start)
  const available = Math.max(smallestTimeWidth, room)
  const zoom = scale === 'auto' ? autoZoomLevel(days, available) : scale
  const width = Math.max(available, Math.min(Math.round(days * zoomPxPerDay(zoom)), largestTimeWidth))
  return { range, zoom, width, pxPerDay: width / days }
}

export const xOfDay = (axis: TimeAxis, day: number) => rangeFraction(day, axis.range) * axis.width

export const dayAtX = (axis: TimeAxis, x: number) => Math.round(axis.range.start + x / axis.pxPerDay)

export const daysWithin = (axis: TimeAxis, { from, to }: Stretch): DayRange => ({ start: dayAtX(axis, from), end: dayAtX(axis, to) })

/** The zoom's own ticks, or coarser ones where its days are drawn too narrow for their labels. */
export const tickZoomOf = ({ zoom, pxPerDay }: TimeAxis): Zoom => (pxPerDay < zoomPxPerDay(zoom) * 0.75 ? autoZoomLevel(1, pxPerDay) : zoom)
