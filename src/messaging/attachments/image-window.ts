/*
 * Builds the request for a picture window out of a message's placed pictures. The pictures become
 * the gallery in the order given, and the shown one is described once more at the top level, so
 * both parts must come from the same list.
 */
import type { ImageWindowRequest } from '~/platform/bridge/core'
import type { PlacedAttachment } from './file-kinds'

interface ImageWindowContext {
  messageId: string | undefined
  canAnnotate: boolean
  /** Where a picture is loaded from. */
  addressOf(path: string): string
}

/** Asks for one of a message's pictures, with the others to leaf through. */
export function imageWindowRequest(
  pictures: PlacedAttachment[],
  shown: PlacedAttachment,
  { messageId, canAnnotate, addressOf }: ImageWindowContext,
): ImageWindowRequest {
  // A small picture without a thumbnail address falls back to its full one.
  const gallery = pictures.map(({ attachment, index }) => ({
    src: addressOf(attachment.url),
    thumb: addressOf(attachment.thumbUrl || attachment.url),
    width: attachment.width ?? 0,
    height: attachment.height ?? 0,
    name: attachment.name,
    attachment_index: index,
    annotations: attachment.annotations,
  }))
  // `shown` must be the same object as in `pictures`, not a copy, or `indexOf` gives -1.
  const { url, name, width = 0, height = 0, annotations } = shown.attachment
  return {
    notification_id: messageId ?? null,
    attachment_index: shown.index,
    title: name,
    src: addressOf(url),
    width,
    height,
    can_annotate: canAnnotate && messageId !== undefined,
    annotations,
    gallery,
    gallery_index: pictures.indexOf(shown),
  }
}
