import { loadLabelImage } from './canvas'

/** Far more dots than any label has, and far fewer than a photo. */
const longestSide = 1600
const keptPictures = 6

type Picture = HTMLImageElement | ImageBitmap

/** By their address, the last used last. While a label is edited, its pictures are drawn many times a second. */
const pictures = new Map<string, Promise<Picture>>()

async function prepare(address: string): Promise<Picture> {
  const image = await loadLabelImage(address)
  const { naturalWidth: width, naturalHeight: height } = image
  const scale = longestSide / Math.max(width, height)
  if (!(scale < 1)) return image
  return createImageBitmap(image, {
    resizeWidth: Math.max(1, Math.round(width * scale)),
    resizeHeight: Math.max(1, Math.round(height * scale)),
    resizeQuality: 'high',
  })
}

/** The picture, ready to be drawn. */
export function pictureAt(address: string): Promise<Picture> {
  const picture = pictures.get(address) ?? prepare(address)
  pictures.delete(address)
  pictures.set(address, picture)
  const [oldest] = pictures.keys()
  if (pictures.size > keptPictures && oldest !== undefined) pictures.delete(oldest)
  return picture
}
