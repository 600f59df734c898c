/*
 * Carries out what the image window asked for through the app store. A request is taken out of the
 * store first, then its message is looked up and the attachment found by its place; after that the
 * picture is either saved with its annotations or opened in the annotator.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import type { ImageViewerRequest } from '~/foundation/store/state'
import { toast } from '~/foundation/toast/toast'
import { saveAnnotatedPicture } from '~/messaging/annotations/save-annotated'
import type { MessageRecord } from '~/platform/bridge/records'
import type { PlacedAttachment } from './file-kinds'

const AttachmentAnnotator = onDemand(
  async () => (await import('~/messaging/annotations/AttachmentAnnotator')).AttachmentAnnotator,
  'dialog',
)

interface Drawing {
  messageId: string
  picture: PlacedAttachment
}

/** Does what people choose in a picture's own window, whichever conversation this one shows. */
export function PictureRequests() {
  const request = useAppStore((state) => state.imageViewerRequest)
  const [drawing, setDrawing] = useState<Drawing | null>(null)
  const take = useEffectEvent((taken: ImageViewerRequest) => {
    // Emptied before the work starts, so that the next request is a change again even while this
    // one is running.
    useAppStore.getState().setImageViewerRequest(null)
    carryOut(taken, setDrawing).catch(() => toast('사진이 있는 메시지를 불러오지 못했습니다.', 'error'))
  })
  useEffect(() => {
    if (request) take(request)
  }, [request])

  if (!drawing) return null
  const { messageId, picture } = drawing
  // A request for another picture mounts a new annotator, so nothing drawn on the last one carries
  // over.
  return <AttachmentAnnotator key={`${messageId} ${picture.index}`} {...drawing} onClose={() => setDrawing(null)} />
}

async function carryOut({ kind, notification_id, attachment_index }: ImageViewerRequest, draw: (drawing: Drawing) => void) {
  // Neither a missing message nor a place beyond the list throws here; both give undefined and end
  // in the error below.
  const attachment = (await readMessage(notification_id))?.attachments[attachment_index]
  if (!attachment) throw new Error('The picture is not there')
  if (kind === 'download') await saveAnnotatedPicture(attachment)
  else draw({ messageId: notification_id, picture: { attachment, index: attachment_index } })
}

async function readMessage(id: string): Promise<MessageRecord | undefined> {
  const { messages, threadReplies } = useAppStore.getState()
  // Thread replies are held apart from the messages, so both are searched before the host is
  // asked.
  const held = [messages, ...Object.values(threadReplies)].flat().find((message) => message.id === id)
  return held ?? (await api.fetchMessages({ id, limit: 1 }))[0]
}
