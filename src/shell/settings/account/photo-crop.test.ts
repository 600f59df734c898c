/*
 * Checks the crop arithmetic on a photo four times as wide as it is high.
 */
import { expect, it } from 'vitest'
import { coveringCrop, scaleRange } from './photo-crop'

const wide = { width: 4000, height: 1000 }

it('starts with the whole height of a wide photo and lets it be dragged sideways only, up to its edge', () => {
  const start = coveringCrop(wide, { scale: 0, x: 0, y: 0 })
  expect(start).toEqual({ scale: 0.28, x: 0, y: 0 })
  expect(coveringCrop(wide, { ...start, x: 900, y: 50 })).toEqual({ scale: 0.28, x: 420, y: 0 })
})

it('keeps the square covered when the photo is made smaller again', () => {
  const [smallest, largest] = scaleRange(wide)
  const corner = coveringCrop(wide, { scale: 99, x: -9999, y: 9999 })
  // At the largest scale, 1.12, the photo measures 4480 by 1120, so it can move (4480 - 280) / 2 =
  // 2100 sideways and 420 up or down.
  expect(corner).toEqual({ scale: largest, x: -2100, y: 420 })
  expect(coveringCrop(wide, { ...corner, scale: smallest })).toEqual({ scale: smallest, x: -420, y: 0 })
})
