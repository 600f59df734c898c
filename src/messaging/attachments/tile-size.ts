import type { AttachmentRecord } from '~/platform/bridge/records'

const widest = 260
const tallest = 220

/** How large a picture is shown on its own; undefined while its size is not known. */
export function tileSize(picture: AttachmentRecord): { width: number; height: number } | undefined {
  let width = picture.thumbWidth || picture.width || 0
  let height = picture.thumbHeight || picture.height || 0
  if (width <= 0 || height <= 0) return undefined
  if (width > widest) [width, height] = [widest, Math.round((height * widest) / width)]
  if (height > tallest) [width, height] = [Math.round((width * tallest) / height), tallest]
  return { width, height }
}
