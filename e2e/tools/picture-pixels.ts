import type { Locator } from '@playwright/test'

interface Region {
  x: number
  y: number
  width: number
  height: number
}

/** What tells a picture, or a region of it, from every other: its size and a digest of all its pixels. */
export const pixelsOf = (picture: Locator, region?: Region): Promise<string> =>
  picture.evaluate(async (element, part) => {
    if (!(element instanceof HTMLImageElement)) throw new Error('This is no picture.')
    await element.decode()
    const { x, y, width, height } = part ?? { x: 0, y: 0, width: element.naturalWidth, height: element.naturalHeight }
    const surface = new OffscreenCanvas(width, height).getContext('2d')
    if (!surface) throw new Error('This browser draws no pictures.')
    surface.drawImage(element, x, y, width, height, 0, 0, width, height)
    const digest = await crypto.subtle.digest('SHA-256', surface.getImageData(0, 0, width, height).data)
    return `${width}×${height} ${[...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, '0')).join('')}`
  }, region)
