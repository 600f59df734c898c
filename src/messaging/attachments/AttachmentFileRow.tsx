/*
 * Shows one attached file as a row with its name, a status line and buttons to preview, download
 * or keep it in the library. The row has no state of its own: download and viewer progress come in
 * as props, and clicks go out through the callbacks. Keeping in the library is the exception,
 * which the row starts itself.
 */
import { BookmarkPlus, Download, Eye, FileText } from 'lucide-react'
import { saveToLibrary } from '~/foundation/actions/save-to-library'
import { formatFileSize } from '~/foundation/format/bytes'
import { mimeKind } from '~/foundation/format/library-items'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { canPreview } from './file-kinds'
import type { DocumentViewerState } from './use-document-viewer'

interface AttachmentFileRowProps {
  file: AttachmentRecord
  /**
   * Takes the preview away even for files that could be shown: the eye disappears and a click on
   * the name downloads.
   */
  saveOnly?: boolean
  /**
   * While true, the large button is disabled and a spinner replaces the small ones, so a second
   * download can't be started from here.
   */
  downloading: boolean
  /** The fraction downloaded, once the host has reported one. */
  progress: number | undefined
  /**
   * Undefined stands for a file that no viewer is handling; the eye then has its plain label.
   */
  viewerState: DocumentViewerState | undefined
  onPreview(): void
  onDownload(): void
}

/**
 * Keyed by the viewer's state. In 'open' the eye stays clickable, and its label says that a click
 * moves the document to a window.
 */
const previewLabels = { working: '미리보기 준비 중…', open: '보는 중 — 클릭 시 창으로' }

export function AttachmentFileRow({ file, saveOnly, downloading, progress, viewerState, onPreview, onDownload }: AttachmentFileRowProps) {
  const previewable = !saveOnly && canPreview(file)
  // 0.426 becomes 43. Undefined is kept apart from 0: without a report there is neither number nor
  // bar, while a reported 0 shows "0%" and an empty bar.
  const percent = progress === undefined ? undefined : Math.round(progress * 100)
  // Disables only the eye; the large button stays active while a preview is prepared. In the
  // status line a running download takes precedence over this, and the file size shows when
  // neither applies.
  const opening = viewerState === 'working'
  return (
    <div className="relative flex w-full max-w-75 items-center gap-2.5 overflow-hidden rounded-8 border border-line-strong bg-sheet p-1.75 text-base">
      <button
        type="button"
        disabled={downloading}
        onClick={previewable ? onPreview : onDownload}
        {...tooltip(previewable ? '파일보기' : '다운로드')}
        className="flex min-w-0 flex-1 items-center gap-2.5 rounded-6 text-left disabled:cursor-default"
      >
        <span className="grid size-8 shrink-0 place-items-center rounded-6 bg-slate-100 text-soft">
          <FileText size={16} />
        </span>
        <span className="block min-w-0 leading-4">
          <span className="block truncate font-semibold text-ink">{file.name}</span>
          <span className="block truncate text-muted text-small leading-4">
            {downloading
              ? `다운로드 중…${percent === undefined ? '' : ` ${percent}%`}`
              : opening
                ? '미리보기 여는 중…'
                : formatFileSize(file.size)}
          </span>
        </span>
      </button>
      {downloading ? (
        <span className="p-1.5 text-accent">
          <Spinner size={16} />
        </span>
      ) : (
        <div className="flex shrink-0 gap-0.5">
          {previewable && (
            <IconButton label={viewerState ? previewLabels[viewerState] : '파일보기'} size="small" disabled={opening} onClick={onPreview}>
              {opening ? <Spinner /> : <Eye />}
            </IconButton>
          )}
          {/* No link: a tab of its own would let an HTML file act for the user. */}
          <IconButton label="다운로드" size="small" onClick={onDownload}>
            <Download />
          </IconButton>
          <IconButton label="자료실에 저장" size="small" onClick={() => void keepInLibrary(file)}>
            <BookmarkPlus />
          </IconButton>
        </div>
      )}
      {downloading && percent !== undefined && <ProgressBar label="다운로드" value={percent} size="edge" />}
    </div>
  )
}

/**
 * Hands over the attachment's address and details, not its bytes. The kind is derived from the
 * MIME type and the file name serves as the title. The promise goes back to the caller, and the
 * button that calls this does not wait for it.
 */
function keepInLibrary({ url, name, mime, size, thumbUrl }: AttachmentRecord) {
  return saveToLibrary({
    kind: mimeKind(mime),
    title: name,
    file: { url, mime, size, thumb_url: thumbUrl, owned: false },
    source: { plugin: 'messages', ref_kind: 'attachment' },
  })
}
