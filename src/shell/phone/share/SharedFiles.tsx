/*
 * Shows what is about to be sent: images as a grid of thumbnails, everything else as lines with
 * name and size, and below them a note on files that were left out. It holds no state; an upload
 * failure arrives as the error on a file and marks just that file.
 */
import { File, X } from 'lucide-react'
import { formatUploadSize } from '~/foundation/format/bytes'
import { classes } from '~/foundation/kit/classes'
import type { OutgoingFile } from './send-shared'
import { sharedFileUrl } from './shared-content'

interface SharedFilesProps {
  files: OutgoingFile[]
  /** Files the phone left out. */
  oversize: number
  /**
   * Counted apart from oversize, since each reason has its own sentence.
   */
  overcount: number
}

/** The shared pictures, the other files, and what did not come along. */
export function SharedFiles({ files, oversize, overcount }: SharedFilesProps) {
  // A file whose type the phone did not tell has an empty mime and so lands among the other files.
  const isImage = (file: OutgoingFile) => file.mime.startsWith('image/')
  const images = files.filter(isImage)
  const others = files.filter((file) => !isImage(file))
  // A count of zero yields false, which the filter removes. With oversize 2 and overcount 0 one
  // sentence remains; with both above zero they are joined by a dot. The limits named are fixed
  // text, so they must be changed along with the real ones.
  const skipped = [
    oversize > 0 && `${oversize}개는 600MB 한도를 넘어 제외됐습니다`,
    overcount > 0 && `${overcount}개는 첨부 한도(6개)를 넘어 제외됐습니다`,
  ].filter(Boolean)
  return (
    <>
      {images.length > 0 && (
        <ul className="grid grid-cols-4 gap-2">
          {images.map((file) => (
            <li key={file.path} className="relative aspect-square overflow-hidden rounded-8 bg-well">
              <img src={sharedFileUrl(file)} alt={file.name} className="size-full object-cover" />
              {file.error && (
                <span title={file.error} className="absolute inset-0 grid place-items-center bg-rose-600/60 text-white">
                  <X size={20} />
                </span>
              )}
            </li>
          ))}
        </ul>
      )}
      {others.length > 0 && (
        <ul>
          {others.map((file) => (
            <li key={file.path} className={classes('flex h-9 items-center gap-2', file.error ? 'text-rose-700' : 'text-body')}>
              <File size={16} />
              <span className="min-w-0 flex-1 truncate">{file.name}</span>
              <span className="shrink-0 text-small">{formatUploadSize(file.size)}</span>
            </li>
          ))}
        </ul>
      )}
      {skipped.length > 0 && <p className="text-amber-700 text-small">{skipped.join(' · ')}</p>}
    </>
  )
}
