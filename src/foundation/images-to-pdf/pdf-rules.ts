/** In the order in which they are offered; "mid" is chosen at first. */
export const pdfQualityPresets = [
  { key: 'high', label: '고화질', quality: 0.92, maxEdge: 3000 },
  { key: 'mid', label: '표준', quality: 0.85, maxEdge: 2400 },
  { key: 'low', label: '경량', quality: 0.7, maxEdge: 1800 },
] as const

export type PdfQuality = (typeof pdfQualityPresets)[number]['key']

export const pdfLayouts = [
  { key: 'fit', label: 'A4 맞춤' },
  { key: 'actual', label: '원본 크기' },
] as const

/** The largest document that may be sent into a channel. */
export const pdfSendLimitBytes = 25 * 1024 * 1024

/** The most pictures that people can put into one document by hand. */
export const maxPdfImages = 50

/** A name that every file system takes. */
export function pdfFileName(name: string): string {
  const base = name.trim().replace(/[\\/:*?"<>|]+/g, '_') || 'images'
  return /\.pdf$/i.test(base) ? base : `${base}.pdf`
}
