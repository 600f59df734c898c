/*
 * Turns a box dragged in window units into a PNG of the same part of the frozen picture: a size
 * test, then scaling, then a crop on a canvas.
 */
import type { Box } from '~/foundation/annotations/shapes'
import type { CaptureBridge, CapturedImage } from '~/platform/bridge/namespaces/desktop/capture'

export type CaptureOverlayBackground = NonNullable<Awaited<ReturnType<CaptureBridge['overlayBg']>>>

/** A smaller selection is a slip of the hand. */
const smallestSide = 5

/**
 * Both sides must reach the limit: 5 by 5 passes, a strip of 200 by 4 does not.
 */
export const isRegion = ({ width, height }: Box) => width >= smallestSide && height >= smallestSide

/** The selection in the pixels of the frozen picture. */
export function nativeRegion({ x, y, width, height }: Box, { native_width, native_height, display_bounds }: CaptureOverlayBackground): Box {
  // A picture 2880 wide over a display 1920 wide gives 1.5, so x 101 becomes 151.5 and is rounded
  // to 152.
  const across = native_width / display_bounds.width
  const down = native_height / display_bounds.height
  return {
    x: Math.round(x * across),
    y: Math.round(y * down),
    width: Math.round(width * across),
    height: Math.round(height * down),
  }
}

export function cutOut(picture: HTMLImageElement | null, { x, y, width, height }: Box): CapturedImage {
  // An image that failed to load is complete too; only its natural width of 0 tells it apart.
  if (!picture?.complete || picture.naturalWidth === 0) throw new Error('background image not ready')
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const surface = canvas.getContext('2d')
  if (!surface) throw new Error('canvas 2d ctx null')
  surface.drawImage(picture, x, y, width, height, 0, 0, width, height)
  return { pngBase64: canvas.toDataURL('image/png').replace(/^.*?,/, ''), width, height }
}
