import { MessageAttachments } from '~/messaging/attachments/MessageAttachments'
import type { AttachmentRecord } from '~/platform/bridge/records'

/** HTML and SVG can carry scripts, and a requester opens whatever is handed in. */
const isMarkup = ({ name, mime }: AttachmentRecord) => /\.(x?html?|svgz?)$/i.test(name) || /html|svg/i.test(mime)

export function SubmittedFiles({ files, channelSlug }: { files: AttachmentRecord[]; channelSlug: string | null }) {
  return <MessageAttachments attachments={files} channelSlug={channelSlug} isSaveOnly={isMarkup} />
}
