/*
 * Draws one picked file with its name, a remove button and the state of its upload, which is read
 * off the row's fields alone.
 */
import { FileText, X } from 'lucide-react'
import { formatFileSize } from '~/foundation/format/bytes'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { PendingFile } from './pending-files'

export function PendingFileRow({ file, onRemove }: { file: PendingFile; onRemove(): void }) {
  return (
    <li className="flex items-center gap-2.5 rounded-8 border border-line py-1.5 pr-1.5 pl-2.5">
      <FileText size={16} className="shrink-0 text-faint" />
      <div className="min-w-0 flex-1">
        <p className="truncate text-ink">{file.name}</p>
        <UploadState file={file} />
      </div>
      <IconButton label="제거" size="small" onClick={onRemove}>
        <X />
      </IconButton>
    </li>
  )
}

function UploadState({ file }: { file: PendingFile }) {
  // Compared with undefined, so that a failure with an empty message still counts as one and
  // doesn't show as a running upload.
  if (file.error !== undefined) return <p className="text-rose-700 text-small">업로드 실패: {file.error}</p>
  if (file.attachment) return <p className="text-muted text-small">{formatFileSize(file.size)}</p>
  // Neither failed nor stored means under way; a progress of 0.426 shows as 43.
  return <ProgressBar label={`${file.name} 업로드`} value={Math.round(file.progress * 100)} className="my-1.5" />
}
