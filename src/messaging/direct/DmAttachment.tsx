import { Paperclip } from 'lucide-react'
import { resolveServerMediaUrl } from '~/foundation/media-url'
import { canPreview } from '~/messaging/attachments/file-kinds'
import { downloadAttachment } from '~/messaging/attachments/saving'
import { useDocumentViewer } from '~/messaging/attachments/use-document-viewer'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** A picture as such, every other file by its name. */
export function DmAttachment({ attachment }: { attachment: AttachmentRecord }) {
  const { name, mime, url } = attachment
  const address = resolveServerMediaUrl(url)
  const viewer = useDocumentViewer()
  if (mime.startsWith('image/') && address) {
    return <img src={address} alt={name} draggable={false} className="my-1 max-h-40 max-w-full rounded-8 object-cover" />
  }
  // No link: a tab of its own would let an HTML file act for the user.
  const open = () => {
    if (canPreview(attachment)) void viewer.open(attachment)
    else {
      downloadAttachment(attachment, address ?? '', () => undefined).catch((failure) =>
        console.warn('[attachment] download failed', failure),
      )
    }
  }
  return (
    <button type="button" disabled={!address} onClick={open} className="flex max-w-full items-center gap-1.5 py-0.5 text-left underline">
      <Paperclip size={14} strokeWidth={2} />
      <span className="truncate">{name}</span>
    </button>
  )
}
