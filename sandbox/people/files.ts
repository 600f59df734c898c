import type { AttachmentRecord } from '~/platform/bridge/records'
import type { StoredFile } from './types'

export function readFiles(): { files: StoredFile[]; attachments: Map<string, AttachmentRecord> } {
  return { files: [], attachments: new Map() }
}
