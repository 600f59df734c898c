import { buildPdfFromJpegs, type JpegPage, type PdfOptions } from '~/foundation/pdf/pdf-writer'
import { errorMessage } from '~/platform/bridge/errors'
import { renderImageToJpeg, type SourceImage } from './render-image'

export interface PdfBuildOptions extends PdfOptions {
  /** Of the pages' JPEG pictures, between 0 and 1. */
  quality?: number
  /** Pixels of a page's longest edge at most. */
  maxEdge?: number
}

interface SkippedImage {
  name: string
  reason: string
}

export interface ImagesToPdfResult {
  /** The document; it fills its buffer, so `bytes.buffer` can go to the host as well. */
  bytes: Uint8Array<ArrayBuffer>
  pageCount: number
  /** What could not be read. */
  skipped: SkippedImage[]
  size: number
}

/** One document with a page for each picture. Fails with a text for the user when no page came out. */
export async function imagesToPdf(images: readonly SourceImage[], options: PdfBuildOptions = {}): Promise<ImagesToPdfResult> {
  const { quality = 0.85, maxEdge = 2400, ...document } = options
  const pages: JpegPage[] = []
  const skipped: SkippedImage[] = []
  // One after the other, so that no more than one decoded picture is in memory.
  for (const image of images) {
    try {
      pages.push(await renderImageToJpeg(image, { quality, maxEdge }))
    } catch (failure) {
      skipped.push({ name: image.name, reason: errorMessage(failure, '디코드 실패') })
    }
  }
  if (pages.length === 0) {
    throw new Error(skipped[0] ? `모든 이미지를 처리하지 못했습니다 (${skipped[0].reason})` : '변환할 이미지가 없습니다')
  }
  const bytes = buildPdfFromJpegs(pages, document)
  return { bytes, pageCount: pages.length, skipped, size: bytes.length }
}
