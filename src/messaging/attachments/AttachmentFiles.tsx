/*
 * Lists attachments as rows with preview and download, and gives each row the state of its
 * download and of its document viewer. Busy downloads and their progress are both keyed by the
 * attachment's url, so two rows with the same url show the same state.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { downloadFile } from '~/foundation/files/download-file'
import { useMediaAddress } from '~/foundation/server/media-url'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { AttachmentFileRow } from './AttachmentFileRow'
import type { PlacedAttachment } from './file-kinds'
import { useDocumentViewer } from './use-document-viewer'

/** Files by their names: to look at, to download, to keep. */
export function AttachmentFiles({ files, isSaveOnly }: { files: PlacedAttachment[]; isSaveOnly?(file: AttachmentRecord): boolean }) {
  const addressOf = useMediaAddress()
  const viewer = useDocumentViewer()
  const [progress, setProgress] = useState<Readonly<Record<string, number | undefined>>>({})
  const download = useAction(
    (file: AttachmentRecord) => {
      // Merges into the latest map rather than the one from this render, so that downloads running
      // side by side keep each other's fractions.
      const report = (fraction?: number) => setProgress((now) => ({ ...now, [file.url]: fraction }))
      // Clears the fraction an earlier download of this url left behind; without it a second run
      // would start at the old number.
      report()
      return downloadFile(file, addressOf(file.url), report)
    },
    { keyOf: (file) => file.url, errorText: '다운로드 실패: ' },
  )

  return (
    <div className="flex flex-wrap gap-2">
      {files.map(({ attachment, index }) => (
        <AttachmentFileRow
          key={index}
          file={attachment}
          saveOnly={isSaveOnly?.(attachment)}
          downloading={download.busyKeys.includes(attachment.url)}
          progress={progress[attachment.url]}
          viewerState={viewer.stateOf(attachment)}
          onPreview={() => void viewer.open(attachment)}
          onDownload={() => void download.run(attachment)}
        />
      ))}
    </div>
  )
}
