/*
 * Shows a file of a direct message, as an image in place or as a button with its name. The image
 * needs an image type, an address that resolves and a file not marked as unshown; whatever lacks
 * one of these falls back to the button, which opens the viewer or downloads.
 */
import { Paperclip } from 'lucide-react'
import { downloadFile } from '~/foundation/files/download-file'
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { toast } from '~/foundation/toast/toast'
import { canPreview } from '~/messaging/attachments/file-kinds'
import { useIsUnshown, useShownFile } from '~/messaging/attachments/unshown-files'
import { useDocumentViewer } from '~/messaging/attachments/use-document-viewer'
import { errorMessage } from '~/platform/bridge/errors'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** A picture as such, every other file by its name. */
export function DmAttachment({ attachment }: { attachment: AttachmentRecord }) {
  const { name, mime, url } = attachment
  const address = resolveServerMediaUrl(url)
  const isUnshown = useIsUnshown()
  // The value serves as the image's key, so when it changes React puts in a new element, which
  // loads the address afresh. A failed load is reported with the address that failed.
  const { loading, onFailure } = useShownFile(url)
  if (!mime.startsWith('image/') || !address || isUnshown(attachment)) return <DmFile file={attachment} address={address} />
  return (
    <img
      key={loading}
      src={address}
      alt={name}
      draggable={false}
      onError={() => void onFailure(address)}
      className="my-1 max-h-40 max-w-full rounded-8 object-cover"
    />
  )
}

function DmFile({ file, address }: { file: AttachmentRecord; address: string | undefined }) {
  const viewer = useDocumentViewer()
  // No link: a tab of its own would let an HTML file act for the user.
  const open = () => {
    if (canPreview(file)) void viewer.open(file)
    else {
      // The download isn't awaited, so a failure has to be caught here to reach the user as a
      // toast.
      const report = (failure: unknown) => toast(errorMessage(failure), 'error', { title: '다운로드 실패' })
      downloadFile(file, address ?? '').catch(report)
    }
  }
  return (
    <button type="button" disabled={!address} onClick={open} className="flex max-w-full items-center gap-1.5 py-0.5 text-left underline">
      <Paperclip size={14} strokeWidth={2} />
      <span className="truncate">{file.name}</span>
    </button>
  )
}
