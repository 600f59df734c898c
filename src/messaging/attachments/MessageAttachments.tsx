import { useEffect, useEffectEvent, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { saveAnnotatedPicture } from '~/messaging/annotations/save-annotated'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { AttachmentFiles } from './AttachmentFiles'
import { AttachmentPictures } from './AttachmentPictures'
import { AttachmentVideo } from './AttachmentVideo'
import { groupAttachments, type PlacedAttachment } from './file-kinds'

const AttachmentAnnotator = onDemand(
  async () => (await import('~/messaging/annotations/AttachmentAnnotator')).AttachmentAnnotator,
  'dialog',
)

export interface MessageAttachmentsProps {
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
  const [annotated, setAnnotated] = useState<PlacedAttachment | null>(null)
  useImageWindowRequests(messageId, attachments, {
    annotate: setAnnotated,
    download: ({ attachment }) => void saveAnnotatedPicture(attachment),
  })
  if (attachments.length === 0) return null
  const { pictures, videos, files } = groupAttachments(attachments, isSaveOnly)
  return (
    <div className="my-1 flex flex-col gap-2">
      {pictures.length > 0 && (
        <AttachmentPictures pictures={pictures} messageId={messageId} canAnnotate={canAnnotate} channelSlug={channelSlug} />
      )}
      {videos.map(({ attachment, index }) => (
        <AttachmentVideo key={index} video={attachment} />
      ))}
      {files.length > 0 && <AttachmentFiles files={files} isSaveOnly={isSaveOnly} />}
      {annotated && messageId && <AttachmentAnnotator messageId={messageId} picture={annotated} onClose={() => setAnnotated(null)} />}
    </div>
  )
}

type ImageWindowActions = Record<'annotate' | 'download', (picture: PlacedAttachment) => void>

/** What people choose in the host's image window is done here. A message may be on the page twice: the first copy does it. */
function useImageWindowRequests(messageId: string | undefined, attachments: AttachmentRecord[], actions: ImageWindowActions) {
  const request = useAppStore(({ imageViewerRequest }) => (imageViewerRequest?.notification_id === messageId ? imageViewerRequest : null))
  const take = useEffectEvent(() => {
    const { imageViewerRequest, setImageViewerRequest } = useAppStore.getState()
    const attachment = request && attachments[request.attachment_index]
    if (!attachment || imageViewerRequest !== request) return
    setImageViewerRequest(null)
    actions[request.kind]({ attachment, index: request.attachment_index })
  })
  useEffect(() => {
    if (request) take()
  }, [request])
}
