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

/** Leaves the address to the browser's own download. */
export function downloadByLink(address: string, name: string | undefined): void {
  const link = document.createElement('a')
  link.href = address
  link.target = '_blank'
  link.rel = 'noopener'
  link.download = name || 'image'
  document.body.append(link)
  link.click()
  link.remove()
}
