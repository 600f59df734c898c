import { formatUploadSize } from '~/foundation/format/bytes'
import { isEditableTextItem } from '~/foundation/format/library-items'
import type { FileVaultFile } from '~/platform/bridge/tool-records/library'

export const fileSourceLabels = { mail: '메일', upload: '업로드', channel: '채널', copy: '복사' }

export const formatFileBoxSize = (bytes: number): string => formatUploadSize(bytes) || '0 B'

/** As in the library, with the type in any letter case and three more endings. */
export function isTextEditableFile({ mime, name }: Pick<FileVaultFile, 'mime' | 'name'>): boolean {
  return isEditableTextItem(mime.toLowerCase(), name) || /\.(markdown|text|tsv)$/i.test(name)
}
