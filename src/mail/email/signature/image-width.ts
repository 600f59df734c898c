const smallestImageWidth = 40

export const imageWidthPresets = [
  { label: '작게', width: 120 },
  { label: '보통', width: 220 },
  { label: '크게', width: 360 },
] as const

/** A limit that leaves no room counts as none. */
export function clampImageWidth(wanted: number, limit: number): number {
  const widest = Number.isFinite(limit) && limit > smallestImageWidth ? limit : Number.POSITIVE_INFINITY
  return Math.round(Math.min(Math.max(wanted, smallestImageWidth), widest))
}

/** The width is written twice, since some mail programs read only the attribute. The height follows it. */
export function applyImageWidth(image: HTMLImageElement, width: number): void {
  const pixels = Math.round(width)
  Object.assign(image.style, { width: `${pixels}px`, height: 'auto', maxWidth: '100%' })
  image.setAttribute('width', String(pixels))
  image.removeAttribute('height')
}

export const renderedImageWidth = (image: HTMLImageElement): number => Math.round(image.offsetWidth)

export const naturalImageWidth = (image: HTMLImageElement): number => image.naturalWidth || renderedImageWidth(image)

export function usableWidth(area: HTMLElement): number {
  const { paddingLeft, paddingRight } = getComputedStyle(area)
  return Math.max(smallestImageWidth, area.clientWidth - (Number.parseFloat(paddingLeft) || 0) - (Number.parseFloat(paddingRight) || 0))
}
