import { pickedData } from '~/foundation/files/picked-data'
import type { ComposeAttachment } from '~/platform/bridge/tool-records/mail-writing'

/** What goes with a mail lies on the server first. */
export async function uploadChosenFile(file: File): Promise<ComposeAttachment> {
  const data = await pickedData(file)
  const { url, name, mime, size } = await api.uploadFile({ data, name: file.name, mime: file.type || 'application/octet-stream' })
  return { url, name, mime, size }
}
