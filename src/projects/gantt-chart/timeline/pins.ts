import { clamp } from '~/foundation/geometry/clamp'
import type { Point, Size } from '~/foundation/geometry/measure'
import { dayAtX, ganttHeaderHeight, type TimeAxis, xOfDay } from './axis'

export interface DatePin {
  id: number
  day: number
}

export const pinColors = ['#4f46e5', '#0891b2', '#db2777', '#ca8a04', '#16a34a', '#9333ea']
export const pinCardWidth = 230
const pinCardGap = 8
const pinRowHeight = 176
const pinReach = 7

/** A click at this x of the time area removes a pin that stands there, or else sets one; the oldest gives way to a seventh. */
export function toggleDatePin(pins: DatePin[], axis: TimeAxis, x: number): DatePin[] {
  const hit = pins.find(({ day }) => Math.abs(xOfDay(axis, day) - x) < pinReach)
  if (hit) return pins.filter((pin) => pin !== hit)
  return [...pins, { id: (pins.at(-1)?.id ?? 0) + 1, day: dayAtX(axis, x) }].slice(-pinColors.length)
}

/** Each card stands below its pin at `x`, in the first row that has room for it. */
export function layoutPinCards<Pin extends { x: number }>(pins: Pin[], labelWidth: number, containerWidth: number) {
  const rowEnds: number[] = []
  const lastLeft = containerWidth - pinCardWidth
  return pins
    .toSorted((a, b) => a.x - b.x)
    .map((pin) => {
      // On a phone the card rather covers some of the labels than leaves the screen.
      const left = clamp(pin.x - pinCardWidth / 2, clamp(labelWidth, 0, lastLeft), lastLeft)
      const free = rowEnds.findIndex((end) => end + pinCardGap <= left)
      const row = free < 0 ? rowEnds.length : free
      rowEnds[row] = left + pinCardWidth
      return { ...pin, left, top: ganttHeaderHeight + 10 + row * pinRowHeight }
    })
}

export const readoutWidth = 264

/** Right of the pointer, or left of it near the edge. */
export function placeReadout({ x, y }: Point, container: Size): Point {
  return { x: container.width - x < readoutWidth + 24 ? x - readoutWidth - 14 : x + 14, y: clamp(y, 40, container.height - 220) }
}
