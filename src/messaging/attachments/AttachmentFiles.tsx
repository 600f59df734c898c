import { useState } from 'react'
import { useMediaAddress } from '~/foundation/server/media-url'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { AttachmentFileRow } from './AttachmentFileRow'
import type { PlacedAttachment } from './file-kinds'
import { downloadAttachment } from './saving'
import { useDocumentViewer } from './use-document-viewer'

/** Everything that is neither picture nor video: to look at, to download, to keep. */
export function AttachmentFiles({ files }: { files: PlacedAttachment[] }) {
  const addressOf = useMediaAddress()
  const viewer = useDocumentViewer()
  const [downloads, setDownloads] = useState<Readonly<Record<string, number>>>({})

  const download = async (file: AttachmentRecord) => {
    const { url } = file
    const report = (fraction: number) => setDownloads((now) => ({ ...now, [url]: fraction }))
    report(0)
    try {
      await downloadAttachment(file, addressOf(url), report)
    } catch (failure) {
      console.warn('[attachment] download failed', failure)
    } finally {
      setDownloads(({ [url]: _done, ...others }) => others)
    }
  }

  return (
    <div className="flex flex-wrap gap-2">
      {files.map(({ attachment, index }) => (
        <AttachmentFileRow
          key={index}
          file={attachment}
          progress={downloads[attachment.url]}
          viewerState={viewer.stateOf(attachment)}
          onPreview={() => void viewer.open(attachment)}
          onDownload={() => void download(attachment)}
        />
      ))}
    </div>
  )
}
