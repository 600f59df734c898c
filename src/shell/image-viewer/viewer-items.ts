import { clamp } from '~/foundation/geometry/clamp'
import type { GalleryItem, ImageWindowRequest } from '~/platform/bridge/core'

/** The pictures of a request and the place of the one to show first. */
export function viewerItems({ src, title, width, height, gallery, gallery_index = 0 }: ImageWindowRequest): {
  items: GalleryItem[]
  first: number
} {
  const items = gallery?.length ? gallery : [{ src, name: title, width, height, attachment_index: 0 }]
  return { items, first: clamp(gallery_index, 0, items.length - 1) }
}
