import { loadBytes, tellUnloaded } from '~/messaging/attachments/saving'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** Saves the picture with its marks, or as it is when it has none or they can't be drawn. */
export async function saveAnnotatedPicture(picture: AttachmentRecord): Promise<void> {
  const { name, annotations = [], width = 0, height = 0 } = picture
  const bytes = await loadBytes(picture)
  if (!bytes) return void tellUnloaded()
  const isMarked = annotations.length > 0
  const drawing = isMarked ? await import('./annotated-png').catch(() => undefined) : undefined
  if (isMarked && !drawing) return void tellUnloaded()
  const png = await drawing?.exportAnnotatedPng(bytes, annotations, width, height)
  await api.saveFileAs(
    drawing && png ? { name: drawing.annotatedFileName(name), mime: 'image/png', data: png } : { name, mime: bytes.mime, data: bytes.data },
  )
}
