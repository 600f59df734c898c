import type { AttachmentRecord } from '~/platform/bridge/records'
import { AttachmentFiles } from './AttachmentFiles'
import { AttachmentPictures } from './AttachmentPictures'
import { AttachmentVideo } from './AttachmentVideo'
import { groupAttachments } from './file-kinds'
import { useIsUnshown } from './unshown-files'

interface MessageAttachmentsProps {
  attachments: AttachmentRecord[] | undefined
  /** Absent while the message is being sent, and inside request cards. */
  messageId?: string
  canAnnotate?: boolean
  /** The channel offered first when pictures become a document. */
  channelSlug?: string | null
  /** Names the files that are neither shown nor opened, only saved. */
  isSaveOnly?(file: AttachmentRecord): boolean
}

export function MessageAttachments({
  attachments = [],
  messageId,
  canAnnotate = false,
  channelSlug = null,
  isSaveOnly,
}: MessageAttachmentsProps) {
  const isUnshown = useIsUnshown()
  if (attachments.length === 0) return null
  const { pictures, videos, files } = groupAttachments(attachments, (file) => isUnshown(file) || isSaveOnly?.(file) === true)
  return (
    <div className="my-1 flex flex-col gap-2">
      {pictures.length > 0 && (
        <AttachmentPictures pictures={pictures} messageId={messageId} canAnnotate={canAnnotate} channelSlug={channelSlug} />
      )}
      {videos.map(({ attachment, index }) => (
        <AttachmentVideo key={index} video={attachment} />
      ))}
      {files.length > 0 && <AttachmentFiles files={files} isSaveOnly={isSaveOnly} />}
    </div>
  )
}
