/*
 * Shows one attachment of the composer as a small chip with a picture or file icon, its name, a
 * line on its state and a button to remove it. Everything is derived from the attachment passed
 * in; the chip holds no state. An error takes the place of the size or progress line, and the
 * remove button is there in every state.
 */
import { CircleAlert, File, X } from 'lucide-react'
import { formatFileSize } from '~/foundation/format/bytes'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { type ComposerAttachment, describeAttachment, isImage } from './attachment'

interface ComposerAttachmentChipProps {
  attachment: ComposerAttachment
  onRemove(): void
}

export function ComposerAttachmentChip({ attachment, onRemove }: ComposerAttachmentChipProps) {
  // The error is compared with undefined throughout, so an empty message would still mark the chip
  // as failed.
  const { previewUrl, uploading, progress, error } = attachment
  const { name, mime, size } = describeAttachment(attachment)
  // Progress is a fraction: 0.426 becomes 43. Undefined is kept apart from 0, because an upload of
  // unknown progress shows neither number nor bar, while one at 0 shows "0%" and a bar at its
  // start.
  const percent = progress === undefined ? undefined : Math.round(progress * 100)
  return (
    <li
      className={classes(
        'has-row-controls relative flex max-w-65 items-center gap-2 overflow-hidden rounded-8 border bg-sheet py-1 pr-3 pl-1',
        error === undefined ? 'border-line' : 'border-rose-500',
      )}
    >
      <div className="relative grid size-10 shrink-0 place-items-center overflow-hidden rounded-6 bg-well text-soft">
        {previewUrl && isImage(mime) ? <img src={previewUrl} alt="" className="size-full object-cover" /> : <File size={18} />}
        {uploading && (
          <span className="absolute inset-0 grid place-items-center bg-sheet/70 text-accent">
            <Spinner size={16} />
          </span>
        )}
        {error !== undefined && (
          <span className="absolute inset-0 grid place-items-center bg-rose-50/85 text-rose-600">
            <CircleAlert size={18} />
          </span>
        )}
      </div>
      <div className="min-w-0 text-small">
        <p {...tooltip(name)} className="truncate font-medium text-ink">
          {name}
        </p>
        {error !== undefined && <p className="text-rose-700">{error}</p>}
        {error === undefined && (
          <p className="truncate text-muted">
            {uploading ? `업로드 중…${percent === undefined ? '' : ` ${percent}%`}` : formatFileSize(size)}
          </p>
        )}
      </div>
      {uploading && percent !== undefined && <ProgressBar label="업로드" value={percent} size="edge" />}
      <button
        type="button"
        aria-label="제거"
        onClick={onRemove}
        className="absolute top-1 right-1 grid size-5 place-items-center rounded-full bg-ink text-white row-control"
      >
        <X size={12} />
      </button>
    </li>
  )
}
