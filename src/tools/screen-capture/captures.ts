import type { CapturedImage } from '~/platform/bridge/namespaces/desktop/capture'
import { type CaptureMode, type CaptureRecord, deleteCaptureRow, insertCapture, listCaptures } from './store'

/** A capture with its picture, in Base64 without a prefix. */
export interface OpenCapture {
  record: CaptureRecord
  pngBase64: string
}

export interface GalleryEntry {
  record: CaptureRecord
  /** A data address; empty when the file is gone. */
  thumbnail: string
}

export const pngAddress = (pngBase64: string) => `data:image/png;base64,${pngBase64}`

export const sizeText = ({ width, height }: { width: number; height: number }) => `${width}×${height}`

/** What a capture without a name of its own is called. */
export const captureSummary = (record: CaptureRecord) => `${record.mode} · ${sizeText(record)}`

/** Hosts write paths in their system's way. */
export const fileNameOf = (path: string) => path.split(/[/\\]/).at(-1) || 'screenshot.png'

export async function readPicture(path: string): Promise<string> {
  return (await api.capture.readFile(path))?.pngBase64 ?? ''
}

/** Reads the small pictures only. */
export async function loadGallery(): Promise<GalleryEntry[]> {
  const thumbnailOf = async ({ thumb_path, file_path }: CaptureRecord) => {
    const pngBase64 = await readPicture(thumb_path ?? file_path).catch(() => '')
    return pngBase64 && pngAddress(pngBase64)
  }
  const records = await listCaptures()
  return Promise.all(records.map(async (record) => ({ record, thumbnail: await thumbnailOf(record) })))
}

interface Origin {
  mode: CaptureMode
  source_label: string | null
}

/** Writes the file and its record. */
export async function keepCapture({ pngBase64, width, height }: CapturedImage, { mode, source_label }: Origin): Promise<OpenCapture> {
  const { filePath, thumbPath } = await api.capture.save({ pngBase64 })
  const record = await insertCapture({ file_path: filePath, thumb_path: thumbPath || null, width, height, mode, source_label })
  return { record, pngBase64 }
}

/** The annotated picture becomes a capture of its own. */
export function keepAnnotated({ record }: OpenCapture, pngBase64: string): Promise<OpenCapture> {
  const { width, height, mode, source_label } = record
  return keepCapture({ pngBase64, width, height }, { mode, source_label: `${source_label ?? mode} · 어노테이트` })
}

export async function removeCapture({ id, file_path, thumb_path }: CaptureRecord): Promise<void> {
  // A file that is gone already must not keep its record.
  await Promise.allSettled([file_path, thumb_path].map(async (path) => path && api.capture.deleteFile(path)))
  await deleteCaptureRow(id)
}
