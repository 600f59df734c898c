import { loadBytes, tellUnloaded } from '~/messaging/attachments/saving'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** Saves the picture with its marks, or as it is when it has none or they can't be drawn. */
export async function saveAnnotatedPicture(picture: AttachmentRecord): Promise<void> {
  const { name, annotations = [], width = 0, height = 0 } = picture
  const [bytes, drawing] = await Promise.all([loadBytes(picture), import('./annotated-png').catch(() => undefined)])
  if (!bytes || !drawing) return void tellUnloaded()
  const png = annotations.length > 0 ? await drawing.exportAnnotatedPng(bytes, annotations, width, height) : undefined
  await api.saveFileAs(
    png ? { name: drawing.annotatedFileName(name), mime: 'image/png', data: png } : { name, mime: bytes.mime, data: bytes.data },
  )
}
