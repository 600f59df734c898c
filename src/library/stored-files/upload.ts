import { pickedData } from '~/foundation/files/picked-data'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** The first of the two steps by which bytes reach the file store. */
export async function uploadChosenFile(file: File, category?: string): Promise<AttachmentRecord> {
  return api.uploadFile({ data: await pickedData(file), name: file.name, mime: file.type || 'application/octet-stream', category })
}
